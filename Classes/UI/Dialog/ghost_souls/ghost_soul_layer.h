#pragma once

#include "Classes/UI/Dialog/forging/enhancement_layer.h"
#include "Classes/UI/Dialog/ghost_souls/soul_group_cell.h"
#include "Classes/UI/Dialog/main_screen/result_show.h"
#include "Classes/unit/hero_buddies.h"

namespace Hollowmere {

class AttrRateCtrl;
class GhostSoulBag;
class GhostSoulDraw;
class GhostSoulTrio;

/** Ghost souls in the three groups of slots of a unit.
 *
 *  Beside the slots is the bag, where souls devour each other. Another page, which covers this one,
 *  draws new souls. */
class GhostSoulLayer : public EnhancementLayer, public ResultShow {
public:
    static const LayoutNeeds kNeeds;

    GhostSoulLayer()
        : EnhancementLayer(kSoulTab, EquipSlot_GhostSoul, EquipSlot_LastGhostSoul,
                           ItemIcon_SoulSlot) {
        m_nNewbieGuideId = 59;
    }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    MenuCallback getMenuSelectorFunc(const char* name) override;
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void visit() override;
    bool isPlaying() const override;
    /** On the page of draws, it first takes the drawn souls, then returns to the slots. */
    void btnCloseCallback(pane::Object*) override;

    /** Opens or closes the page of draws. */
    void btnTabRand(pane::Object*);
    void btnTabLvUp(pane::Object*);
    /** Offers to take off a worn soul. The pressed button is in the soul's row, whose label 2004
     *  contains the code of the soul. */
    void btnSelectEquip(pane::Object* button);

private:
    void updateEquipmentData() override;
    void onWornChanged(int slot) override;
    void OnBuddyChanged(const std::shared_ptr<QVBuddyUnit>&, BuddyEvent event, int);
    void ScheduleUpdate();

    // The selected group of slots
    void setChooseEquipSlot(int group);
    void btnSelectEquipSlot(pane::Node* cell);
    void showGroup();
    /** Celebrates a tier that was reached while the group is shown. */
    void showTier(const QVEquipableUnit& wearer, uint32_t tier);
    void showHoles(const QVEquipableUnit& wearer);
    bool isOpen(const QVEquipableUnit& wearer, unsigned hole, uint32_t level) const;
    bool isOpen(const QVEquipableUnit& wearer, unsigned hole) const;
    void fill(unsigned hole);
    void fillWhileHeld(float seconds);
    bool putOn(const QVGoods& soul);
    void showRaisingGroup(bool raisesSoul);
    void btnLevelUpSoulSlot(pane::Object*);
    void VisibleJinjieAnima();
    void showRaiseCost(int needed);
    void btnCondition(pane::Object* button);

    // Called by icons and their pop-ups
    void itemcallback_SelGhostSoulSolt(pane::Object* icon);
    void itemcallback_DigGhostSoulHole(pane::Object* icon);
    void btnBag_Equip(pane::Object* icon);
    void goOn() override;
    int place() const override { return group_; }
    void btnBag_LevelUp(pane::Object* icon);
    void btnBag_LevelUp_add(pane::Object* icon);

    struct Shown {
        const void* unit = nullptr;
        int group = 0;
        uint32_t tier = 0;
    };
    Shown shown_;
    int group_ = 0;
    bool fillsHole_ = false; // a soul does after a tap on a free hole, until the server answers
    pane::Weak<pane::Node> groupPanel_;
    pane::Weak<CommonGrid> groups_;
    pane::Weak<CTTFLabel> groupTitle_;
    std::array<pane::Weak<ItemIconCtl>, 3> holes_;
    std::array<pane::Weak<CTTFLabel>, 3> statistics_;
    SoulSpirits spirits_;
    pane::Weak<AttrRateCtrl> nextBonus_;
    pane::Weak<pane::Node> nextTitle_, raise_, raiseMark_, firstStep_;
    pane::Weak<IconValueCtl> raiseCost_;
    pane::Weak<GhostSoulBag> bag_;
    pane::Weak<GhostSoulDraw> draw_;
    pane::Weak<GhostSoulTrio> trio_;
    PYX::Subscription ofBuddies_, ofRaising_, ofUnits_;
};

} // namespace Hollowmere
