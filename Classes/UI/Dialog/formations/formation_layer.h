#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/subject/Forward.h"
#include "Classes/unit/Forward.h"
#include "framework/delegate.h"

#include <memory>
#include <vector>

namespace Hollowmere {

class BuddyIconCtl;
class CFormationDescLayer;
class CommonPageScroll;
class FormationUnitLayer;

/** In which formation the hero fights, and who stands where in it.
 *
 * A page shows each formation that the hero has learned, with its slots; beside them are the
 * buddies. The player picks a slot and a buddy, in either order, or drags somebody to his place.
 * What that changes is told by the server. */
class CFormationLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    CFormationLayer() { m_nNewbieGuideId = 1; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    /** Shows the formation that fights. */
    void setVisible(bool visible) override;
    /** Explains what a formation is. */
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
    BuddyIconCtl* cellOf(int buddy) const;

    bool pickUp(pane::Vec2 point);
    void carryTo(pane::Vec2 point);
    void putDown(pane::Vec2 point);
    void letGo();

    void onFormationPageChanged(unsigned page);
    void OnBuddyClicked(int unitIndex, unsigned event);
    void OnFormationUnitSlotChoosed(int slot, int page);
    void OnBuddyChanged(const std::shared_ptr<QVBuddyUnit>& buddy, BuddyEvent event, int value);
    void OnFormationChanged(FormationEvent event, int, int);

    pane::Weak<CommonPageScroll> pages_;
    pane::Weak<CommonPageScroll> buddies_; // their cells have the unit's index as tag
    pane::Weak<CFormationDescLayer> description_;
    int shownPage_ = 0;
    int selected_ = kNone; // place in the hero's list of buddies
    struct {
        pane::Weak<BuddyIconCtl> icon; // below the finger
        int slot = kNone;              // where he stood
    } carried_;
    bool turnsBuddies_ = false; // the slide that began on one of them
    std::vector<PYX::Subscription> subscriptions_, ofPages_, ofBuddies_;
};

} // namespace Hollowmere
