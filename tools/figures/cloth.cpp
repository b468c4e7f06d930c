#include "tools/figures/cloth.h"

#include <cmath>
#include <numbers>

Strand::Strand(const Settings& line, int joint)
    : carrier(joint), at(line.spot("at")), angle(line.number("angle")), curl(line.number("curl")),
      stiffness(line.number("stiff", 0.02)), weight(line.number("weight", 1)) {
    const double links = line.number("links", 6);
    part = line.number("length", 20) / links;
    now.resize(static_cast<size_t>(links) + 1);
}

/** The next spot as it would be if nothing moved; an angle of 0 hangs down, 90 points forward. */
Spot Strand::wish(const Posture& posture, size_t link) const {
    const double turned = (angle + curl * static_cast<double>(link - 1)) * std::numbers::pi / 180;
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
    constexpr double gravity = 900, drag = 5;
    const std::vector<Spot> last = now;
    now[0] = applied(posture.places[static_cast<size_t>(carrier)], at);
    for (size_t link = 1; link < now.size(); ++link) {
        Spot speed = (last[link] - before[link]) * (1 / beat);
        speed = speed + (Spot{wind, 0} - speed) * (drag * beat);
        speed.y += gravity * weight * beat;
        const Spot wanted = wish(posture, link);
        Spot free = last[link] + speed * beat;
        free = free + (wanted - free) * stiffness;
        const Spot way = free - now[link - 1];
        const double length = (wanted - now[link - 1]).length();
        now[link] = now[link - 1] + way * (length / std::max(way.length(), 0.001));
    }
    before = last;
}
