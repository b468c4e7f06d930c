/*
 * Holds the remaining days of the monthly card and whether today's ingots were taken. GetDayGold
 * and GetAll only send requests; the Refresh methods store the values from the packets and then
 * raise MonthlyCardChanged with the matching event.
 */
#include "Classes/subject/monthly_card_subject.h"

#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/xml_fields.h"
#include "Classes/netpkt/requests.h"
#include "framework/translation.h"

namespace Hollowmere {

int QVMonthlyCardSubject::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("Geted", Taken);
    fields("CanGetNum", DaysLeft);
    return 1;
}

bool QVMonthlyCardSubject::CanAddCard() const {
    // With RenewDays at 3, a card can be added at 3 days left but not at 4. Without a card record
    // it can't be added.
    return !theAtt.MonthlyCards.empty() && DaysLeft <= theAtt.MonthlyCards.front().RenewDays;
}

bool QVMonthlyCardSubject::TestGetDayGold(bool tip) const {
    constexpr unsigned kSeconds = 2;
    if (!Owner) return false;
    // Without `tip` the check fails silently, since refuse is not reached.
    if (DaysLeft <= 0) return tip && refuse(TR("你还没有购买月卡"), kSeconds);
    if (Taken) return tip && refuse(TR("今天已经领取过了，明天再来吧"), kSeconds);
    return true;
}

bool QVMonthlyCardSubject::GetDayGold() {
    return TestGetDayGold(false) && Request::MonthlyCardGold();
}

void QVMonthlyCardSubject::GetAll() {
    Request::MonthlyCard();
}

void QVMonthlyCardSubject::RefreshAll(const NetPacket_IntInt& packet) {
    DaysLeft = packet.first;
    Taken = packet.second;
    MonthlyCardChanged(this, kRefreshed);
}

void QVMonthlyCardSubject::RefreshAddCard(const NetPacket_Int& packet) {
    // This packet carries just the days, so Taken keeps its value.
    DaysLeft = packet.value;
    MonthlyCardChanged(this, kCardAdded);
}

void QVMonthlyCardSubject::RefreshGetDayGold(const NetPacket_IntInt& packet) {
    DaysLeft = packet.first;
    Taken = packet.second;
    MonthlyCardChanged(this, kGoldTaken);
}

} // namespace Hollowmere
