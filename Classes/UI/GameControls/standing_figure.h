#pragma once

#include "Classes/map/Forward.h"
#include "engine/geometry.h"
#include "framework/reference.h"
#include "framework/xstring.h"

namespace pane {
class Node;
}

namespace Hollowmere {

/** The animated figure of somebody who stands in a dialog. */
class StandingFigure {
public:
    StandingFigure();
    StandingFigure(const StandingFigure&) = delete;
    ~StandingFigure();

    /** Takes the place of who stood there. Who doesn't know the action stands idle. */
    void show(pane::Node& node, const pyx_singlebyte::XString& actFile, const char* action,
              pane::Vec2 foot, float scale);
    void leave();

private:
    REF<ActionShape> figure_;
};

} // namespace Hollowmere
