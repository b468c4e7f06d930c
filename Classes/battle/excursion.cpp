/*
 * Displaces a fighter's sprite from its place on the ground. Each factory combines a way, a
 * duration and a course, which turns progress into the share of the way on each axis; update()
 * multiplies these and the figure's scale. Usually only the sprite moves, so such a course must
 * end at zero to bring it home. Leaps and flights also write the figure's location.
 */
#include "Classes/battle/excursion.h"

#include "Classes/map/action_shape.h"
#include "Classes/unit/battle_unit.h"

#include <cmath>
#include <numbers>

namespace Hollowmere {

using pane::Vec2;

namespace {

constexpr float kHalf = std::numbers::pi_v<float> / 2;

// Half a sine wave: 0 at 0, 1 at 0.5, 0 at 1. Beyond 1 it turns negative, so callers that double
// the progress take the absolute value.
float thereAndBack(float progress) {
    return std::sin(progress * 2 * kHalf);
}

/** The way home of a leap, in times of the way there. A blow that is felt holds the figure up, and
 *  it must have landed when its attack ends. */
constexpr float kWayHome = 0.7f;

/** The part of a leap's way after a part of its time. */
float leapt(float progress) {
    // 1 / 1.7, about 0.59 of the time. Both branches give 0.5 there, so the leap does not jump at
    // the blow.
    constexpr float kBlow = 1 / (1 + kWayHome);
    return progress < kBlow ? progress / kBlow / 2 : 1 - (1 - progress) / (1 - kBlow) / 2;
}

} // namespace

Excursion* Excursion::recoil(const Unit& unit, float distance) {
    constexpr float kSeconds = 0.24f;
    // Starts at the full distance; at half time a quarter of it is left.
    const auto course = [](float progress) { return Vec2{(1 - progress) * (1 - progress), 0}; };
    return pane::pooled<Excursion>(unit, Vec2{distance, 0}, course, kSeconds);
}

Excursion* Excursion::flight(const Unit& unit, float distance) {
    constexpr float kSeconds = 0.55f, kHeight = 70;
    const auto course = [](float progress) {
        return Vec2{1 - (1 - progress) * (1 - progress), thereAndBack(progress)};
    };
    return pane::pooled<Excursion>(unit, Vec2{distance, kHeight}, course, kSeconds, false);
}

/** Draws back, bursts forward, and returns slowly. */
Excursion* Excursion::lunge(const Unit& unit, float distance, float seconds) {
    constexpr float kWindUp = 0.32f, kBlow = 0.5f, kBack = 0.4f; // times; part of the way
    const auto course = [](float progress) {
        if (progress < kWindUp) return Vec2{-kBack * std::sin(kHalf * progress / kWindUp), 0};
        if (progress > kBlow) return Vec2{std::cos(kHalf * (progress - kBlow) / (1 - kBlow)), 0};
        // Squared to gather speed: -0.4 at 0.32, -0.05 at 0.41 and 1 at 0.5, where the cosine
        // takes over from 1.
        const float part = (progress - kWindUp) / (kBlow - kWindUp);
        return Vec2{(1 + kBack) * part * part - kBack, 0};
    };
    return pane::pooled<Excursion>(unit, Vec2{distance, 0}, course, seconds);
}

Excursion* Excursion::leap(const Unit& unit, Vec2 way, float height, float untilBlow) {
    const auto course = [](float progress) {
        const float part = thereAndBack(leapt(progress));
        return Vec2{part, part};
    };
    // With untilBlow at 0.5 s the whole leap lasts 0.85 s, and leapt() reaches its middle at
    // exactly 0.5 s.
    Excursion* leap = pane::pooled<Excursion>(unit, way, course, (1 + kWayHome) * untilBlow);
    // A height above 0 is what selects the leap branch in update().
    if (leap) leap->leap_ = height;
    return leap;
}

Excursion* Excursion::hop(const Unit& unit, float distance) {
    constexpr float kSeconds = 0.45f, kHeight = 16;
    // Twice up, once forwards and back.
    const auto course = [](float progress) {
        return Vec2{thereAndBack(progress), std::abs(thereAndBack(2 * progress))};
    };
    return pane::pooled<Excursion>(unit, Vec2{distance, kHeight}, course, kSeconds);
}

Excursion* Excursion::entrance(const Unit& unit, float distance) {
    constexpr float kSeconds = 1, kHeight = 60;
    const auto course = [](float progress) {
        return Vec2{1 - progress, std::abs(thereAndBack(2 * progress))};
    };
    return pane::pooled<Excursion>(unit, Vec2{distance, kHeight}, course, kSeconds);
}

Excursion* Excursion::landing(const Unit& unit, float seconds) {
    constexpr float kHeight = 620;
    // Falls ever faster: at half time three quarters of the height remain.
    const auto course = [](float progress) { return Vec2{0, 1 - progress * progress}; };
    return pane::pooled<Excursion>(unit, Vec2{0, kHeight}, course, seconds);
}

bool Excursion::init(const Unit& unit, Vec2 way, Course course, float seconds, bool returns) {
    returns_ = returns;
    unit_ = unit;
    way_ = way;
    // A plain function pointer, so a course cannot capture anything; distances have to go through
    // way.
    course_ = course;
    return Span::init(seconds);
}

void Excursion::start(pane::Node* target) {
    Span::start(target);
    const auto unit = unit_.lock();
    if (const ActionShape* figure = unit ? unit->GetActionShape() : nullptr)
        from_ = figure->get_Location();
}

void Excursion::update(float progress) {
    const auto unit = unit_.lock();
    ActionShape* figure = unit ? unit->GetActionShape() : nullptr;
    if (!figure || !figure->get_Sprite()) return;
    const Vec2 part = course_(progress);
    const float scale = figure->get_Scale();
    Vec2 away = Vec2{way_.x * part.x, way_.y * part.y} * scale;
    if (leap_ > 0) { // its shadow comes along; it comes down where it strikes, and again at home
        figure->set_Location(from_ + away);
        // Doubling leapt() gives two arcs that touch the ground at the start, at the blow and at
        // the end.
        away = {0, leap_ * std::abs(thereAndBack(2 * leapt(progress))) * scale};
    } else if (!returns_) {
        // The sideways part goes into the location and so outlasts the motion; clearing away.x
        // keeps it from being added again below.
        figure->set_Location(from_ + Vec2{away.x, 0});
        away.x = 0;
    }
    // Reads the location after the branches may have changed it; when neither ran, a place moved
    // by the fight is followed.
    figure->get_Sprite()->setPosition(figure->get_Location() + away);
}

} // namespace Hollowmere
