#pragma once

#include "Classes/UI/Dialog/messages/message_layer.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/standing_figure.h"
#include "engine/sprite.h"
#include "framework/xstring.h"

#include <array>
#include <vector>

namespace Hollowmere {

/** Tells of a victory over other players: the player's team cheers above the message. */
class VictoryMessage : public MessageLayer {
public:
    struct Prize {
        ValueIconShow icon;
        int amount;
    };
    struct Gains {
        std::vector<Prize> prizes{};    // at most two are shown
        pyx_singlebyte::XString rise{}; // the greatest news, in large letters
    };

    static const LayoutNeeds kNeeds;
    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** Above the running scene. */
    static VictoryMessage* create(const char* text, const Gains& gains);
    /** Takes stars from the victory, and says why. */
    void Rate(int starsLost, const char* reason);

private:
    void showTeam();
    void showGains(const Gains& gains);

    static constexpr size_t kMostFigures = 5;
    std::array<StandingFigure, kMostFigures> figures_;
    pane::Weak<pane::Node> halo_, team_;
    std::array<pane::Weak<pane::Sprite>, 3> stars_;
    pane::Weak<CTTFLabel> rise_, reason_;
    pane::Weak<IconValueCtl> first_, second_;
};

} // namespace Hollowmere
