/*
 * Reads a score and plays it as a loop. A Reader takes the lines in order: it stores phrases by
 * name and turns each line of an instrument into a Part, with the notes of the phrases copied to
 * their places in time. Notes are measured in beats and octaves until perform converts them to
 * seconds and hertz, calls the instruments and mixes their tones.
 */
#include "tools/sounds/score.h"

#include "tools/sounds/room.h"

#include <cmath>
#include <fstream>
#include <map>
#include <sstream>
#include <stdexcept>

namespace {

constexpr int kBarBeats = 4;
constexpr int kPhraseBeats = 4 * kBarBeats;
constexpr double kAccent = 1.5;

using Phrase = std::vector<Note>;

/** Reads a beat, whose signs have equal durations. */
void readBeat(const std::string& text, double start, Phrase& phrase) {
    constexpr int halftones[]{0, 2, 4, 5, 7, 9, 11};
    size_t signs = 0;
    for (const char letter : text) signs += isdigit(letter) || letter == '-';
    if (signs == 0) throw std::runtime_error("no tone in " + text);
    const double beats = 1.0 / double(signs);
    // A "-" at the start of a beat prolongs the note of the previous beat, if that lasts until
    // here. The tolerance is for sums of fractions such as thirds.
    bool sounds = !phrase.empty() && phrase.back().start + phrase.back().beats > start - 1e-6;
    for (const char letter : text) {
        if (letter == '-' || letter == '0') {
            // After a rest, "-" continues the rest.
            sounds = sounds && letter == '-';
            if (sounds) phrase.back().beats += beats;
            start += beats;
        } else if (letter >= '1' && letter <= '7') {
            phrase.push_back({start, beats, halftones[letter - '1'] / 12.0, 1, false});
            sounds = true;
            start += beats;
        } else if (!sounds) {
            throw std::runtime_error("a mark without a tone in " + text);
        } else if (letter == '\'') {
            phrase.back().octaves += 1;
        } else if (letter == ',') {
            phrase.back().octaves -= 1;
        } else if (letter == '!') {
            phrase.back().strength = kAccent;
        } else if (letter == '~') {
            phrase.back().slides = true;
        } else {
            throw std::runtime_error("unknown sign in " + text);
        }
    }
}

/** Reads a phrase of one, two or four bars, and repeats it until it has four. */
Phrase readPhrase(std::istream& text) {
    Phrase phrase;
    int beats = 0;
    for (std::string word; text >> word;) {
        if (word == "|") {
            if (beats % kBarBeats != 0) throw std::runtime_error("a bar without four beats");
        } else {
            readBeat(word, beats++, phrase);
        }
    }
    // Three bars are refused, because 16 is not a multiple of 12 beats.
    if (beats == 0 || kPhraseBeats % beats != 0)
        throw std::runtime_error("a phrase has one, two or four bars");
    // The phrase grows in the loop, so its first length must be kept: only the written notes are
    // copied.
    const size_t written = phrase.size();
    for (int start = beats; start < kPhraseBeats; start += beats)
        for (size_t i = 0; i < written; ++i) {
            phrase.push_back(phrase[i]);
            phrase.back().start += start;
        }
    return phrase;
}

// Gets each word of a part that is neither "." nor a known phrase, which is why the error speaks
// of phrases.
double strengthOf(const std::string& sign) {
    static const std::map<std::string, double> signs{{"pp", 0.2}, {"p", 0.32}, {"mp", 0.45},
                                                     {"mf", 0.6}, {"f", 0.8},  {"ff", 1}};
    const auto found = signs.find(sign);
    if (found == signs.end()) throw std::runtime_error("no phrase is called " + sign);
    return found->second;
}

class Reader {
public:
    // The order of the tests matters: any other line with a "|" defines a phrase, even if its
    // first word is the name of an instrument. A phrase must be defined above the parts that use
    // it.
    void readLine(const std::string& line) {
        std::istringstream text(line);
        std::string word;
        if (!(text >> word) || word[0] == '#') return;
        if (word == "tempo") {
            text >> score_.beatsPerMinute;
        } else if (word == "tone") {
            text >> score_.hertz;
        } else if (line.find('|') != std::string::npos) {
            phrases_[word] = readPhrase(text);
        } else if (const Instrument* instrument = findInstrument(word)) {
            score_.parts.push_back({instrument, readPart(text)});
        } else {
            throw std::runtime_error("no instrument is called " + word);
        }
    }
    Score score() const { return score_; }

private:
    // Each part begins at beat 0 with strength 1. A sign such as "mf" holds until the next one and
    // multiplies the strengths of the notes: an accent in mf gives 1.5 * 0.6 = 0.9. A "." is a
    // rest as long as a phrase.
    std::vector<Note> readPart(std::istream& text) {
        std::vector<Note> notes;
        double strength = 1;
        double start = 0;
        for (std::string word; text >> word;) {
            if (word == ".") {
                start += kPhraseBeats;
            } else if (const auto phrase = phrases_.find(word); phrase != phrases_.end()) {
                // Copies the note, as the stored phrase may be used again at another time and
                // strength.
                for (Note note : phrase->second) {
                    note.start += start;
                    note.strength *= strength;
                    notes.push_back(note);
                }
                start += kPhraseBeats;
            } else {
                strength = strengthOf(word);
            }
        }
        // The longest part sets the length of the loop. Shorter ones are silent until it starts
        // again.
        score_.beats = std::max(score_.beats, start);
        return notes;
    }

    Score score_;
    std::map<std::string, Phrase> phrases_;
};

/** Slides up from a whole tone below, by playing the beginning more slowly. */
Sound slideInto(const Sound& sound) {
    Sound slid;
    for (double place = 0; place + 1 < double(sound.size());) {
        const auto sample = size_t(place);
        const double part = place - double(sample);
        slid.push_back(float(sound[sample] * (1 - part) + sound[sample + 1] * part));
        const double time = double(slid.size()) / kRate;
        const double below = 1 / (1 + std::exp((time - 0.14) * 45));
        place += std::exp2(-below / 6);
    }
    return slid;
}

} // namespace

Score readScore(const std::filesystem::path& file) {
    std::ifstream text(file);
    if (!text) throw std::runtime_error("can't read " + file.string());
    Reader reader;
    int number = 0;
    for (std::string line; std::getline(text, line);) {
        ++number;
        try {
            reader.readLine(line);
        } catch (const std::exception& fault) {
            throw std::runtime_error(file.string() + ":" + std::to_string(number) + ": " +
                                     fault.what());
        }
    }
    return reader.score();
}

// The same score gives the same music, as the Noise starts anew in each call. All notes share it,
// so a note that is added or removed changes the chance values of those after it.
Sound perform(const Score& score) {
    const double beat = 60 / score.beatsPerMinute;
    Sound near = silence(score.beats * beat);
    Sound far = near;
    Noise noise;
    for (const Part& part : score.parts) {
        const Instrument& instrument = *part.instrument;
        for (const Note& note : part.notes) {
            // Notes start slightly early or late, as musicians play them.
            const double start = note.start * beat + 0.006 * noise();
            // An accent can exceed 1, but instruments expect at most 1.
            const double strength = std::min(1.0, note.strength * (1 + 0.1 * noise()));
            const double hertz = score.hertz * std::exp2(note.octaves + instrument.octave);
            Sound sound = instrument.play({hertz, note.beats * beat, strength}, noise);
            if (note.slides) sound = slideInto(sound);
            mixIntoLoop(near, sound, start, instrument.loudness * (1 - instrument.distance));
            mixIntoLoop(far, sound, start, instrument.loudness * instrument.distance);
        }
    }
    // The reverb is computed once for the sum of all notes, each of which was added to `far` by
    // its distance.
    mixIntoLoop(near, echoOfLoop(far), 0, 1);
    return near;
}
