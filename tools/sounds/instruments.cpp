/*
 * Computes the tones of the music sample by sample, without any recordings. The name of an
 * instrument leads through findInstrument to an entry whose function turns a Tone into a finished
 * Sound. Such a function takes silence of a suitable length, fills it with oscillations or
 * filtered noise, and fades both ends so that the tone doesn't click. Nothing is kept between
 * calls except in the Noise that the caller passes, so the order of the calls affects the result.
 */
#include "tools/sounds/instruments.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

namespace {

/** A plucked string: a loop with the samples of one oscillation, which is damped in each round. */
Sound pluck(const Tone& tone, double ring, double softness, Noise& noise) {
    // The samples in one oscillation, rarely a whole number: at 440 Hz there are 50.11.
    const double swing = kRate / tone.hertz;
    // At 440 Hz and a ring of 6 seconds there are 2640 rounds, and each keeps about 0.9974 of the
    // volume.
    const double decay = std::pow(0.001, 1 / (tone.hertz * ring)); // to 1/1000 in `ring` seconds
    // The delay line has a whole number of samples. An all-pass filter adds the fraction, which
    // must not be near 0.
    const double delay = swing - softness;
    // Taking off 0.1 before rounding down keeps rest between 0.1 and 1.1. For 440 Hz and a
    // softness of 0.2, delay is 49.91, whole 49, rest 0.91 and tuning about 0.045. The softening
    // filter in the loop delays by another 0.2 samples, which completes the 50.11.
    const auto whole = size_t(delay - 0.1);
    const double rest = delay - double(whole);
    const double tuning = (1 - rest) / (1 + rest);

    std::vector<double> string(whole);
    // Two low-pass steps in a row dull the noise. A strong tone has a greater hardness, up to
    // 0.52, so it follows the noise more closely and is brighter.
    const double hardness = 0.12 + 0.4 * tone.strength;
    double finger = 0;
    double flesh = 0;
    double sum = 0;
    for (double& sample : string) {
        finger += hardness * (noise() - finger);
        flesh += hardness * (finger - flesh);
        sum += sample = flesh;
    }
    // The softening filter lets a constant offset pass, so without this the offset would last as
    // long as the tone.
    for (double& sample : string) sample -= sum / double(whole);
    // Plucked at a fifth of its length, so every fifth overtone is missing.
    const std::vector<double> still = string;
    for (size_t i = 0; i < whole; ++i) string[i] -= 0.9 * still[(i + whole / 5) % whole];

    // The string rings on after its release: the fade of 1.2 seconds begins 0.3 seconds later.
    Sound sound = silence(tone.seconds + 1.5);
    double before = 0;
    double tuned = 0;
    double softBefore = 0;
    for (size_t i = 0, place = 0; i < sound.size(); ++i) {
        const double now = string[place];
        const double soft = decay * ((1 - softness) * now + softness * before);
        before = now;
        tuned = tuning * (soft - tuned) + softBefore;
        softBefore = soft;
        // The damped and tuned sample replaces the one just read, and is read again after `whole`
        // steps.
        string[place] = tuned;
        sound[i] = float(now);
        if (++place == whole) place = 0;
    }
    fade(sound, 0.001, 1.2);
    // Scaling after the fade makes the peak equal to the strength, however loud the random start
    // was.
    scale(sound, tone.strength / peak(sound));
    return sound;
}

Sound playLute(const Tone& tone, Noise& noise) {
    return pluck({tone.hertz, std::min(tone.seconds, 0.3), tone.strength}, 1.2, 0.2, noise);
}

Sound playFlute(const Tone& tone, Noise& noise) {
    Sound sound = silence(tone.seconds + 0.2);
    Band breath(0.5);
    double phase = 0;
    for (size_t i = 0; i < sound.size(); ++i) {
        const double time = double(i) / kRate;
        // The vibrato waits for 0.35 seconds and is at its full depth a second later, so short
        // notes stay plain.
        const double trembling = std::min(1.0, std::max(0.0, time - 0.35)) * std::sin(31 * time);
        const double reached = 1 - 0.02 * std::exp(-time * 25);
        // The frequency changes with each sample, so the phase has to be summed up instead of
        // being computed from the time.
        phase += 2 * kPi * tone.hertz * reached * (1 + 0.005 * trembling) / kRate;
        const double pipe = std::sin(phase) + 0.3 * std::sin(2 * phase) +
                            0.2 * tone.strength * std::sin(3 * phase) + 0.04 * std::sin(4 * phase);
        const double air = breath.pass(noise(), tone.hertz * 2) * (0.25 + std::exp(-time * 14));
        sound[i] = float(tone.strength * (0.7 * pipe * (1 + 0.12 * trembling) + air));
    }
    fade(sound, 0.09, 0.25);
    return sound;
}

/** Three instruments that are slightly out of tune and time. */
Sound playFiddles(const Tone& tone, Noise& noise) {
    Sound sound = silence(tone.seconds + 0.12);
    for (const double tuning : {0.9965, 1.0, 1.004}) {
        // The random phase also shifts the vibrato, so the three don't swing in step.
        const double start = noise() * kPi;
        const double hertz = tone.hertz * tuning;
        // Overtones end at 5500 Hz, well below half of kRate, where they would turn into false
        // tones. At 440 Hz, 12 remain.
        const int overtones = std::min(16, int(5500 / hertz));
        double phase = start;
        for (size_t i = 0; i < sound.size(); ++i) {
            const double time = double(i) / kRate;
            const double trembling = std::sin(35 * time + start) * std::min(1.0, time * 3);
            phase += 2 * kPi * hertz * (1 + 0.004 * trembling) / kRate;
            // Computes sin(n * phase) for all n from one sine and one cosine.
            const double twice = 2 * std::cos(phase);
            double sine = std::sin(phase);
            double last = 0;
            double sum = 0;
            for (int overtone = 1; overtone <= overtones; ++overtone) {
                // Weak tones lose their high overtones: the tenth is divided by 16 at full
                // strength, but by 22 at half strength.
                sum += sine / (overtone * (1 + 0.12 * overtone * (1.5 - tone.strength)));
                // The next sine is 2 cos(phase) times this one, minus the last one. It is computed
                // before `last` is overwritten.
                last = std::exchange(sine, twice * sine - last);
            }
            sound[i] += float(tone.strength * 0.3 * sum);
        }
    }
    fade(sound, 0.05, 0.12);
    return sound;
}

Sound playDrum(const Tone& tone, Noise& noise) {
    Sound sound = silence(0.9);
    Band skin(1.2);
    double phase = 0;
    for (size_t i = 0; i < sound.size(); ++i) {
        const double time = double(i) / kRate;
        phase += 2 * kPi * tone.hertz * (1 + 0.7 * std::exp(-time * 28)) / kRate;
        const double body = std::sin(phase) * std::exp(-time * 6);
        const double ring = std::sin(phase * 1.59) * std::exp(-time * 13) * 0.4;
        const double beat = skin.pass(noise(), 900 + 1400 * tone.strength) * std::exp(-time * 45);
        // The noise is multiplied by the strength twice, so at half strength it has a quarter of
        // its volume, while body and ring have half.
        sound[i] = float(tone.strength * (body + ring + 1.2 * tone.strength * beat));
    }
    fade(sound, 0.002, 0.2);
    return sound;
}

Sound playClapper(const Tone& tone, Noise& noise) {
    Sound sound = silence(0.12);
    Band wood(0.15);
    for (size_t i = 0; i < sound.size(); ++i) {
        const double time = double(i) / kRate;
        const double knock = std::sin(2 * kPi * tone.hertz * time) * std::exp(-time * 70);
        sound[i] = float(tone.strength *
                         (knock + 2 * wood.pass(noise(), tone.hertz * 1.7) * std::exp(-time * 90)));
    }
    fade(sound, 0.0005, 0.03);
    return sound;
}

/** Noise of the wind. */
Sound playWind(const Tone& tone, Noise& noise) {
    // The next note can start when this one is released: the fades then overlap for 4 seconds, and
    // their factors add up to 1.
    Sound sound = silence(tone.seconds + 4);
    Band hollow(0.35);
    for (size_t i = 0; i < sound.size(); ++i) {
        const double time = double(i) / kRate;
        // Ranges from -2 to 2, which moves the frequency between 0.5 and 1.5 times that of the
        // tone, and the volume between 0.3 and 1.7.
        const double gust = std::sin(0.9 * time) + std::sin(0.53 * time + 1);
        const double air = hollow.pass(noise(), tone.hertz * (1 + 0.25 * gust));
        sound[i] = float(tone.strength * air * (1 + 0.35 * gust));
    }
    fade(sound, 4, 4);
    return sound;
}

// findInstrument returns pointers into this array and Part keeps them, so it must exist as long as
// the program runs. Entries may share a function: the bass is the zither, an octave lower.
constexpr std::array kInstruments{
    Instrument{"zither", 0, 0.55, 0.25, playZither},
    Instrument{"bass", -1, 0.6, 0.2, playZither},
    Instrument{"lute", 0, 0.5, 0.12, playLute},
    Instrument{"flute", 0, 0.22, 0.5, playFlute},
    Instrument{"fiddles", 0, 0.3, 0.3, playFiddles},
    Instrument{"cellos", -1, 0.35, 0.2, playFiddles},
    Instrument{"drum", -2, 0.5, 0.15, playDrum},
    Instrument{"far_drum", -2, 0.4, 0.7, playDrum},
    Instrument{"clapper", 1, 0.8, 0.2, playClapper},
    Instrument{"bell", 0, 0.7, 0.5, playBell},
    Instrument{"gong", -1, 1.4, 0.4, playBell},
    Instrument{"wind", 0, 0.3, 0.3, playWind},
};

} // namespace

Sound playZither(const Tone& tone, Noise& noise) {
    // Short strings oscillate faster, so they need less damping for each round.
    return pluck(tone, 6, 0.35 * std::min(1.0, std::pow(300 / tone.hertz, 1.5)), noise);
}

// Each partial falls to about 2% within its own seconds, the high ones first. The Noise is unused,
// but Instrument::play requires the parameter.
Sound playBell(const Tone& tone, Noise&) {
    struct Partial {
        double height, share, seconds;
    };
    // Two slightly different frequencies give the slow beat of a bell.
    constexpr Partial partials[]{{0.5, 0.35, 5},    {1, 0.6, 4},      {1.004, 0.4, 4},
                                 {1.19, 0.35, 2.6}, {1.5, 0.2, 2},    {2.01, 0.5, 1.8},
                                 {2.74, 0.3, 1.1},  {3.76, 0.2, 0.7}, {5.2, 0.12, 0.3}};
    Sound sound = silence(std::clamp(tone.seconds, 0.3, 6.0));
    for (const Partial& partial : partials) {
        // Partials near or above half of kRate would come back as false low tones. The limit is
        // 9261 Hz, so the highest partial is left out for tones above about 1781 Hz.
        if (partial.height * tone.hertz > kRate * 0.42) continue;
        for (size_t i = 0; i < sound.size(); ++i) {
            const double time = double(i) / kRate;
            sound[i] +=
                float(tone.strength * partial.share * 0.5 * std::exp(-4 * time / partial.seconds) *
                      std::sin(2 * kPi * partial.height * tone.hertz * time));
        }
    }
    fade(sound, 0.002, std::min(1.0, 0.5 * tone.seconds));
    return sound;
}

const Instrument* findInstrument(std::string_view name) {
    const auto* found = std::find_if(kInstruments.begin(), kInstruments.end(),
                                     [&](const Instrument& one) { return one.name == name; });
    return found == kInstruments.end() ? nullptr : found;
}
