/*
 * Computes reverb without the sound that causes it, so callers mix the two themselves. Both
 * functions send their samples through a new Room, whose delay lines hold what is still echoing.
 */
#include "tools/sounds/room.h"

#include <array>

namespace {

/** A reverb with eight delay lines. Each feeds all others, with fewer high tones and a lower
 *  volume. */
class Room {
public:
    double answer(double sample) {
        double sum = 0;
        std::array<double, kWalls.size()> returned;
        for (size_t wall = 0; wall < kWalls.size(); ++wall) {
            const double heard = paths_[wall][places_[wall]];
            dark_[wall] += kBrightness * (heard - dark_[wall]);
            returned[wall] = dark_[wall];
            sum += returned[wall];
        }
        // Needs the sum of all lines, hence the second loop. Subtracting a quarter of the sum
        // keeps the energy: a lone 1 becomes 0.75 there and -0.25 in the seven others, whose
        // squares add up to 1. Only kKept, which must stay below 1, lets the echoes die.
        for (size_t wall = 0; wall < kWalls.size(); ++wall) {
            const double shared = returned[wall] - sum * 2 / kWalls.size();
            paths_[wall][places_[wall]] = float(sample + kKept * shared);
            if (++places_[wall] == kWalls[wall]) places_[wall] = 0;
        }
        return (returned[0] - returned[1] + returned[2] - returned[3] + returned[4] - returned[5] +
                returned[6] - returned[7]) /
               4;
    }

private:
    // The delays in samples. They are primes, so that no two echoes coincide.
    static constexpr std::array<size_t, 8> kWalls{641, 743, 853, 953, 1091, 1217, 1361, 1511};
    static constexpr double kBrightness = 0.55;
    static constexpr double kKept = 0.87;

    // Each line has room for the longest delay in kWalls, so a longer one needs larger arrays.
    std::array<std::array<float, 1511>, kWalls.size()> paths_{};
    std::array<size_t, kWalls.size()> places_{};
    std::array<double, kWalls.size()> dark_{};
};

} // namespace

Sound echoOfLoop(const Sound& loop) {
    Room room;
    // The first round only fills the room, so that the second begins with the echoes of the end.
    for (const float sample : loop) room.answer(sample);
    Sound answer;
    for (const float sample : loop) answer.push_back(float(room.answer(sample)));
    return answer;
}

Sound echo(const Sound& sound) {
    Room room;
    Sound answer;
    for (const float sample : sound) answer.push_back(float(room.answer(sample)));
    return answer;
}
