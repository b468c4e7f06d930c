// Changes of the hero and its buddies. Units are named by their RankId.

#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/role_attributes.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/unit/hero_unit.h"
#include "framework/log.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

// Null has two causes: without a hero it is returned silently, while an existing hero without this
// unit is logged. Callers need just one check for both.
std::shared_ptr<QVEquipableUnit> findUnit(int rankId) {
    const auto hero = leadHero();
    const auto unit = hero ? hero->get_EquipableUnit(unsigned(rankId)) : nullptr;
    if (hero && !unit) PYX::Log("The hero has no unit %d", rankId);
    return unit;
}

} // namespace

// The buddy is looked up before Buddy_Fire and held here, because the message needs its identity
// and name afterwards. If there is no such buddy or Buddy_Fire refuses, the player sees no
// message.
void ProcessPacket_FireBuddy(TcpClient*, NetPacket_Int& packet) {
    const auto hero = leadHero();
    const auto buddy = hero ? hero->get_EquipableUnit(unsigned(packet.value)) : nullptr;
    if (!buddy || !hero->Buddy_Fire(unsigned(packet.value))) return;
    const auto* record = theAtt.Find<BuddyAttribute>(buddy->GetBuddyIdentify());
    // A buddy without a record counts as listed, so the message then names the first of the two
    // places.
    const bool isListed = !record || record->ShowType == 0; // others came with a gift
    inform(PYX::FormatTranslated("%s走了，本事都还在。%s能召回。", buddy->get_Name().c_str(),
                                 isListed ? TR("引魂婆") : TR("活动里的“常来坐坐”")));
}

void ProcessPacket_BuddyInherit(TcpClient*, NetPacket_BuddyInherit& packet) {
    if (const auto hero = leadHero())
        hero->Buddy_Inherited(hero->get_EquipableUnit(packet.source),
                              hero->get_EquipableUnit(packet.target));
}

// One record serves three kinds of change, told apart by the first number: the hero's level, the
// values numbered above it, and the currencies up to kLastCurrency. A kind that fits none of them
// is ignored.
void ProcessPacket_SynchSingleData(TcpClient*, NetPacket_4Int& packet) {
    constexpr int kLastCurrency = 6;
    const auto hero = leadHero();
    if (!hero) return;
    const auto [kind, value, flag, unused] = packet.values;
    const auto event = flag == 1 ? ValueChanged_Silent : ValueChanged_Shown;
    if (kind == SingleValue_HeroLevel) {
        hero->set_Level(value);
        // The 0 is the hero's own RankId; the buddies' levels go through
        // ProcessPacket_SynchBuddyLevel with theirs.
        hero->OnLevelChanged(0, hero->get_Level());
    } else if (kind > SingleValue_HeroLevel) {
        hero->ModifySingleValue(SingleValueClassify(kind), value, event);
    } else if (kind <= kLastCurrency) {
        const auto money = MoneyClassify(kind);
        const bool isPrecious = money == Money_Ingots || money == Money_GhostCrystals;
        // Compares with the amount held before the change, so it must come before ChgCurrency.
        // With 500 ingots held, a value of 480 calls rest, and 520 doesn't.
        if (isPrecious && value < hero->get_Currency(money)) SecondTap::rest();
        hero->ChgCurrency(money, value, event);
    }
}

// Both bounds are exclusive: 0 and Uint64Value_End are ignored, as is everything outside them.
void ProcessPacket_SynchSingleUint64Data(TcpClient*, NetPacket_IntInt64& packet) {
    const auto hero = leadHero();
    if (hero && packet.first > 0 && packet.first < Uint64Value_End)
        hero->ModifySingleValueUint64(SingleValueUint64Classify(packet.first),
                                      uint64_t(packet.second));
}

void ProcessPacket_SynchBuddyLevel(TcpClient*, NetPacket_IntInt& packet) {
    const auto unit = findUnit(packet.first);
    if (!unit || unit->get_Level() == packet.second) return; // sent again after a lost connection
    const auto hero = leadHero();
    // Has to be computed before set_Level; afterwards both levels would be the same and no rise
    // would be noticed.
    const bool rises = packet.second > unit->get_Level();
    unit->set_Level(packet.second);
    if (rises) return hero->OnLevelChanged(unsigned(packet.first), unit->get_Level());
    // The level of a buddy falls when it has passed on its progress. That is not celebrated.
    hero->SubjectDirtyMask |= 1;
    // Announces the fall silently and under the unit's own RankId. A buddy going from level 30 to
    // 1 gets here, while one going from 30 to 31 has already returned through OnLevelChanged.
    hero->SingleValueChanged(SingleValue_HeroLevel, unit->get_Level(), packet.first,
                             ValueChanged_Silent);
}

// Has no check for a repeated packet, unlike the level: each one that finds its unit reaches
// AddExp.
void ProcessPacket_SynchBuddyExp(TcpClient*, NetPacket_IntInt& packet) {
    if (const auto unit = findUnit(packet.first)) unit->AddExp(unsigned(packet.second));
}

// The numbers are the unit, the group of slots and the level, in this order; the fourth isn't
// used.
void ProcessPacket_SynchBuddySoulSlotLv(TcpClient*, NetPacket_4Int& packet) {
    const auto [rankId, group, level, unused] = packet.values;
    if (const auto unit = findUnit(rankId)) unit->SetSoulSlotLv(unsigned(group), uint32_t(level));
}

// The payment is told first, even when there is no hero to keep the record. The record is stored
// before the dialog is refreshed, so that the dialog can already find it.
void ProcessPacket_SynchChargeRecord(TcpClient*, NetPacket_IntString& packet) {
    GamePayment::shared()->onCredited();
    const auto hero = leadHero();
    if (!hero) return;
    hero->ChargeRecords[packet.text].insert(packet.value);
    if (CMainGameLayer* display = mainScreen()) display->refreshNewChargeDialog();
}

// Replaces the whole value each time; without a hero it is lost, since nothing here keeps it for
// later.
void ProcessPacket_Server_SimpleInfo(TcpClient*, NetPacket_Int& packet) {
    if (const auto hero = leadHero()) hero->ServerInfo = uint32_t(packet.value);
}

} // namespace Hollowmere
