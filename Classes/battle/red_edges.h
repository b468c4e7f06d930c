#pragma once

#include "engine/node.h"

namespace Hollowmere {

/** The edges of the screen, which redden with the heartbeat of a team in danger. */
class RedEdges : public pane::Node {
public:
    static RedEdges* create(pane::Size size);
    /** From 0 to 1. */
    void set_Strength(float strength) { strength_ = strength; }
    void draw() override;

private:
    float strength_ = 0;
};

} // namespace Hollowmere
