#pragma once

#include <cstdint>

namespace pane {

// Points of a 1280x720 design; the origin is at the bottom left and y grows upward.

struct Vec2 {
    float x = 0, y = 0;

    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator*(float f) const { return {x * f, y * f}; }
    bool operator==(const Vec2&) const = default;
    float length() const;
};

struct Size {
    float width = 0, height = 0;

    bool operator==(const Size&) const = default;
    Size operator*(float f) const { return {width * f, height * f}; }
};

struct Rect {
    Vec2 origin;
    Size size;

    Rect() = default;
    Rect(Vec2 o, Size s) : origin(o), size(s) {}
    Rect(float x, float y, float width, float height) : origin{x, y}, size{width, height} {}
    bool operator==(const Rect&) const = default;

    float left() const { return origin.x; }
    float bottom() const { return origin.y; }
    float right() const { return origin.x + size.width; }
    float top() const { return origin.y + size.height; }
    bool empty() const { return size.width <= 0 || size.height <= 0; }
    bool contains(Vec2 point) const {
        return point.x >= left() && point.x <= right() && point.y >= bottom() && point.y <= top();
    }
    Rect intersection(const Rect& other) const;
};

struct Rgb {
    uint8_t r = 255, g = 255, b = 255;
    bool operator==(const Rgb&) const = default;
};

struct Rgba {
    uint8_t r = 255, g = 255, b = 255, a = 255;
    bool operator==(const Rgba&) const = default;
};

/** x' = a x + c y + tx, y' = b x + d y + ty. */
struct Affine {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Vec2 apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    /** Applies `inner` first, then this transform. */
    Affine operator*(const Affine& inner) const;
    /** All zero if there is no inverse, as for a node of scale 0; all points then map to (0, 0). */
    Affine inverse() const;
    /** The axis-aligned bounding box of the transformed rectangle. */
    Rect apply(const Rect& rect) const;
};

} // namespace pane
