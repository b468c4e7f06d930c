/*
 * Builds one cell for each slot of a bag and keeps the cells equal to the slots. bind creates the
 * cells and subscribes to the bag; each later change of a slot refreshes its cell and then calls
 * GoodsChanged. Pages and bag are held weakly, so update does nothing once either is gone.
 */
#include "Classes/UI/GameControls/wallet_pages.h"

#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/requests.h"

#include <algorithm>

namespace Hollowmere {

void WalletPages::bind(CommonPageScroll* pages, WalletClassify kind, ItemIconClassify context,
                       pane::Node* popupParent, const char* cell) {
    const auto bag = leadHero() ? leadHero()->get_Wallet(kind) : nullptr;
    if (!pages || !bag) return;
    pages_ = pages;
    wallet_ = bag;
    ofWallet_ = bag->WalletChanged.subscribe({this, &WalletPages::OnWalletChanged});
    for (unsigned slot = 0; slot < unsigned(bag->get_SlotCount()); ++slot) {
        auto* icon =
            UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<ItemIconCtl>(cell, pages);
        // The cells made so far remain usable, because update goes by the number of cells and not
        // of slots.
        if (!icon) break;
        icon->setIconClassify(context);
        icon->setDescLayerParent(popupParent);
        pages->addUnit(icon, slot, false, false);
    }
    pages->placePages(true, false, 0);
    update(-1);
}

/** -1 updates all slots. */
void WalletPages::update(int slot) {
    const auto bag = wallet();
    if (!pages_ || !bag) return;
    const int slots = int(pages_->getUnitCounts());
    // With 20 cells, -1 covers 0 to 19 and 7 covers only itself; 20 is past the end and updates
    // nothing.
    const int end = slot < 0 ? slots : std::min(slot + 1, slots);
    for (int i = std::max(slot, 0); i < end; ++i)
        if (auto* icon = dynamic_cast<ItemIconCtl*>(pages_->getUnit(unsigned(i))))
            icon->setItem((*bag)[size_t(i)]);
}

void WalletPages::sort() const {
    const auto bag = wallet();
    // No request is sent while a purchase is waiting.
    if (bag && !Purchase::IsWaiting()) Request::SortWallet(int32_t(bag->get_Classify()));
}

void WalletPages::OnWalletChanged(QVWallet*, WalletEvent event, int slot, ValueChangedEvent) {
    // Ends the subscription; the cells are not redrawn and GoodsChanged is not called.
    if (event == Wallet_Cleared) return ofWallet_.reset();
    if (event != Wallet_SlotChanged) return;
    update(slot);
    GoodsChanged();
}

} // namespace Hollowmere
