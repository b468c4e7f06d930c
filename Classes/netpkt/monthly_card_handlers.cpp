/*
 * Hands the server's monthly card messages to the lead hero's QVMonthlyCardSubject, one refresh
 * method for each message. The packet is passed on whole, and it is dropped while heroSubject
 * returns nothing.
 */
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/subject/monthly_card_subject.h"

namespace Hollowmere {

void ProcessPacket_MonthlyCard_RefreshAll(TcpClient*, NetPacket_IntInt& packet) {
    if (const auto card = heroSubject<QVMonthlyCardSubject>()) card->RefreshAll(packet);
}

void ProcessPacket_MonthlyCard_AddCard(TcpClient*, NetPacket_Int& packet) {
    if (const auto card = heroSubject<QVMonthlyCardSubject>()) card->RefreshAddCard(packet);
}

void ProcessPacket_MonthlyCard_GetDayGold(TcpClient*, NetPacket_IntInt& packet) {
    if (const auto card = heroSubject<QVMonthlyCardSubject>()) card->RefreshGetDayGold(packet);
}

} // namespace Hollowmere
