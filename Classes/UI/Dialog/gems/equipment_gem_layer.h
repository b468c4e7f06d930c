#pragma once

#include "Classes/UI/Dialog/forging/enhancement_layer.h"
#include "Classes/UI/Dialog/gems/gem_hole_item_ctl.h"
#include "Classes/UI/GameControls/wallet_pages.h"

namespace Hollowmere {

class CMenuTTFLabel;
class CommonPageScroll;

/** Gems: opens holes in worn equipment, inserts and removes gems, and combines two gems into a
 *  better one, in the bag or in their hole. */
class CEquipmentGemLayer : public EnhancementLayer {
public:
    static const LayoutNeeds kNeeds;

    CEquipmentGemLayer()
        : EnhancementLayer(kGemTab, EquipSlot_FirstOrdinary, EquipSlot_LastOrdinary,
                           ItemIcon_Display) {
        m_nNewbieGuideId = 33;
    }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    MenuCallback getMenuSelectorFunc(const char* name) override;
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    /** If no gem in the bag fits into the shown piece, shows one of the unit that takes a gem. */
    void showFillable();
    /** Called when the server has opened a hole: the last one. */
    void showDigHoleAnimation(int unit, int slot);

private:
    void updateEquipmentData() override { updateInlayData(); }
    void showMoney(MoneyClassify kind, int amount, bool fell) override;
    void updateInlayData();
    void showFreeHoles();
    void showNewGem();
    void goOn() override;
    bool inlay(const QVGoods& gem);
    void fillWhileHeld(float seconds);
    void updateComposeData();
    /** The forge level at which the item gets another hole; -1: never. */
    static int GetUnlockLev(const QVGoods& goods);

    void OnGemWalletChanged();

    void visitJeweller(int function);
    void btnGemShop(pane::Object*);
    void btnTabInlay(pane::Object*);
    void btnTabCompose(pane::Object*);
    void btnCompose(pane::Object*);
    void itemcallback_Inlay(pane::Object* icon);
    void itemcallback_DismountGem(pane::Object* icon);
    void itemcallback_Compose(pane::Object* icon);
    void itemcallback_AKeyCompose(pane::Object* icon);
    void itemcallback_DigHole(pane::Object*);
    void itemcallback_FreeHole(pane::Object*);

    pane::Weak<CommonPageScroll> bag_;
    pane::Weak<TabBar> pages_;
    pane::Weak<pane::Node> inlayPage_, composePage_;
    pane::Weak<CommonGrid> holes_;
    pane::Weak<ItemIconCtl> piece_; // whose holes are shown
    pane::Weak<CTTFLabel> pieceName_;
    std::array<pane::Weak<ItemIconCtl>, 3> recipe_; // two equal gems, and their result
    pane::Weak<ItemIconCtl> made_; // the last result, while no other gems lie on the table
    pane::Weak<CMenuTTFLabel> compose_;
    pane::Weak<pane::Node> hint_; // in the place of the button
    uint32_t composed_ = 0;       // ID of the gems combined last; 0: the bag has no more of them
    /** The gems in the holes that are shown, by their IDs. */
    struct Shown {
        const void* unit = nullptr;
        int slot = 0;
        std::vector<uint32_t> gems;
    };
    Shown shown_;
    bool toldToHold_ = false;
    bool fillsHole_ = false; // a gem does after a tap on a free hole, until the server answers
    WalletPages gems_;
};

} // namespace Hollowmere
