#pragma once

#include "tools/notation/source.h"

#include <array>
#include <cairo.h>
#include <map>
#include <string>
#include <vector>

struct Spot {
    double x = 0, y = 0;

    Spot operator+(Spot other) const { return {x + other.x, y + other.y}; }
    Spot operator-(Spot other) const { return {x - other.x, y - other.y}; }
    Spot operator*(double factor) const { return {x * factor, y * factor}; }
    double length() const;
};

Spot applied(const cairo_matrix_t& place, Spot spot);

/** The fields of a line in the sources, with their defaults. */
class Settings {
public:
    explicit Settings(const Entry& line) : entry(&line) {}

    const Entry& line() const { return *entry; }
    bool has(std::string_view name) const { return find(name); }
    std::string text(std::string_view name, std::string_view other = {}) const;
    double number(std::string_view name, double other = 0) const;
    /** Numbers with commas between them. */
    std::vector<double> numbers(std::string_view name, std::vector<double> other = {}) const;
    Spot spot(std::string_view name, Spot other = {}) const;

private:
    const std::string* find(std::string_view name) const;
    const Entry* entry;
};

/** The numbers that move a joint; notation.md has their meaning. */
using Turn = std::array<double, 4>;

/** A joint of a body plan: a bone that turns, or a limb with an elbow or a knee. */
struct Joint {
    enum Kind { bone, arm, leg } kind = bone;
    std::string name;
    int parent = -1;
    Spot at;            // in its parent
    Spot size = {1, 1}; // also scales everything attached to it
    double upper = 0, lower = 0;
    double bend = 1; // which way a knee goes
    Spot foot;       // rest position of a leg's foot on the ground
};

/** The positions of all joints at one moment. */
struct Posture {
    std::vector<cairo_matrix_t> places;     // of each joint; for limbs, of the hand or foot
    std::vector<std::array<Spot, 3>> limbs; // shoulder, elbow, hand
};

/** A body plan, fitted to one figure. */
class Rig {
public:
    Rig(const Entry& plan, const Settings& figure);

    int find(const std::string& joint) const;
    const std::vector<Joint>& joints() const { return all; }
    Posture posture(const std::vector<Turn>& turns) const;
    double legs() const { return legSize; }

private:
    std::vector<Joint> all;
    double legSize;
};
