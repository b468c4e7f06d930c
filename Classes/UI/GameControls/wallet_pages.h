#pragma once

#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/unit/hero_values.h"
#include "Classes/unit/wallet.h"
#include "engine/node.h"

namespace Hollowmere {

class CommonPageScroll;

/** One of the hero's bags on a dialog's pages, a cell for each slot. Updated with the bag. */
class WalletPages {
public:
    /** Called after the cells were updated. */
    PYX::MultDelegate<void()> GoodsChanged;

    /** `context` determines the buttons of the pop-ups, which are added to the parent. `cell` is
     *  the template of the cells. */
    void bind(CommonPageScroll* pages, WalletClassify kind, ItemIconClassify context,
              pane::Node* popupParent, const char* cell = "common_item_icon");
    /** Null when the wallet has ended with its hero. */
    std::shared_ptr<QVWallet> wallet() const { return wallet_.lock(); }
    /** Asks the server to sort the bag. */
    void sort() const;

private:
    void update(int slot);
    void OnWalletChanged(QVWallet*, WalletEvent event, int slot, ValueChangedEvent);

    pane::Weak<CommonPageScroll> pages_;
    std::weak_ptr<QVWallet> wallet_;
    PYX::Subscription ofWallet_;
};

} // namespace Hollowmere
