#pragma once

#include "Classes/map/image_shape.h"
#include "engine/motion.h"
#include "framework/reference.h"
#include "framework/xstring.h"

namespace Hollowmere {

/** Makes a figure start another action, in a loop. The figure owns the node that runs this. */
class SetActionShapeActAction : public pane::Instant {
public:
    static SetActionShapeActAction* create(ActionShape* shape, const char* action) {
        return pane::pooled<SetActionShapeActAction>(shape, action);
    }
    bool init(ActionShape* shape, const char* action);
    void update(float) override;

private:
    ActionShape* shape_ = nullptr;
    pyx_singlebyte::XString action_;
};

class RemoveShapeAction : public pane::Instant {
public:
    static RemoveShapeAction* create(const REF<ImageShape>& shape) {
        return pane::pooled<RemoveShapeAction>(shape);
    }
    ~RemoveShapeAction() override;
    bool init(const REF<ImageShape>& shape);
    void update(float) override;

private:
    REF<ImageShape> shape_;
};

} // namespace Hollowmere
