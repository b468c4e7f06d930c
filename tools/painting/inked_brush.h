#pragma once

#include "tools/painting/canvas.h"

/** Paints things like the figures of the game: flat colours with darker sides, and a line of ink
 *  around each part. Shapes are texts as for outline(); their unit and origin are set at the
 *  start. */
class InkedBrush {
public:
    static constexpr Colour kInk = 0x1a1420;

    /** The line is as wide as `ink`, in units. */
    InkedBrush(Canvas& canvas, double x, double y, double unit, double ink)
        : canvas_(canvas), x_(x), y_(y), unit_(unit), ink_(ink) {}

    /** The same brush with its origin moved by these units. */
    InkedBrush at(double x, double y) const {
        return {canvas_, x_ + x * unit_, y_ + y * unit_, unit_, ink_};
    }

    /** A part with its line. */
    void part(const char* shape, const Colour& colour);
    void roundPart(double x, double y, double wide, double high, const Colour& colour);
    /** A stick or an arm with its line. */
    void rod(const char* way, double width, const Colour& colour);

    /** Light, shade and patterns on a part, without a line. */
    void spot(const char* shape, const Colour& colour);
    void roundSpot(double x, double y, double wide, double high, const Colour& colour);
    void stroke(const char* way, double width, const Colour& colour);

private:
    Path placed(const char* shape) const;
    Path placedOval(double x, double y, double wide, double high) const;
    void inked(const Path& shape, const Colour& colour);

    Canvas& canvas_;
    double x_, y_, unit_, ink_;
};
