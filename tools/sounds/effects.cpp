/*
 * Synthesizes the short sounds of the game from a table of recipes. Each effect is a list of
 * layers, and a layer names the function that generates it: filtered noise, a gliding tone, a bell
 * or a zither. make runs these functions, scatters copies of a layer where the recipe asks for
 * grains, and mixes everything into one buffer. It then blends in an echo according to the
 * distance and sets the final level, so the strengths of layers matter only relative to each
 * other.
 */
#include "tools/sounds/effects.h"

#include "tools/sounds/instruments.h"
#include "tools/sounds/room.h"

#include <algorithm>
#include <cmath>

namespace {

/** The frequency of a layer after a fraction of its time. */
double heightAt(const Layer& layer, double part) {
    // Glides by equal ratios, which the ear hears as an even slide: halfway from 700 to 2600 is
    // about 1349, not 1650. Both ends must be above zero. The 0 as second frequency in metal and
    // string layers is fine because those never come here.
    return layer.from * std::pow(layer.to / layer.from, part);
}

double struck(double part) {
    // Starts at full strength and drops to about 0.015 by the middle. The exponential alone would
    // end at 0.0009; the second factor brings it to zero, so the end doesn't click.
    return std::exp(-7 * part) * (1 - part);
}

double swelling(double part) {
    // Zero at both ends. The exponent moves the peak forward: part^0.7 is 0.5 at a part of about
    // 0.37, so the sound rises faster than it dies away.
    return std::pow(std::sin(kPi * std::pow(part, 0.7)), 2);
}

// The envelope is a template argument so that each variant is a plain function, which a layer can
// hold as its source. The centre of the band follows the glide while the noise runs through it.
template <double (*Envelope)(double)>
Sound air(const Layer& layer, Noise& noise) {
    Sound sound = silence(layer.seconds);
    Band band(0.5);
    for (size_t i = 0; i < sound.size(); ++i) {
        const double part = double(i) / double(sound.size());
        sound[i] = float(2 * band.pass(noise(), heightAt(layer, part)) * Envelope(part));
    }
    return sound;
}

// Takes a noise that it doesn't use, to have the same signature as the other sources.
template <double (*Envelope)(double)>
Sound hum(const Layer& layer, Noise&) {
    Sound sound = silence(layer.seconds);
    double phase = 0;
    for (size_t i = 0; i < sound.size(); ++i) {
        const double part = double(i) / double(sound.size());
        // The phase adds up sample by sample because the frequency changes. The sine of frequency
        // times time would glide wrongly, as each change would also apply to the time already
        // past.
        phase += 2 * kPi * heightAt(layer, part) / kRate;
        sound[i] = float((std::sin(phase) + 0.2 * std::sin(2 * phase)) * Envelope(part));
    }
    return sound;
}

constexpr auto gust = air<swelling>; // wind, cloth, fire
constexpr auto hiss = air<struck>;   // a blow, a spark
constexpr auto moan = hum<swelling>;
constexpr auto thud = hum<struck>; // wood or skin; with a rising frequency, a drop of water

Sound metal(const Layer& layer, Noise& noise) {
    // Uses only the first frequency and the length. The strength of the layer is left to make,
    // which applies it when mixing.
    return playBell({layer.from, layer.seconds, 1}, noise);
}

Sound string(const Layer& layer, Noise& noise) {
    return playZither({layer.from, layer.seconds, 0.8}, noise);
}

/** One blow on the anvil, which rings with this frequency. */
std::vector<Layer> blow(double tone) {
    // The hiss and the thud are those of "forge"; only the ring follows the tone, so the anvils
    // differ in pitch alone.
    return {{metal, 0, 0.7, tone, 0}, {hiss, 0, 0.06, 3000, 1500}, {thud, 0, 0.12, 240, 130}};
}

} // namespace

// An effect lists its name, loudness, distance and layers. A layer lists its source, start,
// seconds, first and last frequency, then optionally strength, grains and spread: the hiss of
// "sizzle" is 40 sparks of 0.02 seconds, scattered over 0.9. The table is built on the first call
// and lives until the program ends, so references to it stay valid.
const std::vector<Effect>& effects() {
    // clang-format off
    static const std::vector<Effect> all{
        // Buttons and lists
        {"click", 0.35, 0.05, {{thud, 0, 0.07, 1150, 820}, {hiss, 0, 0.02, 3200, 2400, 0.5}}},
        {"slide", 0.35, 0.1, {{gust, 0, 0.28, 700, 2600}, {thud, 0.22, 0.06, 900, 900, 0.3}}},
        {"slide_back", 0.3, 0.1, {{gust, 0, 0.28, 2400, 600}, {thud, 0.22, 0.06, 600, 600, 0.3}}},

        // Good news: the first tones of the valley's theme
        {"chime", 0.6, 0.35, {{metal, 0, 0.8, 587.3, 0, 0.8}, {metal, 0.11, 0.8, 698.5, 0, 0.8}, {metal, 0.22, 1.4, 880, 0}}},
        {"level", 0.8, 0.35, {
            {string, 0, 0.5, 293.7, 0}, {string, 0.09, 0.5, 349.2, 0}, {string, 0.18, 0.5, 392, 0}, {string, 0.27, 0.5, 440, 0},
            {string, 0.36, 0.8, 587.3, 0}, {metal, 0.45, 1.8, 587.3, 0, 0.7}, {metal, 0.45, 1.8, 880, 0, 0.6},
            {thud, 0.45, 0.6, 150, 70, 0.9}, {gust, 0, 0.6, 900, 5000, 0.4}}},
        {"victory", 0.85, 0.35, {
            {thud, 0, 0.3, 120, 60}, {thud, 0.18, 0.3, 120, 60}, {thud, 0.36, 0.7, 105, 45, 1.2}, {hiss, 0.36, 0.9, 5200, 3000, 0.5},
            {string, 0, 0.4, 440, 0}, {string, 0.18, 0.4, 440, 0}, {string, 0.36, 0.6, 587.3, 0}, {string, 0.36, 0.6, 880, 0, 0.7},
            {string, 0.62, 0.5, 698.5, 0}, {string, 0.8, 0.5, 784, 0}, {string, 0.98, 1.4, 880, 0}, {string, 0.98, 1.4, 587.3, 0, 0.8},
            {metal, 0.98, 2.2, 1174.7, 0, 0.6}, {thud, 0.98, 0.8, 100, 42, 1.1}}},
        {"star", 0.6, 0.35, {{thud, 0, 0.12, 260, 120, 0.8}, {metal, 0.01, 0.9, 1174.7, 0, 0.8}, {metal, 0.05, 1.3, 1760, 0, 0.6}}},
        {"bell", 0.7, 0.45, {{metal, 0, 2.6, 293.7, 0}, {thud, 0, 0.08, 700, 500, 0.3}}},

        // Things
        {"coins", 0.55, 0.15, {{metal, 0, 0.3, 2350, 0, 0.8}, {metal, 0.06, 0.3, 2960, 0, 0.5, 6, 0.3}, {hiss, 0, 0.03, 5000, 5000, 0.3, 5, 0.3}}},
        {"paper", 0.45, 0.08, {{gust, 0, 0.3, 2200, 4800}, {hiss, 0.02, 0.03, 4200, 3000, 0.8, 14, 0.25}}},
        {"forge", 0.75, 0.3, {
            {metal, 0, 0.7, 1180, 0}, {hiss, 0, 0.06, 3000, 1500}, {thud, 0, 0.12, 240, 130},
            {metal, 0.34, 0.9, 1320, 0}, {hiss, 0.34, 0.06, 3000, 1500}, {thud, 0.34, 0.12, 240, 130}}},
        // The tones of the valley's theme
        {"anvil6", 0.75, 0.2, blow(1174.7)}, {"anvil1", 0.75, 0.2, blow(1396.9)}, {"anvil2", 0.75, 0.2, blow(1568)},
        {"anvil3", 0.75, 0.2, blow(1760)}, {"anvil5", 0.75, 0.2, blow(2093)},
        {"gem", 0.5, 0.35, {{thud, 0, 0.04, 1500, 1300}, {metal, 0.04, 0.6, 1760, 0, 0.7}, {metal, 0.1, 0.9, 2637, 0, 0.5}}},
        {"splash", 0.6, 0.2, {{hiss, 0, 0.5, 1800, 700}, {gust, 0.03, 0.45, 2800, 1100, 0.5}, {thud, 0.12, 0.09, 420, 1100, 0.5, 9, 0.5}}},
        {"grain", 0.4, 0.08, {{hiss, 0, 0.025, 3600, 2600, 1, 26, 0.45}, {gust, 0, 0.25, 1500, 3000, 0.25}}},
        {"sizzle", 0.5, 0.1, {{gust, 0, 1.1, 5200, 3800, 0.7}, {hiss, 0, 0.02, 4500, 3000, 1, 40, 0.9}, {thud, 0, 0.1, 500, 380, 0.6}}},
        {"blast", 0.95, 0.3, {{thud, 0, 0.9, 130, 38}, {hiss, 0, 0.8, 2200, 180, 1.6}, {hiss, 0.1, 0.06, 1500, 800, 0.5, 10, 0.6}}},
        // Played in a loop, with three evenly spaced knocks.
        {"reel", 0.35, 0, {{thud, 0, 0.07, 760, 700}, {thud, 0.08, 0.07, 690, 640}, {thud, 0.16, 0.08, 720, 660}}},

        // Skills
        {"hit", 0.7, 0.1, {{thud, 0, 0.18, 260, 90}, {hiss, 0, 0.12, 2600, 700, 1.2}}},
        {"cut", 0.75, 0.12, {{gust, 0, 0.1, 1800, 5600, 0.8}, {metal, 0.03, 0.3, 2600, 0, 0.2}, {thud, 0.03, 0.18, 250, 80}}},
        {"stab", 0.7, 0.1, {{gust, 0, 0.06, 3000, 7000, 0.7}, {metal, 0.02, 0.2, 3600, 0, 0.16}, {gust, 0.09, 0.06, 3200, 7400, 0.7}, {thud, 0.1, 0.13, 330, 110}}},
        {"burn", 0.7, 0.15, {{hiss, 0, 0.32, 3200, 800, 1.1}, {thud, 0, 0.18, 210, 70}, {hiss, 0.06, 0.03, 2800, 1600, 0.6, 8, 0.3}}},
        {"fall", 0.75, 0.2, {{thud, 0, 0.32, 120, 44, 1.2}, {hiss, 0.02, 0.22, 900, 240, 0.7}}},
        {"smash", 0.9, 0.15, {{thud, 0, 0.4, 190, 48, 1.3}, {hiss, 0, 0.2, 3400, 500, 1.5}, {metal, 0, 0.4, 820, 0, 0.25}}},
        {"slash", 0.7, 0.15, {{gust, 0, 0.24, 1200, 5200}, {metal, 0.12, 0.5, 2100, 0, 0.2}}},
        {"shot", 0.9, 0.3, {{hiss, 0, 0.35, 4200, 350, 1.8}, {thud, 0, 0.3, 210, 60}}},
        {"flame", 0.75, 0.2, {{gust, 0, 1, 350, 1500, 1.2}, {hiss, 0.1, 0.04, 2600, 1600, 0.6, 24, 0.7}}},
        {"frost", 0.65, 0.4, {{gust, 0, 0.5, 6500, 3500, 0.4}, {metal, 0.08, 0.5, 2300, 0, 0.5, 9, 0.45}}},
        {"thunder", 0.95, 0.4, {{hiss, 0, 0.2, 6000, 1200, 1.5}, {hiss, 0.05, 1.5, 500, 90, 2}, {thud, 0.05, 1.2, 95, 36}}},
        {"quake", 0.9, 0.25, {{thud, 0, 1.1, 90, 34}, {hiss, 0, 0.3, 420, 180, 1.3, 9, 0.7}}},
        {"gale", 0.7, 0.3, {{gust, 0, 1.1, 450, 1900, 1.2}, {gust, 0.25, 0.8, 2400, 800, 0.6}}},
        {"venom", 0.6, 0.2, {{thud, 0, 0.11, 190, 520, 1, 9, 0.6}, {gust, 0, 0.7, 3600, 1800, 0.5}}},
        {"shadow", 0.65, 0.45, {{gust, 0, 0.45, 2600, 280}, {moan, 0.05, 0.7, 196, 98, 0.5}, {gust, 0.3, 0.2, 1500, 4800, 0.9}}},
        {"curse", 0.65, 0.45, {{moan, 0, 1.1, 233, 207, 0.7}, {moan, 0.05, 1.1, 247, 196, 0.6}, {gust, 0, 1, 600, 900, 0.5}}},
        {"ward", 0.65, 0.45, {{metal, 0, 1.4, 440, 0}, {metal, 0.03, 1.4, 659.3, 0, 0.6}, {gust, 0, 0.5, 800, 3000, 0.4}}},
        {"mend", 0.6, 0.45, {{string, 0, 0.5, 440, 0}, {string, 0.1, 0.5, 523.3, 0}, {string, 0.2, 0.5, 587.3, 0}, {metal, 0.3, 1.2, 880, 0, 0.4}}},
    };
    // clang-format on
    return all;
}

Sound make(const Effect& effect) {
    // One generator serves the whole effect, so the grains of a layer draw different numbers from
    // it.
    Noise noise;
    struct Placed {
        Sound sound;
        double start;
        double strength;
    };
    // Sounds are kept until all are made, because the random delays of grains decide how long the
    // buffer must be.
    std::vector<Placed> sounds;
    double seconds = 0;
    for (const Layer& layer : effect.layers)
        for (int grain = 0; grain < layer.grains; ++grain) {
            Layer one = layer;
            // A single grain stays exactly as written, which keeps the melodies in tune.
            if (layer.grains > 1) {
                // For noise between -1 and 1 this is a factor from 0.78 to 1.27, about four
                // semitones either way. Both frequencies take the same factor, so the glide keeps
                // its interval. The delay is then 0 to spread, and the strength 0.2 to 1 of the
                // original.
                const double height = std::exp2(0.35 * noise());
                one.from *= height;
                one.to *= height;
                one.start += layer.spread * (0.5 + 0.5 * noise());
                one.strength *= 0.6 + 0.4 * noise();
            }
            sounds.push_back({one.source(one, noise), one.start, one.strength});
            // The extra sample leaves room for rounding the start to a whole sample.
            seconds = std::max(seconds, one.start + double(sounds.back().sound.size() + 1) / kRate);
        }
    // Leaves room for the echo to die away: a distance of 0.35 adds 0.7 seconds. "reel" has
    // distance 0 and gets no tail, so its knocks at 0, 0.08 and 0.16 repeat evenly in a loop of
    // about 0.24.
    Sound near = silence(seconds + effect.distance * 2);
    for (const Placed& placed : sounds)
        mixIntoLoop(near, placed.sound, placed.start, placed.strength);
    // Must come before the scaling below, so that the echo is made from the full sound. "bell"
    // then has 55% of the direct sound and 45% of the echo.
    Sound far = echo(near);
    scale(near, 1 - effect.distance);
    mixIntoLoop(near, far, 0, effect.distance);
    // Comes before the levels are measured, since fading changes them. The last argument is a
    // quarter of the whole length, in seconds.
    fade(near, 0.0005, 0.25 * double(near.size()) / kRate);

    constexpr double highestPeak = 0.85;
    constexpr double loudest = 0.25;
    // The smaller factor wins, so a sound with sharp peaks stays quieter than asked. A loudness of
    // 0.6 aims at 0.15; if 0.05 is measured, that asks for 3, but a peak of 0.4 allows only 2.125.
    scale(near, std::min(loudest * effect.loudness / loudness(near), highestPeak / peak(near)));
    return near;
}
