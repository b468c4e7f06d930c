#include "engine/motion_ready.h"
#include "engine/node.h"

#include <cmath>
#include <numbers>

namespace pane {

namespace {

/** Shows a flat node as a far eye sees it that moves round its middle. The distance of the eye does
 *  not show without perspective. */
class OrbitCamera : public Span {
public:
    /** Degrees: z is how far the eye leaves the upright above the node, x in which direction. */
    struct Way {
        float angleZ, deltaZ, angleX, deltaX;
    };

    bool init(float seconds, const Way& way) {
        way_ = way;
        return Span::init(seconds);
    }
    void start(Node* target) override {
        Span::start(target);
        scale_ = {target->scaleX(), target->scaleY()};
    }
    void update(float progress) override {
        const auto angle = [progress](float from, float delta) {
            return (from + delta * progress) * std::numbers::pi_v<float> / 180;
        };
        const float z = angle(way_.angleZ, way_.deltaZ), x = angle(way_.angleX, way_.deltaX);
        const float eyeX = std::sin(z) * std::cos(x), eyeY = std::sin(z) * std::sin(x),
                    eyeZ = std::cos(z);
        const float level = std::hypot(eyeX, eyeZ);
        if (level < 1e-4f) return; // straight from above there is no right hand
        const float rightX = eyeZ / level, rightZ = -eyeX / level;
        target()->setScaleX(scale_.x * rightX);
        target()->setScaleY(scale_.y * level);
        const float slope = std::abs(rightX) < 1e-4f ? 0 : eyeY * rightZ / rightX;
        target()->setSkew({0, std::atan(slope) * 180 / std::numbers::pi_v<float>});
    }
    Finite* reversed() override {
        return pooled<OrbitCamera>(duration(), Way{way_.angleZ + way_.deltaZ, -way_.deltaZ,
                                                   way_.angleX + way_.deltaX, -way_.deltaX});
    }
    Motion* copy() override { return pooled<OrbitCamera>(duration(), way_); }

private:
    Way way_{};
    Vec2 scale_;
};

} // namespace

Span* orbitCamera(float seconds, float, float, float angleZ, float deltaAngleZ, float angleX,
                  float deltaAngleX) {
    return pooled<OrbitCamera>(seconds, OrbitCamera::Way{angleZ, deltaAngleZ, angleX, deltaAngleX});
}

} // namespace pane
