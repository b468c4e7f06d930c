#pragma once

#include "Classes/rules/formations_rules.h"

#include <cstddef>
#include <cstdint>
#include <vector>

namespace peers {

/** Where the fighters of a battle are shown.
 *
 *  These places decide nothing: the battle is computed on a plain grid, on which all attackers run
 *  to the same point. Here the rows leave room for each figure, and every attacker has a free place
 *  beside its target. A run takes as many steps here as there. */
class FightPlaces {
public:
    /** In units of the record. */
    struct Point {
        int16_t x = 0, y = 0;
        bool operator==(const Point&) const = default;
    };

    struct Body {
        uint8_t slot;
        bool large;
    };
    /** Fighters get numbers in the order in which they enter. The first team is on the left. */
    void enter(int side, const std::vector<Body>& team);
    Point at(size_t fighter) const { return fighters_[fighter].at.rounded(); }

    // Each returns whether the fighter has moved. `steps` are those until it arrives.
    bool approach(size_t fighter, size_t target, int steps);
    bool goHome(size_t fighter, int steps);

    /** The fighter turns to its target. */
    void face(size_t fighter, size_t target);
    /** Turns a fighter who shows its back to the opponents; returns false for others. */
    bool turnBack(size_t fighter);
    /** Its place is free. */
    void fall(size_t fighter) { fighters_[fighter].stands = false; }

private:
    struct Spot { // in grid cells
        double x = 0, y = 0;
        Point rounded() const;
        /** The distance from the middle of the screen: rows in the back are narrower. */
        double across() const;
    };
    struct Fighter {
        int side;
        bool large;
        Spot home, at;
        int target = -1; // whom it attacks
        Spot beside{};   // its place, seen from the target
        bool facesLeft, stands = true;
    };

    /** What covers the ground behind it, as the viewer sees it. */
    struct Figure {
        double across, y, width;
    };

    static Spot onGround(Spot place);
    Spot goalOf(const Fighter& fighter) const;
    Spot freePlaceBeside(const Fighter& target, const Fighter& fighter) const;
    std::vector<Figure> figuresAround(const Fighter& fighter, const Fighter& target) const;
    static double coveredAt(Spot place, const std::vector<Figure>& others);
    bool reaches(const Fighter& fighter, const Fighter& target) const;
    bool step(Fighter& fighter, int steps);

    std::vector<Fighter> fighters_;
};

} // namespace peers
