/*
 * Shows a unit's magic items beside the bag and turns button presses into steps that improve, wear
 * or take off an item. The selection lives in EnhancementLayer, and updateEquipmentData() carries
 * it into the star and rank pages. The parts of the layout are held by weak pointers that kNeeds
 * connects to their nodes, so code that uses them has to expect null.
 */
#pragma once

#include "Classes/UI/Dialog/forging/enhancement_layer.h"
#include "Classes/UI/Dialog/forging/improved_piece.h"
#include "Classes/UI/GameControls/wallet_pages.h"
#include "Classes/application/messages.h"

namespace Hollowmere {

struct VipCapability;

class BDValueCtl;
class CMenuTTFLabel;
class CommonPageScroll;

/** Magic equipment: items from its bag can be worn, gain stars by other items of their kind or by
 *  ingots, and gain ranks by ghost crystals. */
class CMagicEquipLayer : public EnhancementLayer {
public:
    static const LayoutNeeds kNeeds;

    // Limits the base class to the slots from EquipSlot_FirstMagic to EquipSlot_LastMagic; worn_
    // counts its labels from the same first slot.
    CMagicEquipLayer()
        : EnhancementLayer(kMagicTab, EquipSlot_FirstMagic, EquipSlot_LastMagic,
                           ItemIcon_WornMagic) {
        m_nNewbieGuideId = 4;
    }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    MenuCallback getMenuSelectorFunc(const char* name) override;
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

private:
    void updateEquipmentData() override;
    void updateAttShow();
    void updateStarUpData();
    void updateLevUpData();
    static void showNow(const std::shared_ptr<QVGoods>& goods, ItemIconCtl* icon,
                        CTTFLabel* statistic, MagicEquipLevCtl* level);
    /** If `goods` is empty, shows the reason instead. */
    static void showNext(const std::shared_ptr<QVGoods>& goods, const char* none, ItemIconCtl* icon,
                         CTTFLabel* statistic, MagicEquipLevCtl* level);
    // Adds to `count` without resetting it, so callers start with 0. Returns null if there is no
    // bag or no suitable piece.
    std::shared_ptr<QVGoods> findMaterial(const QVGoods& goods, int& count) const;
    void updateGuidBtn();
    const VipCapability* vip() const;

    // Bound to pieces_.GoodsChanged in initAfterCreate().
    void OnMagicEquipWalletChanged() { updateEquipmentGrid(); }

    void btnTabStarUpCallback(pane::Object*);
    void btnTabLevUpCallback(pane::Object*);
    void btnUpStarBySrcCallback(pane::Object*);
    void btnUpStarByGoldCallback(pane::Object*);
    void btnUpLevByGhostPoinCallback(pane::Object*);
    void btnUpLevByGoldCallback(pane::Object*);
    void btnMineField2Callback(pane::Object*);
    void btnDungeonCallback(pane::Object*);
    void btnGoToJingYing(pane::Object*);
    // `rank` chooses a rank step, otherwise a star is added. The price is given as a positive
    // number and negated inside.
    void payStep(const std::shared_ptr<QVEquipableUnit>& wearer, int slot, bool rank, int price);
    void payStar(const AskNoMore& choice);
    /** Raises a star by another piece. */
    bool useMaterial();
    void itemCallback_Equip(pane::Object* icon);
    void itemCallback_Unequip(pane::Object* icon);
    void itemCallback_LevUp(pane::Object* icon);
    void itemCallback_StarUp(pane::Object* icon);
    // Selects the slot of the icon's item, then opens the tab with the index `page`; a sender
    // without an item is ignored.
    void showPage(unsigned page, pane::Object* icon);

    pane::Weak<CommonPageScroll> bag_;
    pane::Weak<TabBar> pages_;
    pane::Weak<pane::Node> starPage_, rankPage_, rankGuide_, starGuide_, rankMark_, nothingWorn_,
        whereToFind_, bagWithDots_, findOne_, wearOne_;
    pane::Weak<pane::Node> starPieces_, rankPieces_; // shown for a worn item
    std::array<pane::Weak<BDValueCtl>, 4> worn_;
    pane::Weak<ItemIconCtl> starItem_, material_, starNextItem_, rankItem_, rankNextItem_;
    pane::Weak<CTTFLabel> starStatistic_, starNextStatistic_, materials_, rankStatistic_,
        rankNextStatistic_, tooFewStars_;
    pane::Weak<MagicEquipLevCtl> starLevel_, starNextLevel_, rankLevel_, rankNextLevel_;
    pane::Weak<IconValueCtl> rankPrice_;
    pane::Weak<CMenuTTFLabel> byMaterial_, byIngots_, byCrystals_, rankByIngots_;
    /** Shown instead of a disabled button; tells what is missing. */
    pane::Weak<CMenuTTFLabel> whyNoRank_;
    // Its wallet can be null, so it is tested before the bag is searched.
    WalletPages pieces_;
    // Cleared when another piece is put on, so that a swap does not count as an improvement.
    ImprovedPiece piece_;
};

} // namespace Hollowmere
