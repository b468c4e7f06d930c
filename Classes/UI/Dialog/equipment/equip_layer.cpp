/*
 * Fills a row of pages with the equipment of units, once for the player's own team and once for
 * another player. In the own dialog a page change stores the unit's RankId in the hero's
 * curEquipUnitIndex, and showing the dialog again turns that index back into a page. Buddy events
 * add, remove or rebind pages, with units matched by pointer. The other player's dialog subscribes
 * to no unit and is filled by showTargetEquip, which needs the pages_ that initAfterCreate checks.
 */
#include "Classes/UI/Dialog/equipment/equip_layer.h"

#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Dialog/equipment/buddy_equip_unit_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/subject/team_order.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/player_unit.h"

namespace Hollowmere {

using Unit = std::shared_ptr<QVEquipableUnit>;

// The cast holds because the pages here are created through BuddyEquipUnitLayer::addTo alone.
// showUnit reads a null result as a place that has no page yet.
static BuddyEquipUnitLayer* pageOf(const CommonPageScroll& pages, unsigned place) {
    return static_cast<BuddyEquipUnitLayer*>(pages.getPage(place));
}

/** The index of the unit's page, or the number of pages when it has none. */
static unsigned findPage(const CommonPageScroll& pages, const Unit& unit) {
    unsigned place = 0;
    while (place < pages.getPageCounts() && pageOf(pages, place)->get_Unit() != unit) ++place;
    return place;
}

static void notifyStatistics(const Unit& unit) {
    if (CMainGameLayer* display = mainScreen())
        display->notifyRoleAttDialog(unit->get_BattleAttribute());
}

// The player's own units

const LayoutNeeds CEquipLayer::kNeeds =
    NeedsOf<CEquipLayer>("ui/config/equip/ui_config_equip.xml").part(10105, &CEquipLayer::pages_);

bool CEquipLayer::initAfterCreate() {
    const auto hero = leadHero();
    if (!pages_ || !hero) return false;
    pages_->m_pageEvent += {this, &CEquipLayer::onBuddyEquipPageChanged};
    buddies_ = hero->BuddyChanged.subscribe({this, &CEquipLayer::OnBuddyChanged});
    // A hero without a guild leaves guild_ empty, which is no failure.
    if (const auto& guild = hero->get_Guild())
        guild_ = guild->GuildChanged.subscribe({this, &CEquipLayer::OnGuildChanged});
    updateBuddyUnits();
    return true;
}

void CEquipLayer::setVisible(bool visible) {
    // The base class goes first because onBuddyEquipPageChanged returns early while visible() is
    // false, so a page event raised by the choice below would be ignored.
    CommonFullScreenFuncLayer::setVisible(visible);
    const auto hero = leadHero();
    if (!visible || !hero) return;
    const unsigned place = findPage(*pages_, hero->get_EquipableUnit(hero->curEquipUnitIndex));
    // With 4 pages and no match, findPage gives 4, and page 0 is chosen instead.
    pages_->setChoosedPageIndex(place < pages_->getPageCounts() ? place : 0, true, true);
}

/** Creates the pages of all units again. */
void CEquipLayer::updateBuddyUnits() {
    const auto hero = leadHero();
    if (!hero) return;
    // Pages are reused: with 5 pages and a team of 3, pages 4 and 3 are removed from the end and
    // pages 0 to 2 are bound anew. A larger team gets further pages through showUnit.
    const auto team = TeamInOrder(hero, hero->get_RankedBuddies());
    while (pages_->getPageCounts() > team.size()) pages_->removePage(pages_->getPageCounts() - 1);
    for (unsigned place = 0; place < team.size(); ++place)
        if (!showUnit(place, team[place].unit)) break;
    pages_->placePages(false, false, CommonPageScroll::kKeepPlace);
}

bool CEquipLayer::showUnit(unsigned place, const Unit& unit) {
    auto* page = pageOf(*pages_, place);
    if (!page) page = BuddyEquipUnitLayer::addTo(*pages_, place, parent());
    if (!page) return false;
    const auto& formations = unit->get_Master()->get_Formation();
    // A RankId of 0 is not looked up and counts as outside the formation, as does a unit whose
    // master has no formation.
    page->set_InFormation(unit->RankId > 0 && formations &&
                          formations->InBattleFormation(unit->GetBuddyIdentify()));
    page->BindUnit(unit);
    return true;
}

/** While it is hidden, the page above it says whose goods are meant. */
void CEquipLayer::onBuddyEquipPageChanged(unsigned place) {
    const auto hero = leadHero();
    auto* page = pageOf(*pages_, place);
    if (!visible() || !hero || !page || !page->get_Unit()) return;
    // The link button leads to the view that is not open, so in the mode Kitbag_RoleAttributes it
    // has to offer the backpack.
    const bool showsStatistics = GameDialogs::shared()->kitbagMode == Kitbag_RoleAttributes;
    hero->curEquipUnitIndex = unsigned(page->get_Unit()->RankId);
    page->updateDatas();
    page->setLinkBtnState(!showsStatistics);
    notifyStatistics(page->get_Unit());
}

void CEquipLayer::OnBuddyChanged(const std::shared_ptr<QVBuddyUnit>& buddy, BuddyEvent event, int) {
    if (event == Buddy_Modified) {
        updateBuddyUnits();
        return onBuddyEquipPageChanged(pages_->getChoosedPageIndex()); // may show another unit now
    }
    // Adding or removing can shift the indexes, so the shown unit is remembered instead of its
    // page number: if page 3 is shown and page 1 goes, the unit is found again at 2. If the shown
    // unit itself was removed, page 0 is placed.
    const auto* page = pageOf(*pages_, pages_->getChoosedPageIndex());
    const Unit shown = page ? page->get_Unit() : nullptr;
    // A new buddy goes to the end; the next Buddy_Modified event puts the pages in team order.
    if (event == Buddy_Added)
        showUnit(pages_->getPageCounts(), buddy);
    else
        pages_->removePage(findPage(*pages_, buddy));
    const unsigned place = findPage(*pages_, shown);
    pages_->placePages(false, false, place < pages_->getPageCounts() ? int(place) : 0);
}

void CEquipLayer::OnGuildChanged(GuildEvent, int, const XString&) {
    if (auto* page = pageOf(*pages_, 0)) page->updateGuildName(page->get_Unit()->GetGuildName());
}

// Units of another player

const LayoutNeeds CTargetEquipLayer::kNeeds =
    NeedsOf<CTargetEquipLayer>("ui/config/equip/ui_config_equip.xml")
        .part(10105, &CTargetEquipLayer::pages_);

bool CTargetEquipLayer::initAfterCreate() {
    if (!pages_) return false;
    pages_->m_pageEvent += {this, &CTargetEquipLayer::onBuddyEquipPageChanged};
    return true;
}

bool CTargetEquipLayer::showTargetEquip(const std::shared_ptr<QVPlayerUnit>& player) {
    // A null player leaves the present pages as they are, since this check comes before
    // clearContent.
    if (!player) return false;
    clearContent();
    std::vector<Unit> units{player};
    units.insert(units.end(), player->Buddies.begin(), player->Buddies.end());
    for (const Unit& unit : units) {
        auto* page = BuddyEquipUnitLayer::addTo(*pages_, pages_->getPageCounts(), parent());
        if (!page) return false;
        page->set_InFormation(false);
        page->BindUnit(unit);
    }
    pages_->placePages(false, false, 0);
    return true;
}

void CTargetEquipLayer::clearContent() {
    pages_->clear();
}

void CTargetEquipLayer::onBuddyEquipPageChanged(unsigned place) {
    // curEquipUnitIndex is left alone here, so looking at another player doesn't change which of
    // the own units is selected.
    if (const auto* page = pageOf(*pages_, place)) notifyStatistics(page->get_Unit());
}

} // namespace Hollowmere
