// What can be had once a day

#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/subject/accumulate_experience_subject.h"
#include "Classes/subject/mission_daily_subject.h"
#include "Classes/subject/monthly_card_subject.h"
#include "Classes/subject/yearn_hometown_subject.h"

namespace Hollowmere {

// The second number is only a yes or no: anything but 0 counts as yes.
void ProcessPacket_YearnHometown(TcpClient*, NetPacket_IntInt& packet) {
    if (const auto hometown = heroSubject<QVYearnHometown>())
        hometown->OnExchanged(uint32_t(packet.first), packet.second != 0);
}

// The number comes signed in the general 64-bit record; the cast to unsigned keeps its bits.
void ProcessPacket_AccumulateExpGather(TcpClient*, NetPacket_Int64& packet) {
    if (const auto experience = heroSubject<QVAccumulateExperience>())
        experience->OnGathered(uint64_t(packet.value));
}

// Unlike the number in AccumulateExpGather this one has 32 bits, and so the shorter record.
void ProcessPacket_AccumulateExpOdd(TcpClient*, NetPacket_Int& packet) {
    if (const auto experience = heroSubject<QVAccumulateExperience>())
        experience->OnOddChanged(uint32_t(packet.value));
}

// Has a record of its own, while FlushSingle below makes do with a pair of numbers.
void ProcessPacket_MissionDaily_FlushAll(TcpClient*, NetPacket_MissionDaily_FlushAll& packet) {
    if (const auto missions = heroSubject<QVMissionDailySubject>()) missions->FlushAll(packet);
}

void ProcessPacket_MissionDaily_FlushSingle(TcpClient*, NetPacket_IntInt& packet) {
    if (const auto missions = heroSubject<QVMissionDailySubject>()) missions->FlushSingle(packet);
}

// The subject takes the whole record, so its fields are only interpreted there.
void ProcessPacket_MissionDaily_FlushAward(TcpClient*, NetPacket_MissionDaily_Award& packet) {
    if (const auto missions = heroSubject<QVMissionDailySubject>()) missions->FlushAward(packet);
}

// The three handlers for the monthly card forward general records of numbers unread; RefreshAll
// and RefreshGetDayGold take the same type, so a mix-up would compile.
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
