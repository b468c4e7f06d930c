/*
 * Turns the keys of an action into one curve of turns for each joint and reads them at a given
 * time. The constructor builds the curves in the order of the rig's joints, and at() returns the
 * turns in that order. Every query first passes its time through within(), which wraps it for
 * loops and clamps it for other actions; value() relies on this and on curves that are sorted and
 * not empty.
 */
#include "tools/figures/moves.h"

#include <algorithm>
#include <cmath>

// Numbers that the line does not give stay 0, and surplus ones are ignored.
static Turn turnOf(const Settings& line, const std::string& name) {
    Turn turn = {};
    const std::vector<double> numbers = line.numbers(name);
    std::copy_n(numbers.begin(), std::min(numbers.size(), turn.size()), turn.begin());
    return turn;
}

Move::Move(const Entry& source, const Rig& rig, const Entry* stance)
    : title(source.name), length(0), pictures(0), again(false), stays(false), stride(0) {
    const Settings line(source);
    length = static_cast<int>(line.number("time"));
    pictures = static_cast<int>(line.number("frames"));
    again = line.number("loop") != 0;
    stays = line.number("stays") != 0;
    stride = line.number("step") * rig.legs();
    // Later steps divide by the length, so zero must not pass.
    if (length <= 0 || pictures <= 0) throw SourceError(source.place, "needs time and frames");

    const auto rest = [&](const std::string& joint) {
        return stance ? turnOf(Settings(*stance), joint) : Turn{};
    };
    for (const Joint& joint : rig.joints()) {
        Curve curve;
        double shift = 0;
        std::string channel = joint.name;
        // The far limb repeats the movement of the near one half a round later.
        if (!line.text(joint.name + "_after").empty()) {
            // The keys are read from the other joint. With a length of 800, its key at 600 moves
            // to 1000 and wraps to about 200. The extra 0.001 keeps a key that lands exactly on
            // 800 at the end instead of at 0.
            channel = line.text(joint.name + "_after");
            shift = length / 2.0;
        }
        for (const Entry& key : source.parts)
            if (Settings(key).has(channel))
                curve.push_back({std::fmod(std::stod(key.kind) + shift, length + 0.001),
                                 turnOf(Settings(key), channel)});
        std::sort(curve.begin(), curve.end(),
                  [](const Key& one, const Key& other) { return one.time < other.time; });
        // A joint without keys holds its rest posture.
        if (curve.empty()) curve.push_back({0, rest(joint.name)});
        // An action that does not loop starts from rest and returns to it, unless a key lies at
        // that end. With "stays" it holds its last key.
        if (!again) {
            if (curve.front().time > 0) curve.insert(curve.begin(), {0, rest(joint.name)});
            if (!stays && curve.back().time < length)
                curve.push_back({static_cast<double>(length), rest(joint.name)});
        }
        curves.push_back(std::move(curve));
    }
    // The zero key keeps the curve from being empty and the trail invisible at the start. These
    // keys are not sorted, so those with "trail" must stand in order of time.
    trails.push_back({0, {}});
    for (const Entry& key : source.parts) {
        const Settings settings(key);
        const double time = std::stod(key.kind);
        if (settings.has("face")) faces.emplace_back(time, settings.text("face"));
        if (settings.has("trail")) trails.push_back({time, turnOf(settings, "trail")});
    }
}

/** The slope of a curve at a key. It is 0 at turning points, so that the curve stays between its
 *  keys. */
Turn Move::slope(const Curve& curve, size_t key) const {
    const size_t count = curve.size();
    if (!again && (key == 0 || key + 1 == count)) return {};
    const Key &before = curve[(key + count - 1) % count], &here = curve[key],
              &after = curve[(key + 1) % count];
    // Across the seam of a loop the length is added: with keys at 100 and 900 in 1000 ms, the gap
    // before the first is 200.
    const double back = here.time - before.time + (key == 0 ? length : 0),
                 on = after.time - here.time + (key + 1 == count ? length : 0);
    Turn slope = {};
    for (size_t part = 0; part < slope.size(); ++part) {
        const double rose = (here.turn[part] - before.turn[part]) / std::max(back, 1.0),
                     rises = (after.turn[part] - here.turn[part]) / std::max(on, 1.0);
        // The harmonic mean leans towards the flatter side: slopes 1 and 3 give 1.5. Opposite
        // signs or a flat side leave 0.
        if (rose * rises > 0) slope[part] = 2 * rose * rises / (rose + rises);
    }
    return slope;
}

Turn Move::value(const Curve& curve, double time) const {
    if (curve.size() == 1) return curve[0].turn;
    const auto next = std::upper_bound(curve.begin(), curve.end(), time,
                                       [](double now, const Key& key) { return now < key.time; });
    const size_t after = static_cast<size_t>(next - curve.begin()) % curve.size(),
                 before =
                     (static_cast<size_t>(next - curve.begin()) + curve.size() - 1) % curve.size();
    if (!again && next == curve.end()) return curve.back().turn;
    if (!again && next == curve.begin()) return curve.front().turn;
    // In a loop of 1000 ms with keys at 100 and 900, time 950 gives a span of 200 and 50 passed,
    // so a share of 0.25.
    double span = curve[after].time - curve[before].time, passed = time - curve[before].time;
    if (span <= 0) span += length;
    if (passed < 0) passed += length;
    const double share = passed / span, square = share * share, cube = square * share;
    const Turn leaves = slope(curve, before), arrives = slope(curve, after);
    // A cubic Hermite curve: share 0 gives the earlier key and 1 the later. Slopes are per
    // millisecond, hence the factor span.
    Turn turn;
    for (size_t part = 0; part < turn.size(); ++part)
        turn[part] =
            curve[before].turn[part] * (2 * cube - 3 * square + 1) +
            curve[after].turn[part] * (3 * square - 2 * cube) +
            span * (leaves[part] * (cube - 2 * square + share) + arrives[part] * (cube - square));
    return turn;
}

static double within(double time, double length, bool again) {
    if (!again) return std::clamp(time, 0.0, length);
    // The remainder keeps the sign of the time, and the Actor starts below 0: -300 in a loop of
    // 1000 becomes 700.
    const double rest = std::fmod(time, length);
    return rest < 0 ? rest + length : rest;
}

std::vector<Turn> Move::at(double time) const {
    std::vector<Turn> turns;
    for (const Curve& curve : curves) turns.push_back(value(curve, within(time, length, again)));
    return turns;
}

const std::string& Move::face(double time) const {
    static const std::string calm = "calm";
    const std::string* face = &calm;
    // The last entry in file order that has begun wins. Before the first one the face is "calm",
    // also at the start of each new round.
    for (const auto& [since, name] : faces)
        if (since <= within(time, length, again)) face = &name;
    return *face;
}

double Move::trail(double time) const {
    return value(trails, within(time, length, again))[0];
}
