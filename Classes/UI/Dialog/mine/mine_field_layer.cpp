/*
 * Runs the mine dialog, which has one page for each mine. The first page is added at creation, the
 * second once the home has its building. Changes of money, VIP level and home arrive through
 * subscriptions and are passed on to the pages. Home changes are ignored while the dialog is
 * hidden, and opening it catches up. The number of a mineral is also the index of its page.
 */
#include "Classes/UI/Dialog/mine/mine_field_layer.h"

#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/UI/Dialog/mine/mine_field_unit_layer.h"
#include "Classes/application/lead_hero.h"
#include "Classes/subject/home_subject.h"

namespace Hollowmere {

const LayoutNeeds CHomeMineFieldLayer::kNeeds =
    NeedsOf<CHomeMineFieldLayer>("ui/config/home/ui_config_home_minefield.xml")
        .part(14601, &CHomeMineFieldLayer::pages_);

bool CHomeMineFieldLayer::initAfterCreate() {
    if (!pages_) return false;
    addPage<CHomeMineFieldUnitLayer>(Mineral_ForgeStones);
    // A blocking tip stays when the page changes, because it waits for something other than this
    // page.
    ofPages_ = pages_->m_pageEvent.subscribe([](unsigned) { // a notice told of the other vein
        if (!TipInfoLayer::Blocks()) TipInfoLayer::closeTip();
    });
    if (const auto hero = leadHero()) {
        ofMoney_ = hero->CurrencyChanged.subscribe({this, &CHomeMineFieldLayer::onCurrencyChanged});
        ofValues_ =
            hero->SingleValueChanged.subscribe({this, &CHomeMineFieldLayer::onSingleValueChanged});
    }
    if (const auto home = heroSubject<QVHomeSubject>())
        ofHome_ = home->HomeFuncChanged.subscribe({this, &CHomeMineFieldLayer::onHomeFuncChanged});
    // The subscriptions report only later changes, so the present state is read once here.
    updateMineUnit();
    return true;
}

CHomeMineFieldUnitLayer* CHomeMineFieldLayer::page(unsigned index) const {
    return pages_ ? dynamic_cast<CHomeMineFieldUnitLayer*>(pages_->getPage(index)) : nullptr;
}

template <class Page>
void CHomeMineFieldLayer::addPage(MineralClassify mineral) {
    auto* mine = makeFromLayout<Page>(nullptr);
    // The mineral's number is given as the index, because page() and setPage look pages up by it.
    if (!mine || !pages_->addPage(mine, unsigned(mineral), mineral, false)) return;
    mine->setMineIndex(unsigned(mineral));
    pages_->placePages(false, false, CommonPageScroll::kKeepPlace);
}

/** The second mine opens at a level of the workshop, and stays open. */
void CHomeMineFieldLayer::updateMineUnit() {
    const auto home = heroSubject<QVHomeSubject>();
    const bool isOpen = home && home->GetHomeFuncData(HomeFunc_Crystals);
    // This runs at each opening and each rise of the workshop, so the check for an existing page
    // keeps a second copy from being added.
    if (isOpen && !page(Mineral_Crystals)) addPage<CHomeCrystalMineLayer>(Mineral_Crystals);
    if (auto* first = page(Mineral_ForgeStones)) first->showWay(isOpen);
}

void CHomeMineFieldLayer::refreshPages() {
    // The loop ends at the first index without a page, so pages must be numbered from 0 without a
    // gap.
    for (unsigned index = 0; auto* mine = page(index); ++index) mine->refresh();
}

/** While the dialog is hidden, changes are not shown; it is updated when it opens. */
void CHomeMineFieldLayer::setVisible(bool shown) {
    // Must be read before the base class changes the visibility; afterwards it would be false
    // whenever the dialog opens. Showing a dialog that is already visible refreshes nothing.
    const bool appears = shown && !visible();
    CommonFullScreenFuncLayer::setVisible(shown);
    if (!appears) return;
    updateMineUnit();
    refreshPages();
}

void CHomeMineFieldLayer::setPage(MineralClassify mineral) {
    // Does nothing for a mine that isn't open yet, as it has no page.
    if (page(unsigned(mineral))) pages_->setChoosedPageIndex(unsigned(mineral), true, true);
}

void CHomeMineFieldLayer::onCurrencyChanged(MoneyClassify kind, int amount, int change,
                                            ValueChangedEvent) {
    // Ghost crystals are what the second mine yields, so only that page shows them, as its
    // minerals. Other kinds go to every page, with a flag for a loss: a change of -50 passes true.
    // This also happens while the dialog is hidden.
    if (kind == Money_GhostCrystals) {
        if (auto* crystals = page(Mineral_Crystals)) crystals->showMinerals(amount);
    } else {
        for (unsigned index = 0; auto* mine = page(index); ++index)
            mine->showMoney(kind, amount, change < 0);
    }
}

void CHomeMineFieldLayer::onSingleValueChanged(SingleValueClassify kind, int, int,
                                               ValueChangedEvent) {
    if (kind == SingleValue_VipLevel) refreshPages();
}

void CHomeMineFieldLayer::onHomeFuncChanged(HomeMainFuncClassify building, HomeFuncEvent event,
                                            int value, int, const XString&, ValueChangedEvent) {
    if (!visible()) return;
    if (event == Home_BuildingRose && building == Home_Workshop) {
        // Comes first, so that a mine opened by this level is refreshed together with the other
        // one.
        updateMineUnit();
        refreshPages();
    } else if (event == Home_NewDay || event == Home_Mine) {
        for (unsigned index = 0; auto* mine = page(index); ++index) mine->updateShowByBit();
    } else if (event == Home_ForgeStones) {
        if (auto* stones = page(Mineral_ForgeStones)) stones->showMinerals(value);
    }
}

} // namespace Hollowmere
