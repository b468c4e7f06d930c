/*
 * Builds the ready-made actions: gradual changes of a node's properties, instant deeds, blinking
 * and frame animation. A tween gets its property as a template argument that knows how to read,
 * write, add to and undo a value, so one class serves them all. Its ends are fixed in start(), and
 * update() writes a value between them. Instant actions store a function and its arguments
 * instead. The factories at the end pick the class and fill in the values.
 */
#include "engine/motion_ready.h"

#include "engine/node.h"
#include "engine/progress.h"

#include <algorithm>
#include <optional>

namespace pane {

namespace {

// The properties that a tween can change: how each is read, written and changed "by" a value.

struct Plain { // "by" adds
    // Shared by the properties that use sums; Scale has its own versions of both functions.
    template <class Value>
    static Value moved(Value from, Value by) {
        return from + by;
    }
    template <class Value>
    static Value opposite(Value by) {
        return by * -1;
    }
};

struct Position : Plain {
    using Value = Vec2;
    static Value get(Node& node) { return node.position(); }
    static void set(Node& node, Value value) { node.setPosition(value); }
};

struct Rotation : Plain {
    using Value = float;
    static Value get(Node& node) { return node.rotation(); }
    static void set(Node& node, Value value) { node.setRotation(value); }
};

struct Skew : Plain {
    using Value = Vec2;
    static Value get(Node& node) { return node.skew(); }
    static void set(Node& node, Value value) { node.setSkew(value); }
};

struct Scale { // "by" multiplies
    using Value = Vec2;
    static Value get(Node& node) { return {node.scaleX(), node.scaleY()}; }
    static void set(Node& node, Value value) {
        node.setScaleX(value.x);
        node.setScaleY(value.y);
    }
    static Value moved(Value from, Value by) { return {from.x * by.x, from.y * by.y}; }
    // A factor pair (2, 4) is undone by (0.5, 0.25). A factor of 0 has no inverse and stays 0,
    // which avoids a division by zero.
    static Value opposite(Value by) { return {by.x ? 1 / by.x : 0, by.y ? 1 / by.y : 0}; }
};

// Easing and "by" values can leave the range of a byte, and converting such a float would be
// undefined. 260 becomes 255, and 127.9 becomes 127.
uint8_t toByte(float value) {
    return static_cast<uint8_t>(std::clamp(value, 0.f, 255.f));
}

// A node that isn't Tinted reads as 0 and ignores writes, so the tween runs its time without
// effect.
struct Opacity : Plain {
    using Value = float;
    static Value get(Node& node) {
        const auto* tinted = dynamic_cast<Tinted*>(&node);
        return tinted ? tinted->opacity() : 0;
    }
    static void set(Node& node, Value value) {
        if (auto* tinted = dynamic_cast<Tinted*>(&node)) tinted->setOpacity(toByte(value));
    }
};

// Colour channels as floats, so that a difference can be negative, such as 50 - 200, and fractions
// survive until toByte().
struct Channels {
    float r = 0, g = 0, b = 0;
    Channels operator+(Channels o) const { return {r + o.r, g + o.g, b + o.b}; }
    Channels operator-(Channels o) const { return {r - o.r, g - o.g, b - o.b}; }
    Channels operator*(float f) const { return {r * f, g * f, b * f}; }
};

struct Color : Plain {
    using Value = Channels;
    static Value get(Node& node) {
        const auto* tinted = dynamic_cast<Tinted*>(&node);
        const Rgb color = tinted ? tinted->color() : Rgb();
        return {float(color.r), float(color.g), float(color.b)};
    }
    static void set(Node& node, Value value) {
        if (auto* tinted = dynamic_cast<Tinted*>(&node))
            tinted->setColor({toByte(value.r), toByte(value.g), toByte(value.b)});
    }
};

// A node that isn't a ProgressBar reads as 0 and ignores writes. Values are passed on without a
// limit here.
struct Percentage : Plain {
    using Value = float;
    static Value get(Node& node) {
        const auto* bar = dynamic_cast<ProgressBar*>(&node);
        return bar ? bar->percentage() : 0;
    }
    static void set(Node& node, Value value) {
        if (auto* bar = dynamic_cast<ProgressBar*>(&node)) bar->setPercentage(value);
    }
};

/** Changes one property linearly, from its present or a given value, to or by another one. */
template <class Property>
class Tween : public Span {
public:
    using Value = typename Property::Value;
    // The combinations in use are a lone "to", a lone "by", and "from" with "to". One of "to" and
    // "by" must be set, because start() reads "by" whenever "to" is missing.
    struct Way {
        std::optional<Value> from, to, by;
    };

    bool init(float seconds, Way way) {
        way_ = way;
        return Span::init(seconds);
    }
    // Fixes both ends at the start and not at the creation, so the tween begins wherever the node
    // is by then. A rotation by 20 from 10 gets to_ = 30 and stands at 15 when the progress is
    // 0.25. Two tweens of the same property that run at once overwrite each other's values.
    void start(Node* target) override {
        Span::start(target);
        from_ = way_.from ? *way_.from : Property::get(*target);
        to_ = way_.to ? *way_.to : Property::moved(from_, *way_.by);
    }
    void update(float progress) override {
        // At exactly 1 the goal itself is written, because the sum can miss it by a rounding
        // error. Progress below 0 or above 1 continues the same line beyond the ends.
        Property::set(*target(), progress == 1 ? to_ : from_ + (to_ - from_) * progress);
    }
    // A "by" value is undone by its opposite, and two given ends are swapped. A lone "to" has no
    // reverse, because its starting value is known only once it runs.
    Finite* reversed() override {
        if (way_.by) return pooled<Tween>(duration(), Way{{}, {}, Property::opposite(*way_.by)});
        if (way_.from) return pooled<Tween>(duration(), Way{way_.to, way_.from, {}});
        return nullptr;
    }
    // Passes on the way as given and not from_ and to_, so the copy reads its own starting value.
    Motion* copy() override { return pooled<Tween>(duration(), way_); }

private:
    Way way_;
    Value from_, to_;
};

template <class Property>
Span* to(float seconds, typename Property::Value value) {
    return pooled<Tween<Property>>(seconds, typename Tween<Property>::Way{{}, value, {}});
}

template <class Property>
Span* by(float seconds, typename Property::Value value) {
    return pooled<Tween<Property>>(seconds, typename Tween<Property>::Way{{}, {}, value});
}

template <class Property>
Span* between(float seconds, typename Property::Value from, typename Property::Value to) {
    return pooled<Tween<Property>>(seconds, typename Tween<Property>::Way{from, to, {}});
}

// Hides and shows a node in turn and leaves it as visible as it was at the start.
class Blink : public Span {
public:
    bool init(float seconds, int times) {
        times_ = times;
        return Span::init(seconds);
    }
    void start(Node* target) override {
        Span::start(target);
        visibleBefore_ = target->visible();
    }
    // Each blink is hidden in its first half and visible in its second. With 2 blinks, t = 0.125
    // gives 0.25, hidden, and t = 0.375 gives 0.75, visible. From t = 1 on the old state returns.
    void update(float t) override {
        const float blinks = t * static_cast<float>(times_);
        target()->setVisible(t < 1 ? blinks - static_cast<float>(static_cast<int>(blinks)) > 0.5f
                                   : visibleBefore_);
    }
    void stop() override {
        // Taken before Span::stop(), because the node is still needed afterwards. A stop in the
        // middle of a blink would otherwise leave it hidden.
        const Own<Node> node = target();
        Span::stop();
        if (node && node->visible() != visibleBefore_) node->setVisible(visibleBefore_);
    }
    Finite* reversed() override { return pooled<Blink>(duration(), times_); }
    Motion* copy() override { return pooled<Blink>(duration(), times_); }

private:
    int times_ = 0;
    bool visibleBefore_ = true;
};

/** An instant action that calls a function. */
class Deed : public Instant {
public:
    using Act = void (*)(Node& target, const Deed& deed);

    bool init(Act act, Act opposite) {
        act_ = act;
        opposite_ = opposite;
        return true;
    }
    void update(float) override { act_(*target(), *this); }
    Finite* reversed() override { return remade(opposite_, act_); }
    Motion* copy() override { return remade(act_, opposite_); }

    // Arguments for the function, filled in by the factories after creation. remade() must pass on
    // each of them, or copies and reverses would lose it.
    Link<> link;
    Link<Node*> nodeLink;
    Vec2 position;
    bool cleanup = true;

private:
    Deed* remade(Act act, Act opposite) const {
        Deed* deed = pooled<Deed>(act, opposite);
        deed->link = link;
        deed->nodeLink = nodeLink;
        deed->position = position;
        deed->cleanup = cleanup;
        return deed;
    }

    Act act_ = nullptr, opposite_ = nullptr;
};

// The function is its own opposite, so the reverse of a call calls again and the reverse of a
// placement sets the same position.
Deed* deed(Deed::Act act) {
    return pooled<Deed>(act, act);
}

void showNode(Node& target, const Deed&) {
    target.setVisible(true);
}
void hideNode(Node& target, const Deed&) {
    target.setVisible(false);
}

class Frames : public Span {
public:
    bool init(const std::vector<Cutout*>& cutouts, float secondsEach) {
        cutouts_.assign(cutouts.begin(), cutouts.end());
        // The duration follows from the number of cutouts: 4 of them at 0.25 seconds take 1
        // second.
        return Span::init(secondsEach * static_cast<float>(cutouts.size()));
    }
    void update(float t) override {
        auto* sprite = dynamic_cast<Sprite*>(target());
        if (!sprite || cutouts_.empty()) return;
        const int last = static_cast<int>(cutouts_.size()) - 1;
        // With 4 cutouts, t = 0.6 gives 2.4 and so index 2. t = 1 gives 4, one past the end, which
        // the clamp below turns into 3; it also catches a progress outside 0 to 1.
        const int index = static_cast<int>(t * static_cast<float>(cutouts_.size()));
        sprite->setCutout(cutouts_[std::clamp(index, 0, last)]);
    }
    Finite* reversed() override { return remade(true); }
    Motion* copy() override { return remade(false); }

private:
    Frames* remade(bool backward) const {
        std::vector<Cutout*> cutouts(cutouts_.begin(), cutouts_.end());
        if (backward) std::reverse(cutouts.begin(), cutouts.end());
        // The total duration is set directly afterwards, since dividing it by the number of
        // cutouts could round, and would fail for an empty list.
        Frames* frames = pooled<Frames>(cutouts, 0.f);
        frames->setDuration(duration());
        return frames;
    }

    std::vector<Own<Cutout>> cutouts_;
};

} // namespace

Finite* delay(float seconds) {
    return Delay::create(seconds);
}

Finite* call(Link<> link) {
    Deed* result = deed([](Node&, const Deed& d) { d.link(); });
    result->link = link;
    return result;
}

Finite* callWithNode(Link<Node*> link) {
    Deed* result = deed([](Node& target, const Deed& d) { d.nodeLink(&target); });
    result->nodeLink = link;
    return result;
}

Finite* removeSelf(bool cleanup) {
    Deed* result = deed([](Node& target, const Deed& d) { target.removeFromParent(d.cleanup); });
    result->cleanup = cleanup;
    return result;
}

Finite* show() {
    // The reverse hides the node, whether or not it was visible before.
    return pooled<Deed>(showNode, hideNode);
}

Finite* hide() {
    return pooled<Deed>(hideNode, showNode);
}

Finite* place(Vec2 position) {
    Deed* result = deed([](Node& target, const Deed& d) { target.setPosition(d.position); });
    result->position = position;
    return result;
}

MoveTo* MoveTo::create(float seconds, Vec2 destination) {
    return pooled<MoveTo>(seconds, destination);
}

bool MoveTo::init(float seconds, Vec2 destination) {
    to_ = destination;
    return Span::init(seconds);
}

void MoveTo::start(Node* target) {
    Span::start(target);
    from_ = target->position();
}

void MoveTo::update(float progress) {
    // Writes the destination itself at 1, as the tween does, so that the node lands on it exactly.
    target()->setPosition(progress == 1 ? to_ : from_ + (to_ - from_) * progress);
}

Motion* MoveTo::copy() {
    // Makes a plain MoveTo, so a derived class must override copy() to keep its own behaviour.
    return create(duration(), to_);
}

Delay* Delay::create(float seconds) {
    return pooled<Delay>(seconds);
}

Span* moveTo(float seconds, Vec2 destination) {
    return MoveTo::create(seconds, destination);
}

Span* moveBy(float seconds, Vec2 distance) {
    return by<Position>(seconds, distance);
}

Span* scaleTo(float seconds, float x, float y) {
    return to<Scale>(seconds, {x, y});
}

Span* scaleBy(float seconds, float x, float y) {
    return by<Scale>(seconds, {x, y});
}

Span* rotateTo(float seconds, float degrees) {
    return to<Rotation>(seconds, degrees);
}

Span* rotateBy(float seconds, float degrees) {
    return by<Rotation>(seconds, degrees);
}

Span* skewTo(float seconds, Vec2 degrees) {
    return to<Skew>(seconds, degrees);
}

Span* fadeIn(float seconds) {
    // Both ends are given, so the present opacity doesn't matter and the fade can be reversed,
    // unlike fadeTo().
    return between<Opacity>(seconds, 0, 255);
}

Span* fadeOut(float seconds) {
    return between<Opacity>(seconds, 255, 0);
}

Span* fadeTo(float seconds, uint8_t opacity) {
    return to<Opacity>(seconds, opacity);
}

Span* tintTo(float seconds, Rgb color) {
    return to<Color>(seconds, {float(color.r), float(color.g), float(color.b)});
}

Span* tintBy(float seconds, int red, int green, int blue) {
    // The amounts may be negative. The sum is limited only when written: red 200 by 100 aims at
    // 300 and shows 255 from progress 0.55 on.
    return by<Color>(seconds, {float(red), float(green), float(blue)});
}

Span* blink(float seconds, int times) {
    return pooled<Blink>(seconds, times);
}

Span* progressTo(float seconds, float percentage) {
    return to<Percentage>(seconds, percentage);
}

Span* progressFromTo(float seconds, float from, float to) {
    return between<Percentage>(seconds, from, to);
}

Span* frames(const std::vector<Cutout*>& cutouts, float secondsEach) {
    return pooled<Frames>(cutouts, secondsEach);
}

} // namespace pane
