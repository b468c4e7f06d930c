#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/GameControls/standing_figure.h"
#include "Classes/att/Forward.h"
#include "Classes/subject/Forward.h"
#include "Classes/unit/Forward.h"
#include "Classes/unit/hero_values.h"
#include "framework/delegate.h"

#include <memory>
#include <vector>

namespace Hollowmere {

class BuddyIconCtl;
class CFormationDescLayer;
class CommonPageScroll;
class CTTFLabel;
class FormationUnitLayer;

/** The formations and the units in them.
 *
 *  Each page shows a formation that the hero has learned, with its slots; the buddies are beside
 *  them. The player selects a slot and a buddy, in either order, or drags a unit to a slot. The
 *  dialog changes when the server answers. */
class CFormationLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    CFormationLayer() { m_nNewbieGuideId = 1; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    /** Shows the formation that is used in fights. */
    void setVisible(bool visible) override;
    /** Shows the explanation of formations. */
    void ShowDesc();
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    static constexpr int kNone = -1;

    void updateFormationGrid();
    void updateBuddyGrid();
    void rebuildBuddies();
    BuddyIconCtl* addBuddy(const std::shared_ptr<QVEquipableUnit>& unit, bool inFormation);
    void select(int buddy);
    FormationUnitLayer* pageAt(int page) const;
    template <int pages>
    void btnTurn(pane::Object*);
    BuddyIconCtl* cellOf(int buddy) const;

    bool pickUp(pane::Vec2 point);
    void carryTo(pane::Vec2 point);
    void putDown(pane::Vec2 point);
    int targetAt(pane::Vec2 point) const;
    void letGo();

    void onFormationPageChanged(unsigned page);
    void judgePlaces();
    void OnBuddyClicked(int unitIndex, unsigned event);
    void OnFormationUnitSlotChoosed(int slot, int page);
    void OnBuddyChanged(const std::shared_ptr<QVBuddyUnit>& buddy, BuddyEvent event, int value);
    void OnFormationChanged(FormationEvent event, int, int);
    void OnSingleValueChanged(SingleValueClassify kind, int value, int change, ValueChangedEvent);

    pane::Weak<CommonPageScroll> pages_;
    pane::Weak<CommonPageScroll> buddies_; // the tag of a cell is the index of its unit
    pane::Weak<CFormationDescLayer> description_;
    pane::Weak<CTTFLabel> power_;    // of the team that fights
    pane::Weak<CTTFLabel> ofPlaces_; // what the places of the shown page add to it
    pane::Weak<pane::Node> foes_;    // shadows without a name
    pane::Weak<pane::Node> rule_;    // says who stands where, if no foe is known
    pane::Weak<pane::Node> foesPlace_;
    pane::Weak<CTTFLabel> trick_; // what the foe's skill would do
    StandingFigure foe_;          // the foe whose trick is told
    const BattleNpcAttribute* shownFoe_ = nullptr;
    int shownPage_ = 0;
    int selected_ = kNone; // index in the hero's list of buddies
    struct {
        pane::Weak<BuddyIconCtl> icon; // follows the finger
        int slot = kNone;              // its former slot
    } carried_;
    bool turnsBuddies_ = false; // the present slide began on the list of buddies
    std::vector<PYX::Subscription> subscriptions_, ofPages_, ofBuddies_;
};

} // namespace Hollowmere
