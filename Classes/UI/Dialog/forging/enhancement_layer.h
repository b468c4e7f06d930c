#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Dialog/forging/equipment_forge_lev_ctl.h"
#include "Classes/unit/hero_values.h"
#include "Classes/unit/wallet.h"
#include "framework/delegate.h"

namespace Hollowmere {

class CMainGameLayer;
class IconValueCtl;
class TabBar;
class UnitColumn;

/** Buys the plain piece that is sold for a bare place of a unit, who puts it on. */
void _QuickBuyEquipment(int unit, int slot);

/** Base of the dialogs that improve what is worn.
 *
 * On the left stand the player's people. Beside them lies what the chosen one wears, of which one
 * piece is chosen, too: `updateEquipmentData` shows what can be made of it. The tabs lead to the
 * other dialogs of that kind. */
class EnhancementLayer : public CommonFullScreenFuncLayer {
public:
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    /** Chooses a unit by its index; others than the hero's are ignored. */
    void OnBuddyClicked(int index, unsigned event);

protected:
    /** Tags of the tabs. */
    enum Tab { kForgeTab = 8502, kGemTab = 8503, kMagicTab = 8504, kSoulTab = 8505 };
    static const LayoutNeeds kTabs;

    /** Which slots it is about, and how their icons explain themselves. */
    EnhancementLayer(Tab tab, EquipSlotClassify first, EquipSlotClassify last,
                     ItemIconClassify context)
        : tab_(tab), first_(first), last_(last), context_(context) {}

    /** Something about the chosen piece has changed, or another one is chosen. */
    virtual void updateEquipmentData() = 0;
    /** Before the worn goods are shown anew; -1 stands for all slots. */
    virtual void onWornChanged(int slot) {}
    IconValueCtl* counterOf(MoneyClassify kind) const;
    virtual void showMoney(MoneyClassify kind, int amount, bool fell);

    void updateEquipmentGrid();
    void chooseSlot(int slot);
    int slot() const { return slot_; }
    /** Empty without one. */
    std::shared_ptr<QVEquipableUnit> unit() const;
    std::shared_ptr<QVGoods> chosenGoods() const;
    void btnBuyEquip(pane::Object* button);
    /** Where the pop-ups of its icons lie. */
    pane::Node* popupParent() const { return parent(); }

    pane::Weak<UnitColumn> units_;
    pane::Weak<CommonGrid> equipment_;
    pane::Weak<IconValueCtl> paperMoney_, ingots_, crystals_; // null where none is shown

private:
    void btnTabForge(pane::Object*);
    void btnTabGem(pane::Object*);
    void btnTabMagicEquip(pane::Object*);
    void btnTabGhostsoul(pane::Object*);
    /** `isOpen`: the player may go there; else he was told why not. */
    void goTo(Tab tab, bool isOpen, const std::function<void(CMainGameLayer&)>& open);

    void showUnit(const std::shared_ptr<QVEquipableUnit>& unit);
    void OnEquipClicked(pane::Node* cell);
    void OnWalletChanged(QVWallet*, WalletEvent event, int slot, ValueChangedEvent);
    void OnMoneyChanged(MoneyClassify kind, int amount, int change, ValueChangedEvent);

    const Tab tab_;
    const EquipSlotClassify first_, last_;
    const ItemIconClassify context_;
    int slot_;
    pane::Weak<TabBar> tabs_;
    PYX::Subscription ofUnits_, ofWorn_, ofMoney_;
};

} // namespace Hollowmere
