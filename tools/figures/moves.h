#pragma once

#include "tools/figures/rig.h"

/** An action of a figure: the rotation of each joint over time. */
class Move {
public:
    /** The stance is the posture at the beginning and the end of an action. */
    Move(const Entry& source, const Rig& rig, const Entry* stance);

    const std::string& name() const { return title; }
    int milliseconds() const { return length; }
    bool loops() const { return again; }
    int frames() const { return pictures; }
    /** The length of a step; 0 for an action without steps. */
    double step() const { return stride; }

    std::vector<Turn> at(double time) const;
    const std::string& face(double time) const;
    /** The brightness of the traces of weapons. */
    double trail(double time) const;

private:
    struct Key {
        double time;
        Turn turn;
    };
    using Curve = std::vector<Key>;
    Turn value(const Curve& curve, double time) const;
    Turn slope(const Curve& curve, size_t key) const;

    std::string title;
    int length, pictures;
    bool again, stays;
    double stride;
    std::vector<Curve> curves;
    Curve trails;
    std::vector<std::pair<double, std::string>> faces;
};
