/*
 * Opens the pages for exchanging, recruiting and feeding buddies, and asks for the award of the
 * buddy rank. The two openers that return bool give false when their layer isn't available or, for
 * the exchange, doesn't accept the list. OpenRecruits relies on that to fall back to the dialog of
 * the rank.
 */
#include "Classes/UI/Dialog/companions/buddy_exchange_layer.h"
#include "Classes/UI/Dialog/companions/foods_layer.h"
#include "Classes/UI/Dialog/companions/recruits.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/subject/buddy_rank_subject.h"
#include "Classes/unit/hero_unit.h"

namespace Hollowmere {

bool DialogCatalogue::openBuddyExchangeDialog(const std::vector<_GUID>* offered) {
    auto* exchange = getBuddyExchangeLayer();
    // The list goes in before the page is shown, so a refused list leaves no page behind.
    if (!exchange || !exchange->setBuddies(offered)) return false;
    show(*exchange, Fullscreen, kNoCorner, Guided);
    return true;
}

void OpenRecruits(DialogCatalogue& display) {
    const auto hero = leadHero();
    if (!hero) return;
    // The rank may rise while the page is open, which leaves out those of far higher ranks.
    std::vector<_GUID> buddies;
    bool isAnyLeft = false;
    for (const auto& buddy : theAtt.List<BuddyAttribute>().Records()) {
        buddies.push_back(buddy->Guid);
        // This only decides which page opens; the list itself holds each record. A buddy of
        // quality 3 doesn't count for a hero of rank 2.
        isAnyLeft |= buddy->ShowType == 0 && !hero->IsBuddyEmployed(buddy->Guid) &&
                     int64_t(buddy->Quality) <= hero->get_SingleValue(SingleValue_BuddyRank);
    }
    if (!isAnyLeft || !display.openBuddyExchangeDialog(&buddies)) display.openBuddyRankDialog();
}

bool DialogCatalogue::openFoodsDialog(int tab, int unit) {
    auto* foods = getFoodsLayer();
    if (!foods) return false;
    show(*foods, Fullscreen, kNoCorner, Guided);
    // A negative tab or unit leaves that choice to the layer. The tab is switched before the unit
    // is chosen.
    if (tab >= 0) foods->SwitchTab(tab);
    if (unit >= 0) foods->ChooseUnit(unit);
    return true;
}

void DialogCatalogue::takeBuddySalary() {
    if (const auto rank = heroSubject<QVBuddyRankSubject>()) rank->DoAward();
}

} // namespace Hollowmere
