#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/map/Forward.h"
#include "Classes/rules/samsara_grid.h"
#include "Classes/unit/Forward.h"
#include "engine/sprite.h"
#include "framework/delegate.h"

#include <array>
#include <memory>
#include <vector>

namespace Hollowmere {

class CTTFLabel;
class IconValueCtl;
class QVSamsaraSubject;

/** The samsara tower: the hero walks over the cells of a floor by swipes, or by taps on the lit
 *  cells around him and their arrows. Each step costs a sky lamp. The server decides about it. */
class DungeonSamsara : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    DungeonSamsara();
    ~DungeonSamsara() override;
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void update(float seconds) override;
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

    /** Highlights the button of the sky lamps when lamps can be collected. */
    void VisibleBtnSkyLampAnima();

private:
    using Place = SamsaraGrid::Place;
    enum Event { kChanged = 0, kShown = 10 };

    void leaveCallback(pane::Object*);
    void btnSkyLamp(pane::Object*);
    void btnBackToLastLayer(pane::Object*);

    SceneWithRole* map() const;
    void Refresh(QVSamsaraSubject* tower, int event);
    void showValues(const QVSamsaraSubject& tower);
    bool loadFloor(QVSamsaraSubject& tower);
    void makeArrows();
    void makeReached();
    void makeLamplight();
    void moveLamplight();
    void hideBelowBar();
    bool isWithinView(const QVUnit& unit) const;
    void showByLamplight();
    void showSign(size_t monster, const ActionShape& figure, bool isGoal, bool shown);
    void showStorey(int floor);
    void showCells(const QVSamsaraSubject& tower);
    void showPassed(Place place, bool passed);
    void placeHero(Place place, bool walks);
    void showWays(const QVSamsaraSubject& tower);
    void showTrail(const QVSamsaraSubject& tower);
    void SetArrowAction(pane::Sprite& arrow, unsigned direction);

    unsigned swipedWay(pane::Vec2 point) const;
    unsigned tappedWay(pane::Vec2 point) const;
    void Move(unsigned direction);
    void tellHowToWalk();
    void offerWithoutLamps();
    void OnSkyLightChanged(SingleValueClassify kind, int value, int change,
                           ValueChangedEvent event);

    pane::Weak<CopyLayer> copy_;
    std::array<pane::Weak<pane::Sprite>, SamsaraGrid::kWays> arrows_;  // for the present floor
    std::array<pane::Weak<pane::Sprite>, SamsaraGrid::kWays> reached_; // light on their cells
    pane::Weak<pane::Sprite> here_;                                    // and on that of the hero
    std::vector<pane::Weak<pane::Sprite>> trail_; // footprints to the next monster
    std::array<std::array<pane::Weak<pane::Sprite>, SamsaraGrid::kRows>, SamsaraGrid::kColumns>
        passed_;
    pane::Weak<pane::Sprite> lamplight_;
    std::vector<std::weak_ptr<QVUnit>> monsters_; // those that wait on their cells
    std::vector<pane::Weak<pane::Sprite>> signs_; // of each, in the dark
    int loadedFloor_ = -1;
    pane::Vec2 press_;
    PYX::Subscription ofTower_, ofValues_, ofLamps_;
    pane::Weak<IconValueCtl> lamps_;
    pane::Weak<CTTFLabel> floor_;
    pane::Weak<pane::Node> back_, collect_, rule_, storey_;
};

} // namespace Hollowmere
