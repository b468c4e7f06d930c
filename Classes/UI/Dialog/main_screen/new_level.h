#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Dialog/messages/notice_page.h"
#include "Classes/UI/GameControls/standing_figure.h"

#include <array>
#include <vector>

namespace Hollowmere {

class CTTFLabel;
class QVHeroUnit;
struct LevelOpening;

/** Celebrates a new level of the hero with what has grown and what has opened. Every fifth level
 *  fills the screen until it has been seen, or until a tap. The others are a banner that disturbs
 *  nobody. */
class NewLevel : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    /** What grows with a level. */
    struct Strength {
        int level = 0;
        int life = 0;
        int power = 0; // of the whole team
        static Strength of(const QVHeroUnit& hero);
    };

    /** Compares with the strength before. Null when its layout can't be built. */
    static NewLevel* showIn(pane::Node& node, const QVHeroUnit& hero, const Strength& before);

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void keyBack() override { leave(); }
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;
    void update(float seconds) override;
    void enter() override;
    /** It has been seen long enough, or its screen was left; its owner takes it away. */
    bool isOver() const;
    /** Whether it was seen before something has hidden it. */
    bool wasSeen() const { return age_ > kSeen; }

private:
    static constexpr float kSeen = 0.6f, kBand = 2.4f; // seconds

    using Row = std::array<pane::Weak<CTTFLabel>, 3>; // before, now, difference

    void showOpenings(const std::vector<LevelOpening>& openings);
    void becomeBanner(const std::vector<LevelOpening>& openings);
    bool nameOpened(std::vector<LevelOpening> openings);
    /** Removes the gain with its picture and its name, which have the tags before its own. */
    void leaveOut(int gain);
    void celebrate(const QVHeroUnit& hero);
    void leave();

    StandingFigure figure_;
    pane::Weak<pane::Node> scenery_, middle_, halo_, place_, ribbon_, openings_, growth_, gains_,
        news_, opened_, waysBand_;
    pane::Weak<CTTFLabel> level_, points_, forging_;
    Row life_, power_;
    NoticePage page_;
    bool hasNews_ = false;      // a banner that also names what has opened
    float age_ = 0, lasts_ = 4; // seconds
};

} // namespace Hollowmere
