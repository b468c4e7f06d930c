/*
 * Turns the fields of source lines into texts, numbers and points, builds a list of joints from a
 * body plan with them, and computes where those joints stand for given turns. The constructor
 * applies the figure's own values to the plan once; after that the joints stay fixed, and posture
 * can be called for one moment after another. Parents stand before their children in the list, so
 * a single pass can build each matrix on a finished one. Turns are matched to joints by position
 * alone.
 */
#include "tools/figures/rig.h"

#include <algorithm>
#include <cmath>
#include <numbers>

constexpr double degree = std::numbers::pi / 180;

double Spot::length() const {
    return std::hypot(x, y);
}

// Includes the shift of the matrix, so it suits points but not directions or distances.
Spot applied(const cairo_matrix_t& place, Spot spot) {
    cairo_matrix_transform_point(&place, &spot.x, &spot.y);
    return spot;
}

const std::string* Settings::find(std::string_view name) const {
    // The last field wins, so that a line can override the defaults of its kind.
    const auto field = std::find_if(entry->fields.rbegin(), entry->fields.rend(),
                                    [&](const auto& each) { return each.first == name; });
    return field == entry->fields.rend() ? nullptr : &field->second;
}

std::string Settings::text(std::string_view name, std::string_view other) const {
    const std::string* value = find(name);
    return value ? *value : std::string(other);
}

// The defaults only apply if the field is absent. A field that is present but holds no number
// gives an empty list, which number answers with an exception.
std::vector<double> Settings::numbers(std::string_view name, std::vector<double> other) const {
    const std::string* value = find(name);
    if (!value) return other;
    std::vector<double> all;
    for (const std::string& part : Split(*value, ',')) {
        size_t read = 0;
        try {
            all.push_back(std::stod(part, &read));
        } catch (const std::logic_error&) {
        }
        // A failed conversion leaves read at 0, so one test catches both words and trailing text:
        // "3px" reads 1 of 3 characters and is refused. An empty part has size 0 and is skipped.
        if (read != part.size())
            throw SourceError(entry->place,
                              "\"" + part + "\" in " + std::string(name) + " is not a number");
    }
    return all;
}

double Settings::number(std::string_view name, double other) const {
    return numbers(name, {other}).at(0);
}

Spot Settings::spot(std::string_view name, Spot other) const {
    const std::vector<double> pair = numbers(name, {other.x, other.y});
    // A single number counts for both directions: "2" gives {2, 2}.
    return {pair[0], pair.size() > 1 ? pair[1] : pair[0]};
}

Rig::Rig(const Entry& plan, const Settings& figure) : legSize(figure.number("legs", 1)) {
    for (const Entry& part : plan.parts) {
        const Settings line(part);
        Joint joint;
        joint.name = part.name;
        joint.kind = part.kind == "arm"   ? Joint::arm
                     : part.kind == "leg" ? Joint::leg
                                          : Joint::bone;
        // Searches only the joints added so far, so a plan must list a parent before whatever
        // hangs on it; otherwise find throws.
        if (line.has("on")) joint.parent = find(line.text("on"));
        joint.at = figure.spot(part.name + "_at", line.spot("at"));
        const Spot grown = figure.spot(part.name + "_size", {1, 1});
        joint.size = grown * line.number("size", 1);
        joint.bend = line.number("bend", 1);
        joint.foot = line.spot("foot") * legSize;
        // The size of the legs changes their bones and the rest position of their feet, but not
        // the length of arms.
        const Spot lengths = line.spot("length") * (joint.kind == Joint::leg ? legSize : 1);
        joint.upper = lengths.x;
        joint.lower = lengths.y;
        // Shorter legs lower the joints above them.
        if (joint.parent == 0) joint.at.y *= legSize;
        all.push_back(joint);
    }
}

int Rig::find(const std::string& name) const {
    for (size_t number = 0; number < all.size(); ++number)
        if (all[number].name == name) return static_cast<int>(number);
    throw std::invalid_argument("no joint \"" + name + "\" in this body plan");
}

// Needs one turn for each joint, in the order of joints(). The first joint can't be a leg, because
// feet are placed in its coordinates.
Posture Rig::posture(const std::vector<Turn>& turns) const {
    Posture posture;
    posture.limbs.resize(all.size());
    for (size_t number = 0; number < all.size(); ++number) {
        const Joint& joint = all[number];
        const Turn& turn = turns[number];
        cairo_matrix_t parent, place;
        cairo_matrix_init_identity(&parent);
        if (joint.parent >= 0) parent = posture.places[static_cast<size_t>(joint.parent)];
        place = parent;
        cairo_matrix_translate(&place, joint.at.x, joint.at.y);
        auto& [start, middle, end] = posture.limbs[number];
        start = {place.x0, place.y0};
        // A bone fills only the start of its limb, taken before its own shift; middle and end stay
        // at zero. The fourth number must stay above -1: at -0.2 the height is multiplied by 0.8
        // and the width by 1.25.
        if (joint.kind == Joint::bone) {
            cairo_matrix_translate(&place, turn[1], turn[2]);
            cairo_matrix_rotate(&place, turn[0] * degree);
            // A compressed joint becomes wider.
            cairo_matrix_scale(&place, joint.size.x / (1 + turn[3]), joint.size.y * (1 + turn[3]));
        } else if (joint.kind == Joint::arm) {
            // An arm without turns hangs along positive y. The minus makes positive angles swing
            // it towards positive x: 90 degrees put the elbow at (upper, 0) from the shoulder.
            cairo_matrix_rotate(&place, -turn[0] * degree);
            cairo_matrix_translate(&place, 0, joint.upper);
            middle = {place.x0, place.y0};
            cairo_matrix_rotate(&place, -turn[1] * degree);
            cairo_matrix_translate(&place, 0, joint.lower);
            end = {place.x0, place.y0};
            cairo_matrix_rotate(&place, turn[2] * degree);
            cairo_matrix_scale(&place, joint.size.x, joint.size.y);
        } else {
            // A leg is solved backwards, from hip and foot to knee. The goal depends on the first
            // joint and not on the hip's parent, so feet keep their ground while the body above
            // them moves.
            const cairo_matrix_t& ground = posture.places[0];
            const Spot goal = applied(ground, joint.foot + Spot{turn[0], turn[1]} * legSize);
            const Spot way = goal - start;
            const double upper = joint.upper, lower = joint.lower;
            // Keeps the triangle of hip, knee and foot solvable, so a goal out of reach leaves the
            // foot short of it. Both bones must be longer than 0.055, or the bounds of the clamp
            // would cross.
            const double reach =
                std::clamp(way.length(), std::abs(upper - lower) + 0.1, upper + lower - 0.01);
            const Spot along = way * (1 / std::max(way.length(), 0.01));
            end = start + along * reach;
            // The law of cosines gives how far along the way the knee lies, and out how far beside
            // it. With bones of 5 and 5 and a foot 8 straight below, near is 4 and out is 3, so a
            // bend of 1 puts the knee at (3, 4) from the hip.
            const double near = (upper * upper - lower * lower + reach * reach) / (2 * reach);
            const double out = std::sqrt(std::max(upper * upper - near * near, 0.0)) * joint.bend;
            middle = start + along * near + Spot{along.y, -along.x} * out;
            // The foot takes its direction and scale from the first joint, not from the shin; only
            // its position comes from the solved leg.
            place = ground;
            place.x0 = end.x;
            place.y0 = end.y;
            cairo_matrix_rotate(&place, turn[2] * degree);
            cairo_matrix_scale(&place, joint.size.x, joint.size.y);
        }
        posture.places.push_back(place);
    }
    return posture;
}
