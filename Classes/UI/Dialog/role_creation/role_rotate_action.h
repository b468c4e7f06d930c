#pragma once

#include "engine/geometry.h"
#include "engine/motion.h"

namespace Hollowmere {

/** A movement along an oval. Positions are fractions of a turn: 0.75 is the point below the centre,
 *  which looks nearest. */
struct __OvalConfig {
    pane::Vec2 center;
    float verticalRadius;
    float horizontalRadius;
    float begin;
    float end;
    bool reverse; // towards smaller fractions
};

/** Moves a node along an oval, and draws it above nodes that are farther away. */
class RoleRotateAction : public pane::Span {
public:
    static RoleRotateAction* create(float seconds, const __OvalConfig& way) {
        return pane::pooled<RoleRotateAction>(seconds, way);
    }
    bool init(float seconds, const __OvalConfig& way);
    void start(pane::Node* target) override;
    void update(float progress) override;

    static pane::Vec2 getPosByArc(float horizontalRadius, float verticalRadius, float fraction,
                                  pane::Vec2 center);

private:
    __OvalConfig way_{};
    float span_ = 0; // negative when reversed; less than a turn
    int steps_ = 0;
};

} // namespace Hollowmere
