/*
 * Builds shapes as functions that add to the current path of a cairo pen when they are called;
 * until then nothing happens. Simple shapes are wrapped by others that join, mirror, stretch or
 * move them. Each wrapper owns the paths it was given, so shapes can be nested and used again.
 */
#include "tools/painting/paths.h"

#include <cmath>
#include <numbers>
#include <sstream>
#include <stdexcept>

constexpr double pi = std::numbers::pi;

// The text is parsed anew at each call, so a mistake in it throws when the path is used, not when
// it is made. Numbers are separated by blanks, and the letter must be repeated for each step: in
// "L1 2 3 4" the 3 would be taken for a command and throw.
Path outline(std::string commands) {
    return [commands = std::move(commands)](cairo_t* pen) {
        std::istringstream text(commands);
        double x = 0, y = 0;
        const auto point = [&] {
            if (!(text >> x >> y)) throw std::invalid_argument("broken outline: " + commands);
        };
        for (char command; text >> command;) {
            if (command == 'M') {
                point();
                cairo_move_to(pen, x, y);
            } else if (command == 'L') {
                point();
                cairo_line_to(pen, x, y);
            } else if (command == 'C') {
                double corner[4];
                // If one of these can't be read, the stream stays failed and point() throws.
                text >> corner[0] >> corner[1] >> corner[2] >> corner[3];
                point();
                cairo_curve_to(pen, corner[0], corner[1], corner[2], corner[3], x, y);
            } else if (command == 'Q') {
                double startX, startY, bendX, bendY;
                cairo_get_current_point(pen, &startX, &startY);
                text >> bendX >> bendY;
                point();
                // Cairo has only cubic curves. The two control points lie two thirds of the way
                // from each end to the bend: from 0 over 3 to 6 they are at 2 and 4.
                cairo_curve_to(pen, startX + (bendX - startX) * 2 / 3,
                               startY + (bendY - startY) * 2 / 3, x + (bendX - x) * 2 / 3,
                               y + (bendY - y) * 2 / 3, x, y);
            } else if (command == 'Z') {
                cairo_close_path(pen);
            } else {
                throw std::invalid_argument("broken outline: " + commands);
            }
        }
    };
}

Path line(double fromX, double fromY, double toX, double toY) {
    return [=](cairo_t* pen) {
        cairo_move_to(pen, fromX, fromY);
        cairo_line_to(pen, toX, toY);
    };
}

Path box(double x, double y, double width, double height, double radius) {
    return [=](cairo_t* pen) {
        // Without this, cairo would draw a line from the current point to the first arc.
        cairo_new_sub_path(pen);
        // Cairo joins the four arcs with straight lines, clockwise from the top right. With a
        // radius of 0 they shrink to the corners.
        cairo_arc(pen, x + width - radius, y + radius, radius, -pi / 2, 0);
        cairo_arc(pen, x + width - radius, y + height - radius, radius, 0, pi / 2);
        cairo_arc(pen, x + radius, y + height - radius, radius, pi / 2, pi);
        cairo_arc(pen, x + radius, y + radius, radius, pi, pi * 3 / 2);
        cairo_close_path(pen);
    };
}

Path plaque(double x, double y, double width, double height, double bite) {
    return [=](cairo_t* pen) {
        cairo_new_sub_path(pen);
        // The arcs are centred on the corners themselves and run backwards, which makes them cut
        // into the rectangle.
        cairo_arc_negative(pen, x + width, y, bite, pi, pi / 2);
        cairo_arc_negative(pen, x + width, y + height, bite, pi * 3 / 2, pi);
        cairo_arc_negative(pen, x, y + height, bite, 0, -pi / 2);
        cairo_arc_negative(pen, x, y, bite, pi / 2, 0);
        cairo_close_path(pen);
    };
}

Path disc(double x, double y, double radius) {
    return oval(x, y, radius, radius);
}

Path oval(double x, double y, double horizontal, double vertical) {
    return stretched(
        [](cairo_t* pen) {
            cairo_new_sub_path(pen);
            cairo_arc(pen, 0, 0, 1, 0, 2 * pi);
            cairo_close_path(pen);
        },
        x, y, horizontal, vertical);
}

Path star(double x, double y, double outer, double inner, int points) {
    return [=](cairo_t* pen) {
        cairo_new_sub_path(pen);
        for (int corner = 0; corner < 2 * points; ++corner) {
            // Outer and inner corners alternate, beginning with an outer one at the top. Five
            // points give ten corners, 36 degrees apart.
            const double radius = corner % 2 ? inner : outer;
            const double angle = corner * pi / points - pi / 2;
            cairo_line_to(pen, x + radius * std::cos(angle), y + radius * std::sin(angle));
        }
        cairo_close_path(pen);
    };
}

Path lettering(std::string text, double x, double y, double size, Weight weight) {
    return [=](cairo_t* pen) {
        cairo_select_font_face(pen, "LXGW WenKai", CAIRO_FONT_SLANT_NORMAL,
                               weight == Weight::bold ? CAIRO_FONT_WEIGHT_BOLD
                                                      : CAIRO_FONT_WEIGHT_NORMAL);
        cairo_set_font_size(pen, size);
        cairo_text_extents_t extents;
        cairo_text_extents(pen, text.c_str(), &extents);
        // Centres the ink, not the advance of the text. With x = 100, a bearing of 2 and a width
        // of 40 the pen starts at 78, and the ink reaches from 80 to 120.
        cairo_move_to(pen, x - extents.x_bearing - extents.width / 2,
                      y - extents.y_bearing - extents.height / 2);
        cairo_text_path(pen, text.c_str());
    };
}

Path both(Path first, Path second) {
    return [first = std::move(first), second = std::move(second)](cairo_t* pen) {
        first(pen);
        second(pen);
    };
}

Path mirrorImage(Path path, double x) {
    // A point p lands on 2 * x - p: with x = 10, 7 becomes 13.
    return stretched(std::move(path), 2 * x, 0, -1, 1);
}

Path mirrored(Path half, double x) {
    return both(half, mirrorImage(half, x));
}

Path stretched(Path path, double x, double y, double width, double height) {
    return [path = std::move(path), x, y, width, height](cairo_t* pen) {
        cairo_save(pen);
        cairo_translate(pen, x, y);
        cairo_scale(pen, width, height);
        path(pen);
        // Cairo transforms points as they are added, so the shape stays stretched, but a later
        // stroke has an even width.
        cairo_restore(pen);
    };
}

Path moved(Path path, double x, double y, double scale, double degrees) {
    return [path = std::move(path), x, y, scale, degrees](cairo_t* pen) {
        cairo_save(pen);
        // Cairo applies the last transformation first: the path is scaled, then turned around its
        // own origin, then shifted.
        cairo_translate(pen, x, y);
        cairo_rotate(pen, degrees * pi / 180);
        cairo_scale(pen, scale, scale);
        path(pen);
        cairo_restore(pen);
    };
}
