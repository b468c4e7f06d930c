#pragma once

#include "engine/node.h"

namespace Hollowmere {

/** Darkness over its parent, in which a circle of lantern light opens until all is seen. Then it
 *  removes itself. */
class LanternCircle : public pane::Node {
public:
    /** Opens around the middle of a rectangle of this size. */
    static LanternCircle* create(pane::Size size);
    void update(float seconds) override;
    void draw() override;

private:
    float openFor_ = 0; // seconds
};

} // namespace Hollowmere
