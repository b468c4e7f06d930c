#pragma once

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/GameControls/mission_rows.h"
#include "Classes/subject/Forward.h"
#include "framework/delegate.h"

#include <vector>

namespace Hollowmere {

class CTabControlButton;
class CommonScrollLayer;
enum MissionEvent : int32_t;

/** The button at the edge of the screen that opens the folded tracker: by a tap, or by a swipe that
 *  does not end on the left. */
class MissionTrackHideCtl : public CommonSprite {
public:
    MissionTrackHideCtl();
    void setShowListener(pane::Link<> listener) { listener_ = listener; }
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    pane::Link<> listener_;
};

/** The hero's quests on the main screen, and those that can be accepted.
 *
 *  A tap on one starts its next step. The tracker is open, folded to a button at the edge, or
 *  hidden while a dialog covers its corner; after hiding it is folded or open as before. */
class CMissionTrackLayer : public CommonLayer, public MissionTrackListUnitDelegate {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void enter() override;
    void setVisible(bool visible) override;
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;
    void onMissionTrackUnitClicked(unsigned mission) override;

    bool isFolded() const { return folded_; }
    bool isHidden() const { return state_ == Hidden; }
    void setHide(bool hide, float delay, bool animate);
    /** Folds the tracker while it covers the hero, who is at that point of the screen. */
    void makeRoomFor(pane::Vec2 hero);
    /** While the tracker is hidden, this takes effect when it is shown again. */
    void setMini(bool fold, float delay, bool animate);
    void onMissionTrackShow() { setMini(false, kSoon, true); }
    /** `autoSwitch` may select the other tab if this one is empty. */
    void updateMissionList(bool autoSwitch);

private:
    enum State { Hidden, Folded, Open };
    enum Tab : unsigned { Accepted, Acceptable };
    static constexpr float kSoon = 0.01f;

    void btnMissionLayerCallback(pane::Object*);
    void btnTabCallback(pane::Object*);
    void btnHideCallback(pane::Object*) { setMini(!folded_, kSoon, true); }

    void setState(State state, float delay, bool animate);
    void open(float delay, bool animate);
    void fold(float delay, bool animate);
    void hide(float delay, bool animate);
    void chooseTab(QVMissionSubject& missions);
    void countOffers(const QVMissionSubject& missions);
    void placeRows();
    void tellFulfilled(float);
    void onMissionChanged(QVMissionSubject& missions, MissionEvent event, unsigned mission);

    bool folded_ = false;
    bool madeRoom_ = false; // folded because it covered the hero
    State state_ = Open;
    pane::Vec2 pressed_; // start of the last press
    pane::Weak<Node> panel_, contents_, unfoldArea_, container_;
    pane::Weak<CommonScrollLayer> scroll_;
    pane::Weak<CTabControlButton> tabs_;
    pane::Weak<MissionTrackHideCtl> foldButton_;
    pane::Weak<CMenuTTFLabel> all_, offers_;             // a button and a tab, which tell numbers
    std::vector<pane::Weak<MissionTrackListUnit>> rows_; // from bottom to top
    std::vector<unsigned> fulfilled_;                    // quests whose message was not shown yet
    unsigned newest_ = 0;                                // the quest that was accepted last
    std::vector<PYX::Subscription> subscriptions_;
};

} // namespace Hollowmere
