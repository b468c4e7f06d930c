// Life souls are won by pulls and raise the levels of the hero and of each buddy.

#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_effectors.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/home_souls_rules.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/vip.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

/** Connects each record with its unit; records without a unit are dropped. */
void QVHomeSubject::bindLifeSouls() {
    // A soul may belong to a buddy that was fired, so those are searched second. The statistics
    // are written into the unit, not into the record. Owner must be set before this runs.
    std::erase_if(LifeSouls.Units, [this](const QVLifeSoulUnit& soul) {
        Unit unit = Owner->get_EquipableUnit(soul.Identity);
        if (!unit) unit = Owner->Buddy_FindFiredBuddy(soul.Identity);
        if (unit) soul.fillBattleData(unit->LifeSoulBD);
        return !unit;
    });
}

// Finds the unit's record or creates one, so the result is null only for a null unit. The pointer
// holds only until another record is added, since that may move the list in memory.
QVLifeSoulUnit* QVHomeSubject::getLifeSoulUnit(const Unit& unit) {
    if (!unit) return nullptr;
    const _GUID identity = unit->GetBuddyIdentify();
    const auto known = std::ranges::find(LifeSouls.Units, identity, &QVLifeSoulUnit::Identity);
    if (known != LifeSouls.Units.end()) return &*known;
    QVLifeSoulUnit& soul = LifeSouls.Units.emplace_back();
    soul.Identity = identity;
    // Brings the unit's statistics in line with its fresh record.
    soul.fillBattleData(unit->LifeSoulBD);
    return &soul;
}

/** A unit without a record is at level 0. */
static uint32_t levelOf(const HomeLifeSouls& souls, const QVEquipableUnit& unit) {
    // Only looks, and unlike getLifeSoulUnit adds no record, so the tests can stay const.
    const QVLifeSoulUnit* known = FindLifeSouls(souls, unit.GetBuddyIdentify());
    return known ? known->Level : 0;
}

uint32_t QVHomeSubject::LifeSoul_GetUnitLevel(const Unit& unit) {
    return unit ? levelOf(LifeSouls, *unit) : 0;
}

// Gives no reasons, so it can be asked for many units in a row, as get_LifeSoulWaits does.
bool QVHomeSubject::testLifeSoul_UpLev(const Unit& unit) const {
    if (!unit || !GetHomeFuncData(HomeFunc_LifeSoul)) return false;
    const size_t next = levelOf(LifeSouls, *unit) + size_t(1);
    const auto& levels = theAtt.LifeSoulUpLevs;
    // A price is stored under the level that it leads to: at level 4, levels[5] is read. With 6
    // rows, level 5 is the last.
    return next < levels.size() && int64_t(LifeSouls.Amount) >= levels[next].Price;
}

bool QVHomeSubject::LifeSoul_UpLev(const Unit& unit) {
    if (!unit) return false;
    if (!GetHomeFuncData(HomeFunc_LifeSoul)) return refuse(TR("功能尚未开启"));
    if (levelOf(LifeSouls, *unit) + size_t(1) >= theAtt.LifeSoulUpLevs.size())
        return refuse(TR("已升至最高命魂等级"));
    // The closed function and the highest level were handled above, so a failure here can only
    // mean too few souls, and the message fits.
    if (!testLifeSoul_UpLev(unit))
        return refuseForSouls(TR("你的命魂不足"), Item_AddValue_Effector::kLifeSoul,
                              TR("，拉杆和争夺魂能都能得"));
    return Request::Home(Home_LifeSoulLevel, unit->RankId);
}

// Sets pulls for the caller, but only once the function is open and there is a unit. With ingots
// and pay it also checks that the hero can afford them.
bool QVHomeSubject::LifeSoul_TestPushTimes(const Unit& unit, bool ingots, bool large, bool pay,
                                           unsigned& pulls) const {
    constexpr unsigned kTurns = 10; // turns of a pull; each costs an ingot
    if (!GetHomeFuncData(HomeFunc_LifeSoul)) return refuse(TR("功能尚未开启"));
    if (!unit) return false;
    // Counts in turns, not in pulls: 3 pulls left give 30, which is 30 ingots if ingots are used.
    pulls = kTurns * unsigned(LifeSoulPullsLeft(LifeSouls, VipOf(Owner), ingots, large ? 10 : 1));
    if (pulls == 0) return refuse(ingots ? TR("今天的元宝拉杆次数已经用完了") : TR("你的次数不足"));
    return !ingots || !pay || testPay(0, pulls);
}

bool QVHomeSubject::LifeSoul_PushTimes(const Unit& unit, bool ingots, bool large) {
    // The flags use the bits below 16 and the unit's rank those from 16 up. Rank 3 with ingots and
    // a large pull is sent as 3 * 16 + 4 + 2 = 54. The number of turns is not sent.
    enum Flag { kLarge = 2, kIngots = 4, kUnit = 16 };
    unsigned pulls = 0;
    return LifeSoul_TestPushTimes(unit, ingots, large, true, pulls) &&
           Request::Home(Home_PullLifeSouls,
                         unit->RankId * kUnit + (ingots ? kIngots : 0) + (large ? kLarge : 0));
}

bool QVHomeSubject::get_LifeSoulWaits() const {
    if (!Owner || !GetHomeFuncData(HomeFunc_LifeSoul)) return false;
    // A full stock of free chances is enough by itself; otherwise some unit must be able to rise
    // now.
    if (LifeSouls.FreeChances >= HomeLifeSouls::kMostFree) return true;
    const auto& buddies = Owner->get_Buddies();
    return testLifeSoul_UpLev(Owner->get_EquipableUnit(0u)) ||
           std::ranges::any_of(buddies,
                               [this](const auto& buddy) { return testLifeSoul_UpLev(buddy); });
}

void QVHomeSubject::LifeSoul_SetLevExp(const Unit& unit, int kind, uint32_t level,
                                       uint32_t experience) {
    QVLifeSoulUnit* soul = getLifeSoulUnit(unit);
    // When setLevExp reports no success, the unit's statistics stay as they are and nothing is
    // marked dirty.
    if (!soul || !soul->setLevExp(kind, level, experience)) return;
    soul->fillBattleData(unit->LifeSoulBD);
    StrikeDirty();
}

bool QVHomeSubject::onLifeSoulData(HomeFuncEvent event, uint32_t value) {
    if (event != Home_LifeSoulLevel) return false;
    // The unit's index lies above the low byte and the level in it: 773 is 3 * 256 + 5, so unit 3
    // gets level 5.
    const Unit unit = Owner ? Owner->get_EquipableUnit(value >> 8) : nullptr;
    QVLifeSoulUnit* soul = getLifeSoulUnit(unit);
    // The event was meant for this method, so it counts as handled even when the unit is not
    // known.
    if (!soul) return true;
    // This has to be a copy taken before the fill below, or each difference would be 0.
    const BattleData old = unit->LifeSoulBD;
    soul->Level = value & 0xFF;
    soul->fillBattleData(unit->LifeSoulBD);
    StrikeDirty();
    // Reports each statistic that changed, with the signed difference; equal ones are passed over.
    for (int kind = BattleData_MaxLife; kind < BattleData_End; ++kind)
        if (const int change = unit->LifeSoulBD.Get(kind).value - old.Get(kind).value)
            BDAttChgEvent(kind, change);
    return true;
}

void QVHomeSubject::BuddyInherit(const Unit& receiver, const Unit& giver) {
    if (!receiver || !giver) return;
    getLifeSoulUnit(receiver); // creating one may move the other in memory
    QVLifeSoulUnit& from = *getLifeSoulUnit(giver);
    // Both records exist by now, so this lookup adds nothing and the reference to the giver stays
    // valid.
    QVLifeSoulUnit& to = *getLifeSoulUnit(receiver);
    InheritLifeSouls(to, from);
    to.fillBattleData(receiver->LifeSoulBD);
    // The giver is filled again too, so that its statistics match its record after the
    // inheritance.
    from.fillBattleData(giver->LifeSoulBD);
}

} // namespace Hollowmere
