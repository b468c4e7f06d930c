#pragma once

#include "tools/figures/rig.h"

/** A lock of hair, a ribbon, a tail or the edge of a skirt: it is attached to a joint and follows
 *  it with a delay. Units are those of the figure, and seconds. */
class Strand {
public:
    Strand(const Settings& line, int joint);

    /** Starts in the rest position. */
    void start(const Posture& posture);
    void step(const Posture& posture, double wind);

    int joint() const { return carrier; }
    std::vector<Spot>& spots() { return now; }
    const std::vector<Spot>& spots() const { return now; }

    static constexpr double beat = 1.0 / 240;

private:
    Spot wish(const Posture& posture, size_t link) const;

    int carrier;
    Spot at;
    double angle, curl, part, stiffness, weight;
    std::vector<Spot> now, before;
};
