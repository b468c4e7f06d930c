#pragma once

#include "Classes/UI/Dialog/forging/enhancement_layer.h"
#include "Classes/UI/Dialog/gems/gem_hole_item_ctl.h"
#include "Classes/UI/GameControls/wallet_pages.h"

namespace Hollowmere {

class CMenuTTFLabel;
class CommonPageScroll;

/** Gems: holes are dug into worn equipment, gems are set and taken out, and two gems make a better
 *  one, in the bag or in their hole. */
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
    /** The server has dug one: it is the last. */
    void showDigHoleAnimation(int unit, int slot);

private:
    /** What was composed last, and can be composed again. */
    struct Composed {
        uint32_t gem = 0; // ID; 0: nothing
        int slot = -1, hole = -1;
    };

    void updateEquipmentData() override { updateInlayData(); }
    void showMoney(MoneyClassify kind, int amount, bool fell) override;
    void updateInlayData();
    void updateComposeData();
    /** The forge level at which the item has one more hole; -1: never. */
    static int GetUnlockLev(const QVGoods& goods);

    void OnGemWalletChanged();

    void btnGemShop(pane::Object*);
    void btnTabInlay(pane::Object*);
    void btnTabCompose(pane::Object*);
    void btnCompose(pane::Object*);
    void itemcallback_Inlay(pane::Object* icon);
    void itemcallback_DismountGem(pane::Object* icon);
    void itemcallback_Compose(pane::Object* icon);
    void itemcallback_AKeyCompose(pane::Object* icon);
    void itemcallback_DigHole(pane::Object*);

    pane::Weak<CommonPageScroll> bag_;
    pane::Weak<TabBar> pages_;
    pane::Weak<pane::Node> inlayPage_, composePage_;
    pane::Weak<CommonGrid> holes_;
    std::array<pane::Weak<ItemIconCtl>, 3> recipe_; // two equal gems, and what they make
    pane::Weak<CMenuTTFLabel> compose_;
    Composed composed_;
    WalletPages gems_;
};

} // namespace Hollowmere
