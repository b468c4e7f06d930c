#pragma once

#include "Classes/map/Forward.h"
#include "engine/geometry.h"
#include "framework/reference.h"
#include "framework/xstring.h"

namespace pane {
class Node;
}

namespace Hollowmere {

/** The animated figure of a unit in a dialog. */
class StandingFigure {
public:
    StandingFigure();
    StandingFigure(const StandingFigure&) = delete;
    ~StandingFigure();

    /** Replaces the previous figure. A figure that lacks the action stands idle; returns false. */
    bool show(pane::Node& node, const pyx_singlebyte::XString& actFile, const char* action,
              pane::Vec2 foot, float scale, bool facesLeft = false);
    /** It stands behind the texts of its node, which floating tails would hide. */
    void stepBehind();
    /** Black turns it into a shadow. */
    void tint(pane::Rgb colour, uint8_t opacity);
    /** Jumps for joy, again and again after so many seconds. */
    void hop(float pause);
    void leave();

private:
    REF<ActionShape> figure_;
};

} // namespace Hollowmere
