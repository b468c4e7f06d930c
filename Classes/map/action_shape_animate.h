#pragma once

#include "Classes/map/Forward.h"
#include "Classes/map/tpxml_animate.h"

namespace Hollowmere {

/** An action of a figure. The figure's unit is told of each frame, and running keeps step with the
 *  ground. */
class ActionShapeAnimate : public TpxmlAnimate {
public:
    /** Null like that of the base. The figure owns the animation. */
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
