/*
 * Asks the player two questions about inheritance between buddies, each only after the cards on
 * the screen have gone. offerInheritance takes a buddy that has just been hired and leads to the
 * dialog of inheritance. OfferPlace takes the heir and the giver of a finished inheritance and
 * leads to a request that puts the heir in the giver's slot of the formation. Both go through
 * afterCard and carry identifiers instead of units, so the units are looked up again when the
 * question is due.
 */
#include "Classes/UI/Dialog/companions/inheritance_offers.h"

#include "Classes/UI/Dialog/companions/hired_buddy.h"
#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/later.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/populace_functions.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/inheritance_rules.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/unit/buddy_unit.h"
#include "Classes/unit/fight_power.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

/** The card that presents the buddy comes in a moment, and leaves first. */
static void afterCard(const PYX::Delegate<void()>& next) {
    // The first look comes after 0.1 s, so a card that opens within that time still counts. While
    // a card is shown, each look plans the next one. Without a main screen, next is dropped.
    constexpr float kPause = 0.1f;
    callLater(kPause, [next] {
        if (HiredBuddy::isShown() || GrowthCard::shown())
            afterCard(next);
        else if (mainScreen())
            next();
    });
}

/** Whether somebody has a higher level to pass on. */
static bool canLearn(const _GUID& hiredId) {
    // The comparison is strict: buddies of the same level have nothing to pass on. An unknown
    // identifier gives false.
    const auto hired = leadHero()->get_EquipableUnit(hiredId);
    return hired && std::ranges::any_of(leadHero()->get_Buddies(), [&](const auto& buddy) {
               return buddy->get_Level() > hired->get_Level();
           });
}

/** From that level on, somebody in town offers it at any time. */
static int permanentOfferLevel() {
    constexpr uint64_t kKind = PopulaceFunction_BuddyInherit_Effector::kClassID;
    // The first matching function in the order of the table decides. Without one the result is 0,
    // and no hero is below that level.
    for (const auto& person : theAtt.List<PopulaceAttribute>().Records())
        for (const auto& function : person->Effectors)
            if (function->ClassID == kKind) return function->R_Level;
    return 0;
}

void DialogCatalogue::offerInheritance(const QVBuddyUnit& hired) {
    const auto hero = leadHero();
    if (!hero || !SuggestsInheritance(hero->get_Buddies().size())) return;
    const int level = permanentOfferLevel();
    const XString question =
        PYX::FormatTranslated("你雇佣了新鬼仆%s,是否立即进行传承？", hired.get_Name().c_str()) +
        "\n" + TR("传承：老鬼仆把等级传给新人，自己从1级练起。") +
        (hero->get_Level() < level ? PYX::FormatTranslated("%d级后找引魂婆也行。", level)
                                   : XString(TR("以后找引魂婆也行。")));
    // The lambda keeps no reference to hired, because it runs 0.1 s later at the earliest.
    afterCard(
        [question, id = hired.GetBuddyIdentify(), face = hired.get_BattleAttribute()->HeadIcon] {
            if (!canLearn(id)) return; // his own level has arrived by now
            CMainGameLayer* screen = mainScreen();
            ask(screen, question, [screen] { screen->openBuddyInheritDialog(); },
                {.yes = TR("确 定"), .title = TR("鬼仆传承"), .picture = face});
        });
}

// Asks nothing if the heir already fights, if the giver has no slot, or if either unit is gone by
// now.
static void offerExchange(const _GUID& heirId, const _GUID& giverId) {
    const auto formations = heroSubject<QVFormationSubject>();
    const auto formation = formations ? formations->get_BattleFormation() : nullptr;
    if (!formation || formations->InBattleFormation(heirId)) return;
    const auto heir = leadHero()->get_EquipableUnit(heirId);
    const auto giver = leadHero()->get_EquipableUnit(giverId);
    const auto place = std::ranges::find(formation->Slots, giverId);
    if (!heir || !giver || place == formation->Slots.end()) return;
    // Equal power is no reason to exchange.
    if (FightPowerOf(*heir) <= FightPowerOf(*giver)) return;
    const auto slot = int32_t(place - formation->Slots.begin());
    ask(mainScreen(),
        PYX::FormatTranslated("%s学会了本事，还在一旁歇着。\n现在就换下%s，上阵吗？",
                              heir->get_Name().c_str(), giver->get_Name().c_str()),
        [id = int32_t(formation->Attribute->ID), slot, unit = int32_t(heir->RankId)] {
            // One number holds both values: the slot in the low 16 bits, the heir's RankId above
            // them. Slot 2 and RankId 5 give 2 + 5 * 65536 = 327682.
            Request::JoinFormation(id, slot | unit << 16);
        },
        {.yes = TR("确 定"),
         .title = TR("换人上阵"),
         .picture = heir->get_BattleAttribute()->HeadIcon});
}

void OfferPlace(const QVBuddyUnit& heir, const QVBuddyUnit& giver) {
    afterCard([heir = heir.GetBuddyIdentify(), giver = giver.GetBuddyIdentify()] {
        offerExchange(heir, giver); // both have their new statistics by now
    });
}

} // namespace Hollowmere
