#pragma once

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/GameControls/standing_figure.h"
#include "Classes/att/Forward.h"
#include "Classes/battle/Forward.h"
#include "Classes/unit/Forward.h"
#include "engine/sprite.h"

#include <array>

namespace Hollowmere {

class CheckBoxButton;
class CProgressTimer;

/** The controls above a battle: the bar on which heads show who acts next, the number of living
 *  units on each side, and the buttons that skip the fight and speed it up. While it is on stage,
 *  time runs faster. */
class FightLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;
    static constexpr float kUsualSpeed = 1.3f, kHighSpeed = 2;

    /** Whether the player has chosen the high speed. */
    static bool s_bAccelerate;
    /** False hides the skip button in the next fight only. */
    static bool s_bTimeBtn;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void enter() override;
    void exit() override;
    void keyBack() override {}

    pane::Node* get_ActionBar() const { return bar_; }
    void showAccelerate(bool shown);
    /** Explains the bar, and begins to wait for the skip button; again after a guide that has held
     *  the fight. */
    void Begin();
    /** The number of living units on a side; below 0 no text is shown. */
    void SetLivesAdd(int side, int count);
    /** Shows who leads the monsters, and how much life he has left. */
    void ShowLeader(const QVFormationState& leader);
    /** Announces a skill or a leader: the fighter sweeps in on the lower edge, from the side on
     *  which he stands, with the name in a light. His picture stays so long. */
    void Announce(const QVBattleUnit& fighter, const char* name, pane::Rgb light, bool onRight,
                  float seconds);
    /** The moments that matter are seen in slow motion. */
    void SlowDown(float seconds);
    /** Until the result is shown. */
    bool goesOn() const { return bar_ && bar_->parent()->visible(); }
    /** Nothing is left of it beside the result. */
    void HideControls();
    /** Seconds until the fight can be skipped; 0 ends the waiting. */
    void setSecs(int seconds);

private:
    /** Shows beginners some words below the bar for some seconds. */
    void explainBar();
    void btnResult(pane::Object*);
    void btnAccelerate(pane::Object* sender);
    void checkTime(float);
    void setSpeed(float speed);

    pane::Weak<pane::Node> bar_, result_;
    pane::Weak<pane::Node> news_; // messages of the server; the chat repeats them
    pane::Weak<CheckBoxButton> accelerate_;
    std::array<pane::Weak<CTTFLabel>, 4> texts_; // two for each side
    std::array<pane::Weak<CTTFLabel>, 2> words_; // below the action bar
    pane::Weak<pane::Node> leftPanel_, rightPanel_;
    void showCaster(const QVBattleUnit& fighter, bool isFoe);

    pane::Weak<pane::Node> skill_, skillBand_, caster_;
    pane::Weak<pane::Sprite> skillFlare_, portrait_;
    pane::Weak<CTTFLabel> skillName_, secrets_;
    StandingFigure casterFigure_; // of a fighter without a portrait
    bool mayBeSkipped_ = false;
    int64_t skipTime_ = 0;      // in seconds since 1970
    float speed_ = kUsualSpeed; // outside of slow motion

    pane::Weak<pane::Node> leader_; // his panel
    pane::Weak<pane::Sprite> leaderHead_;
    pane::Weak<CTTFLabel> leaderName_;
    pane::Weak<CProgressTimer> leaderLife_;
};

} // namespace Hollowmere
