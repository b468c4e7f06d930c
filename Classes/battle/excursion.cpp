#include "Classes/battle/excursion.h"

#include "Classes/map/action_shape.h"
#include "Classes/unit/battle_unit.h"

#include <cmath>
#include <numbers>

namespace Hollowmere {

using pane::Vec2;

namespace {

float thereAndBack(float progress) {
    return std::sin(progress * std::numbers::pi_v<float>);
}

} // namespace

Excursion* Excursion::recoil(const Unit& unit, float distance) {
    constexpr float kSeconds = 0.24f;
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

Excursion* Excursion::lunge(const Unit& unit, float distance, float seconds) {
    const auto course = [](float progress) { return Vec2{thereAndBack(progress), 0}; };
    return pane::pooled<Excursion>(unit, Vec2{distance, 0}, course, seconds);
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
    const auto course = [](float progress) { return Vec2{0, 1 - progress * progress}; };
    return pane::pooled<Excursion>(unit, Vec2{0, kHeight}, course, seconds);
}

bool Excursion::init(const Unit& unit, Vec2 way, Course course, float seconds, bool returns) {
    returns_ = returns;
    unit_ = unit;
    way_ = way;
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
    Vec2 away = Vec2{way_.x * part.x, way_.y * part.y} * figure->get_Scale();
    if (!returns_) { // its shadow comes along
        figure->set_Location(from_ + Vec2{away.x, 0});
        away.x = 0;
    }
    figure->get_Sprite()->setPosition(figure->get_Location() + away);
}

} // namespace Hollowmere
