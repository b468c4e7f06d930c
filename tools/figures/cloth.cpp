/*
 * Moves hanging hair and cloth as a chain of points, with speeds taken from the last two states.
 * The method start must run before the first step: it puts the chain at rest and fills the older
 * state, which is empty until then. Each step then advances the chain by one beat, from the
 * carrying joint to the loose end.
 */
#include "tools/figures/cloth.h"

#include <algorithm>
#include <cmath>
#include <numbers>

constexpr double pi = std::numbers::pi;

Strand::Strand(const Settings& line, int joint)
    : carrier(joint), at(line.spot("at")), angle(line.number("angle")), curl(line.number("curl")),
      stiffness(line.number("stiff", 0.02)), weight(line.number("weight", 1)) {
    const double links = line.number("links", 6);
    part = line.number("length", 20) / links;
    now.resize(static_cast<size_t>(links) + 1);
}

/** The rest position of the next point; angle 0 points down, 90 forward. */
Spot Strand::wish(const Posture& posture, size_t link) const {
    // The first link has the plain angle, and each later one adds the curl: angle 30 and curl 10
    // turn link 3 by 50 degrees.
    const double turned = (angle + curl * static_cast<double>(link - 1)) * pi / 180;
    Spot way = {std::sin(turned) * part, std::cos(turned) * part};
    cairo_matrix_transform_distance(&posture.places[static_cast<size_t>(carrier)], &way.x, &way.y);
    return now[link - 1] + way;
}

void Strand::start(const Posture& posture) {
    now[0] = applied(posture.places[static_cast<size_t>(carrier)], at);
    for (size_t link = 1; link < now.size(); ++link) now[link] = wish(posture, link);
    before = now;
}

void Strand::step(const Posture& posture, double wind) {
    constexpr double gravity = 900, air = 4, friction = 11, fold = 0.45;
    const std::vector<Spot> last = now;
    now[0] = applied(posture.places[static_cast<size_t>(carrier)], at);
    const Spot carried = (now[0] - last[0]) * (1 / beat);
    for (size_t link = 1; link < now.size(); ++link) {
        Spot speed = (last[link] - before[link]) * (1 / beat);
        // In one beat, air closes 4/240 of the gap to the speed of the wind, and friction 11/240
        // of the gap to the speed of the joint.
        speed =
            speed + (Spot{wind, 0} - speed) * (air * beat) + (carried - speed) * (friction * beat);
        speed.y += gravity * weight * beat;
        // The wish starts from the previous point as already moved in this step, so the links have
        // to be handled in order from the joint.
        const Spot wanted = wish(posture, link);
        Spot free = last[link] + speed * beat;
        free = free + (wanted - free) * stiffness;
        const Spot way = free - now[link - 1];
        double turned = std::atan2(way.y, way.x);
        if (link > 1) {
            // Cloth bends, but it does not fold.
            const Spot above = now[link - 1] - now[link - 2];
            // The remainder brings the difference between -pi and pi before it is limited. A bend
            // of 0.6 is turned back by 0.15, to 0.45 radians.
            const double bent = std::remainder(turned - std::atan2(above.y, above.x), 2 * pi);
            turned += std::clamp(bent, -fold, fold) - bent;
        }
        // Just the direction of the free movement is kept. The link gets its rest length, so a
        // strand can't stretch.
        const double length = (wanted - now[link - 1]).length();
        now[link] = now[link - 1] + Spot{std::cos(turned), std::sin(turned)} * length;
    }
    before = last;
}
