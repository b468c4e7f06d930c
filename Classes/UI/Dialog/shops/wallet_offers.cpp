/*
 * Connects the rows of a list with the slots of a wallet. ShowOffers stores the slot of the goods
 * as the tag of their cell, and OfferOf reads it back from the pressed button.
 */
#include "Classes/UI/Dialog/shops/wallet_offers.h"

#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/GameControls/item_icon_ctl_for_sell.h"
#include "Classes/unit/wallet.h"

namespace Hollowmere {

void ShowOffers(
    CommonPageScroll* list, const QVWallet* offers,
    const std::function<void(ItemIconCtlForSell&, const std::shared_ptr<QVGoods>&)>& fill,
    int page) {
    std::vector<int> slots;
    // Three slots are visited as 2, 1, 0. Empty slots are skipped, and a missing wallet counts as
    // zero slots, which gives an empty list.
    for (int slot = offers ? offers->get_SlotCount() : 0; slot-- > 0;)
        if ((*offers)[size_t(slot)]) slots.push_back(slot);
    fillList<ItemIconCtlForSell>(
        list, slots,
        [&](ItemIconCtlForSell& cell, int slot) {
            cell.setTag(slot);
            fill(cell, (*offers)[size_t(slot)]);
        },
        page);
}

std::shared_ptr<QVGoods> OfferOf(pane::Object* button, const QVWallet* offers) {
    const auto* pressed = dynamic_cast<pane::Node*>(button);
    return pressed && offers ? (*offers)[size_t(pressed->tag())] : nullptr;
}

} // namespace Hollowmere
