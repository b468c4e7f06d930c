#pragma once

#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/unit/hero_values.h"
#include "Classes/unit/wallet.h"
#include "engine/node.h"

namespace Hollowmere {

class CommonPageScroll;

/** One of the hero's bags on the pages of a dialog, a cell for each slot. It follows the bag. */
class WalletPages {
public:
    /** The cells show it already. */
    PYX::MultDelegate<void()> GoodsChanged;

    /** `context` decides what the pop-ups offer, which lie below the parent. */
    void bind(CommonPageScroll* pages, WalletClassify kind, ItemIconClassify context,
              pane::Node* popupParent);
    /** Null when it has gone with its hero. */
    std::shared_ptr<QVWallet> wallet() const { return wallet_.lock(); }
    /** Asks the server for order in the bag. */
    void sort() const;

private:
    void update(int slot);
    void OnWalletChanged(QVWallet*, WalletEvent event, int slot, ValueChangedEvent);

    pane::Weak<CommonPageScroll> pages_;
    std::weak_ptr<QVWallet> wallet_;
    PYX::Subscription ofWallet_;
};

} // namespace Hollowmere
