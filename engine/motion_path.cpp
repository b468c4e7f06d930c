/*
 * Moves a node along Bezier curves or jumps, and distorts it as if a camera circled it. Each
 * action keeps its course as given, for copies, and reads the node's state in start(). update()
 * works from that state and the progress, not from the previous frame, so errors don't add up.
 */
#include "engine/motion_ready.h"
#include "engine/node.h"

#include <algorithm>
#include <cmath>

namespace pane {

namespace {

/** Moves a node along a curve; for "by" the points are relative to the start, else the parent. */
class Path : public Span {
public:
    struct Course {
        Vec2 control1, control2, end;
        float height = 0;
        int jumps = 0; // the number of jumps; 0 for a Bezier curve
        bool relative = false;
    };

    bool init(float seconds, Course course) {
        course_ = course;
        return Span::init(seconds);
    }
    // Turns points relative to the parent into offsets from the start: from (10, 0) to (30, 0)
    // gives an end_ of (20, 0). Relative points are offsets already.
    void start(Node* target) override {
        Span::start(target);
        from_ = target->position();
        const Vec2 origin = course_.relative ? Vec2() : from_;
        control1_ = course_.control1 - origin;
        control2_ = course_.control2 - origin;
        end_ = course_.end - origin;
    }
    void update(float t) override { target()->setPosition(from_ + at(t)); }
    // The way back begins at the old end, so the control points swap and are measured from there.
    // Controls (0, 10) and (20, 10) with the end (20, 0) become (0, 10) and (-20, 10) with the end
    // (-20, 0). For other courses the start isn't known here.
    Finite* reversed() override {
        if (!course_.relative) return nullptr;
        Course back = course_;
        back.end = course_.end * -1;
        back.control1 = course_.control2 - course_.end;
        back.control2 = course_.control1 - course_.end;
        return pooled<Path>(duration(), back);
    }
    Motion* copy() override { return pooled<Path>(duration(), course_); }

private:
    Vec2 at(float t) const {
        // The curve starts at (0, 0), so the Bezier formula needs no term for its first point.
        if (course_.jumps == 0) {
            const float u = 1 - t;
            return control1_ * (3 * u * u * t) + control2_ * (3 * u * t * t) + end_ * (t * t * t);
        }
        const float jumped = t * static_cast<float>(course_.jumps);
        // The part of the present jump that is over. 4 * f * (1 - f) rises from 0 to 1 and falls
        // back: with 2 jumps, t = 0.25 gives f = 0.5 and the full height.
        const float f = jumped - static_cast<float>(static_cast<int>(jumped));
        return end_ * t + Vec2{0, course_.height * 4 * f * (1 - f)};
    }

    Course course_;
    Vec2 from_, control1_, control2_, end_;
};

/** Shows the node as a camera would that circles it, without perspective. Angles in degrees: how
 *  far the camera is from the line of sight, and in which direction. */
class Orbit : public Span {
public:
    struct Value {
        float start, change;
        float at(float t) const { return start + change * t; }
    };
    struct Course {
        Value radius, tilt, side;
    };

    bool init(float seconds, Course course) {
        course_ = course;
        return Span::init(seconds);
    }
    void start(Node* target) override {
        Span::start(target);
        scale_ = {target->scaleX(), target->scaleY()};
    }
    // Squeezes the node by the cosine of the tilt, in the direction given by side. A tilt of 60
    // degrees gives 0.5: with side 0 the width halves, with side 90 the height. Directions in
    // between also need a skew, which replaces the node's own.
    void update(float t) override {
        const float radius = course_.radius.at(t);
        // A radius of 2 halves the size; 0 or less shrinks the node to nothing instead of dividing
        // by zero.
        const float zoom = radius > 0 ? 1 / radius : 0;
        const float left = std::cos(radians(course_.tilt.at(t))); // the visible part of a length
        const float x = std::cos(radians(course_.side.at(t)));
        const float y = std::sin(radians(course_.side.at(t)));
        const float across = left * x * x + y * y, up = left * y * y + x * x;
        const float lean = (left - 1) * x * y;
        target()->setScaleX(scale_.x * zoom * across);
        target()->setScaleY(scale_.y * zoom * up);
        target()->setSkew({degreesOf(lean, up), degreesOf(lean, across)});
    }
    Finite* reversed() override {
        const auto back = [](Value v) { return Value{v.start + v.change, -v.change}; };
        return pooled<Orbit>(duration(),
                             Course{back(course_.radius), back(course_.tilt), back(course_.side)});
    }
    Motion* copy() override { return pooled<Orbit>(duration(), course_); }

private:
    static float radians(float degrees) { return degrees * 3.14159265f / 180; }
    static float degreesOf(float rise, float run) {
        return run != 0 ? std::atan(rise / run) * 180 / 3.14159265f : 0;
    }

    Course course_{};
    Vec2 scale_;
};

Span* jump(float seconds, Vec2 end, float height, int jumps, bool relative) {
    // At least one jump, because 0 would select the Bezier curve in at().
    return pooled<Path>(seconds, Path::Course{{}, {}, end, height, std::max(jumps, 1), relative});
}

} // namespace

Span* jumpTo(float seconds, Vec2 destination, float height, int jumps) {
    return jump(seconds, destination, height, jumps, false);
}

Span* jumpBy(float seconds, Vec2 distance, float height, int jumps) {
    return jump(seconds, distance, height, jumps, true);
}

Span* bezierTo(float seconds, Vec2 control1, Vec2 control2, Vec2 end) {
    return pooled<Path>(seconds, Path::Course{control1, control2, end, 0, 0, false});
}

Span* bezierBy(float seconds, Vec2 control1, Vec2 control2, Vec2 end) {
    return pooled<Path>(seconds, Path::Course{control1, control2, end, 0, 0, true});
}

Span* orbitCamera(float seconds, float radius, float deltaRadius, float angleZ, float deltaAngleZ,
                  float angleX, float deltaAngleX) {
    // angleZ becomes the tilt and angleX the side.
    return pooled<Orbit>(
        seconds,
        Orbit::Course{{radius, deltaRadius}, {angleZ, deltaAngleZ}, {angleX, deltaAngleX}});
}

} // namespace pane
