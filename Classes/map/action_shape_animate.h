#pragma once

#include "Classes/map/Forward.h"
#include "Classes/map/tpxml_animate.h"

namespace Hollowmere {

/** The animation of one action. It reports each frame to the figure, and adapts the running speed
 *  to the ground. */
class ActionShapeAnimate : public TpxmlAnimate {
public:
    /** Null in the same cases as in the base class. The figure owns the animation. */
    static ActionShapeAnimate* create(ActionShape* shape, const pyx_singlebyte::XmlNode& root,
                                      pane::Texture* texture);
    bool InitFromXml(const pyx_singlebyte::XmlNode& root, pane::Texture* texture,
                     int milliseconds) override;
    pane::Motion* copy() override { return nullptr; }

protected:
    void show(const Frame& frame) override;

private:
    explicit ActionShapeAnimate(ActionShape* shape) : shape_(shape) {}

    ActionShape* shape_;
};

} // namespace Hollowmere
