#pragma once

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_layer.h"

#include <array>

namespace Hollowmere {

class CheckBoxButton;

/** What stands over a battle: the bar on which heads tell whose turn comes, how many are left on
 *  each side, and the buttons that skip the fight and speed it up. While it is on stage, time runs
 *  faster. */
class FightLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;
    static constexpr float kUsualSpeed = 1.3f, kHighSpeed = 2;

    /** The player wants fights to be fast. */
    static bool s_bAccelerate;
    /** The next fight can be skipped after a while. Else that comes with the one after it. */
    static bool s_bTimeBtn;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void enter() override;
    void exit() override;
    void keyBack() override {}

    pane::Node* get_ActionBar() const { return bar_; }
    void showAccelerate(bool shown);
    /** How many are left on a side; below 0 nothing is said. */
    void SetLivesAdd(int side, int count);
    /** Until the fight can be skipped; 0 ends the waiting. */
    void setSecs(int seconds);

private:
    void btnResult(pane::Object*);
    void btnAccelerate(pane::Object* sender);
    void checkTime(float);

    pane::Weak<pane::Node> bar_, result_;
    pane::Weak<CheckBoxButton> accelerate_;
    std::array<pane::Weak<CTTFLabel>, 4> texts_; // two of each side
    pane::Weak<pane::Node> leftPanel_, rightPanel_;
    int64_t skipTime_ = 0; // in seconds since 1970
};

} // namespace Hollowmere
