/*
 * Carries out what a character or a gate offers when the player picks it. CheckInteraction decides
 * from the hero's level, profession and quests whether a function is offered, and the
 * OnInteraction methods that depend on those conditions ask it again before they act. After that a
 * function either sends a request to the server or opens a dialog on the main screen. The result
 * tells the caller whether something was started, not whether it succeeded.
 */
#include "Classes/att/populace_functions.h"

#include "Classes/UI/Dialog/dungeons/big_map.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/content.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/hold_player.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/requests.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"
#include "framework/bits.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

/** Returns false without a main screen. */
bool open(void (*dialog)(CMainGameLayer&)) {
    CMainGameLayer* display = mainScreen();
    if (display) dialog(*display);
    return display;
}

/** Null when there is no main screen or the function is not available. */
CMainGameLayer* displayFor(const PopulaceFunctionEffector& function, const OfferedHero& hero,
                           const OfferingUnit& unit) {
    // The unit is tested first, so without one the conditions are not evaluated at all. The main
    // screen can still be missing when the function is offered, and callers treat both cases
    // alike.
    const bool offered = unit && function.CheckInteraction(hero) == 0;
    return offered ? mainScreen() : nullptr;
}

// Runs once the files of the target map are there. A hero who already stands on that map sends no
// request; only the big map is closed.
void travel(const PopulaceFunction_SwitchScene_Effector& way, const QVHeroUnit& hero,
            const QVPopulaceUnit& gate) {
    CMainGameLayer* display = mainScreen();
    if (hero.get_Scene() && hero.get_Scene()->get_FilePath() == way.Scene) {
        if (display) display->openOrCloseBigMap(false);
        return;
    }
    const BigMap* world = display ? display->getBigMap(true) : nullptr;
    holdPlayer(Request::Travel(int32_t(gate.get_UnitId()),
                               world ? world->get_CommandFor(way.Scene) : XString()));
}

} // namespace

// All functions

int PopulaceFunctionEffector::CheckInteraction(const std::shared_ptr<QVHeroUnit>& hero) const {
    // Callers compare with 0 or look for a negative value, so an override has to keep 0 for
    // offered and a negative number for refused.
    constexpr int kOffered = 0, kRefused = -1;
    // The null test has to come first, because the lines below use the hero without another check.
    if (!hero || hero->get_Level() < R_Level) return kRefused;
    if (!PYX::HasBit(R_Prof, hero->get_HeroAttribute()->Profession)) return kRefused;
    // An R_Mission of 0 asks for no quest. Otherwise it is enough that the hero holds the quest
    // now or has completed it.
    const bool known =
        !R_Mission || hero->IsMissionCompleted(R_Mission) || hero->HoldsMission(R_Mission);
    return known ? kOffered : kRefused;
}

bool PopulaceFunctionEffector::OnInteraction(const std::shared_ptr<QVHeroUnit>& hero,
                                             const std::shared_ptr<QVPopulaceUnit>& unit) const {
    // The conditions are tested again here, since the hero may have changed after the function was
    // listed.
    if (CheckInteraction(hero) != 0 || !unit) return false;
    return Request::Interact(int32_t(unit->get_UnitId()), Index);
}

// Ways to other maps

bool PopulaceFunction_SwitchScene_Effector::OnInteraction(
    const std::shared_ptr<QVHeroUnit>& hero, const std::shared_ptr<QVPopulaceUnit>& unit) const {
    constexpr unsigned kTipSeconds = 3;
    // A gate has no command that could be hidden, so the level is checked here.
    if (hero && hero->get_Level() < R_Level)
        inform(PYX::FormatTranslated("%d级才能走这条路", int(R_Level)), kTipSeconds);
    // A hero below the level has just been told why and is turned away here. Other refusals end
    // here without a message from this method.
    if (CheckInteraction(hero) != 0 || !unit) return false;
    // A free way needs neither the download nor the big map: it is sent as an ordinary
    // interaction.
    if (FreeSwitch) return PopulaceFunctionEffector::OnInteraction(hero, unit);
    // The answer about the files can come after this object is gone. The callback therefore holds
    // its own copy of the way, and its own shared pointers to the hero and the gate.
    const REF<PopulaceFunction_SwitchScene_Effector> way(
        new PopulaceFunction_SwitchScene_Effector(*this));
    GameContent::shared()->CheckAndDownloadAssemble(Assemble.c_str(),
                                                    [=](const XString&, bool isThere) {
                                                        // When the files could not be had, nothing happens
                                                        // here and the hero stays, although the caller has
                                                        // already received true.
                                                        if (isThere) travel(*way, *hero, *unit);
                                                    });
    return true;
}

// Shops

bool PopulaceFunction_Shop_Effector::OnInteraction(const OfferedHero& hero,
                                                   const OfferingUnit& unit) const {
    CMainGameLayer* display = displayFor(*this, hero, unit);
    if (!display) return false;
    const Attributes* record = unit->get_Attribute();
    // A character without a record still opens its shop, with a zero Guid beside the unit id.
    display->openShopKitbagDialog(this, unit->get_UnitId(), record ? record->Guid : _GUID{});
    return true;
}

bool PopulaceFunction_TreasureShop_Effector::OnInteraction(const OfferedHero& hero,
                                                           const OfferingUnit& unit) const {
    CMainGameLayer* display = displayFor(*this, hero, unit);
    if (display) display->openTreasureShopKitbagDialog();
    return display;
}

// Buddies

int PopulaceFunction_HireBuddy_Effector::CheckInteraction(const OfferedHero& hero) const {
    // The common conditions go first. They refuse a null hero, so the hero can be used below.
    const int offered = PopulaceFunctionEffector::CheckInteraction(hero);
    if (offered < 0) return offered;
    // A hero can hire one quality above the present rank: rank 2 allows qualities up to 3. The sum
    // is made in 64 bits so that the largest int cannot overflow.
    const int64_t highest = int64_t(hero->get_SingleValue(SingleValue_BuddyRank)) + 1;
    for (const _GUID& guid : Buddies) {
        const BuddyAttribute* buddy = theAtt.Find<BuddyAttribute>(guid);
        // One buddy that has a record, is within the quality and is not yet with the hero is
        // enough. An empty list, or one with no such buddy, ends in -1.
        if (buddy && buddy->Quality <= highest && !hero->get_EquipableUnit(guid)) return offered;
    }
    return -1;
}

bool PopulaceFunction_HireBuddy_Effector::OnInteraction(const OfferedHero& hero,
                                                        const OfferingUnit& unit) const {
    CMainGameLayer* display = displayFor(*this, hero, unit);
    if (display) display->openBuddyExchangeDialog(&Buddies);
    return display;
}

// Dialogs without conditions

bool PopulaceFunction_BattleCopy_Effector::OnInteraction(const OfferedHero&,
                                                         const OfferingUnit&) const {
    return open([](CMainGameLayer& display) { display.openOrCloseDungeonSelect(true); });
}

bool PopulaceFunction_FireBuddy_Effector::OnInteraction(const OfferedHero& hero,
                                                        const OfferingUnit&) const {
    // Without buddies the dialog would have nothing to list, so the player gets a message instead.
    // A null hero is not stopped here.
    if (hero && hero->get_Buddies().empty()) return refuse(TR("你还没有鬼仆"));
    // The dialog is the one used for hiring; the null list takes the place of a character's
    // buddies.
    return open([](CMainGameLayer& display) { display.openBuddyExchangeDialog(nullptr); });
}

bool PopulaceFunction_BuddyRank_Effector::OnInteraction(const OfferedHero&,
                                                        const OfferingUnit&) const {
    return open([](CMainGameLayer& display) { display.openBuddyRankDialog(); });
}

bool PopulaceFunction_EquipGem_Effector::OnInteraction(const OfferedHero&,
                                                       const OfferingUnit&) const {
    return open([](CMainGameLayer& display) { display.openEquipGemDialg(-1); });
}

bool PopulaceFunction_BuddyInherit_Effector::OnInteraction(const OfferedHero&,
                                                           const OfferingUnit&) const {
    return open([](CMainGameLayer& display) { display.openBuddyInheritDialog(); });
}

bool PopulaceFunction_RedeemCode_Effector::OnInteraction(const OfferedHero&,
                                                         const OfferingUnit&) const {
    return open([](CMainGameLayer& display) { display.openRedeemCodeDialog(); });
}

} // namespace Hollowmere
