#pragma once

#include "Classes/UI/Dialog/equipment/side_panel.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/unit/hero_values.h"
#include "Classes/unit/wallet.h"

namespace Hollowmere {

class CommonPageScroll;

/** The goods of a wallet, beside the dialog that uses them.
 *
 *  Each cell shows the slot with its number. The backpack also shows the slots that can still be
 *  bought, with a lock. */
class CKitbagLayer : public SidePanel {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void BindWallet(const std::shared_ptr<QVWallet>& wallet);
    /** Marks again what is useful, after another unit was chosen. */
    void markGoods();

private:
    void initBag();
    void updateGoods(int slot);
    void updateBagSlot();
    void watchWearer();
    void showArrival(int slot);
    unsigned GetFirstLockPage() const;
    ItemIconCtl* cell(int slot) const;

    void btnSortBagCallback(pane::Object*);
    void OnWalletChanged(QVWallet*, WalletEvent event, int value, ValueChangedEvent how);
    void OnMoneyChanged(MoneyClassify kind, int amount, int change, ValueChangedEvent);
    void OnItemIconChange(int slot);

    pane::Weak<CommonPageScroll> pages_;
    pane::Weak<IconValueCtl> ingots_, paperMoney_;
    std::shared_ptr<QVWallet> wallet_, worn_;
    PYX::Subscription goods_, money_, ofWorn_;
};

} // namespace Hollowmere
