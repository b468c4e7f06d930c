#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/held_press.h"
#include "Classes/UI/Dialog/forging/equipment_forge_lev_ctl.h"
#include "Classes/unit/hero_values.h"
#include "Classes/unit/wallet.h"
#include "framework/delegate.h"

namespace Hollowmere {

class CMainGameLayer;
class IconValueCtl;
class TabBar;
class UnitColumn;

/** Buys the ordinary item that is sold for an empty slot of a unit, which then wears it. */
void _QuickBuyEquipment(int unit, int slot);

/** Base of the dialogs that improve worn equipment.
 *
 *  On the left is the list of the player's units, beside it the equipment of the selected one. One
 *  item of it is selected, too: `updateEquipmentData` shows how it can be improved. The tabs open
 *  the other dialogs of this kind. */
class EnhancementLayer : public CommonFullScreenFuncLayer {
public:
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    /** Selects a unit by its index; units of other players are ignored. */
    void OnBuddyClicked(int index, unsigned event);

protected:
    /** Tags of the tabs. */
    enum Tab { kForgeTab = 8502, kGemTab = 8503, kMagicTab = 8504, kSoulTab = 8505 };
    static const LayoutNeeds kTabs;

    /** The range of slots, and the kind of icons, which decides about their pop-ups. */
    EnhancementLayer(Tab tab, EquipSlotClassify first, EquipSlotClassify last,
                     ItemIconClassify context)
        : tab_(tab), first_(first), last_(last), context_(context) {}

    /** Called when the selected item has changed, or another one was selected. */
    virtual void updateEquipmentData() = 0;
    /** Called before the worn goods are shown again; -1 means all slots. */
    virtual void onWornChanged(int slot) {}
    /** The index of the selected unit, which the other tabs select, too. */
    int chosenUnit() const;
    IconValueCtl* counterOf(MoneyClassify kind) const;
    virtual void showMoney(MoneyClassify kind, int amount, bool fell);

    void updateEquipmentGrid();
    void chooseSlot(int slot);
    int slot() const { return slot_; }
    using HasRoom = bool (*)(const QVEquipableUnit& unit, int place);
    /** Where the player sets the next thing: the present place while it has room, then another one
     *  of the unit. If it has none, selects the next unit that does. */
    int findRoom(int present, int first, int last, HasRoom hasRoom);
    /** Calls `goOn` when the player has seen what was set. Who chooses something else meanwhile, or
     *  has a pop-up or a question open, stays. */
    void goOnAfter(float seconds);
    /** Selects the next place with room. */
    virtual void goOn() {}
    /** The selected place: the slot, or a part of the equipment. */
    virtual int place() const { return slot_; }
    /** Empty when there is none. */
    std::shared_ptr<QVEquipableUnit> unit() const;
    std::shared_ptr<QVGoods> chosenGoods() const;
    void btnBuyEquip(pane::Object* button);
    void fillSlot(QVEquipableUnit& wearer, int slot);
    void adviseToWait(const MissionAttribute& quest, int unit, int slot);
    /** The parent of the icons' pop-ups. */
    pane::Node* popupParent() const { return parent(); }

    pane::Weak<UnitColumn> units_;
    pane::Weak<CommonGrid> equipment_;
    pane::Weak<IconValueCtl> paperMoney_, ingots_, crystals_; // null if the layout lacks them
    HeldPress press_;                                         // on what improves the equipment

private:
    void btnTabForge(pane::Object*);
    void btnTabGem(pane::Object*);
    void btnTabMagicEquip(pane::Object*);
    void btnTabGhostsoul(pane::Object*);
    /** `isOpen`: the player may use that dialog; otherwise he was already told why not. */
    void goTo(Tab tab, bool isOpen, const std::function<void(CMainGameLayer&)>& open);

    void showLocks();
    void showUnit(const std::shared_ptr<QVEquipableUnit>& unit);
    void OnEquipClicked(pane::Node* cell);
    void OnWalletChanged(QVWallet*, WalletEvent event, int slot, ValueChangedEvent);
    void OnMoneyChanged(MoneyClassify kind, int amount, int change, ValueChangedEvent);

    const Tab tab_;
    const EquipSlotClassify first_, last_;
    const ItemIconClassify context_;
    int slot_;
    pane::Weak<TabBar> tabs_;
    std::array<pane::Weak<CTTFLabel>, 3> locks_; // of the tabs after the first one
    PYX::Subscription ofUnits_, ofWorn_, ofMoney_;
};

} // namespace Hollowmere
