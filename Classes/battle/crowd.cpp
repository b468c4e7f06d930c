#include "Classes/battle/crowd.h"

#include "Classes/map/action_shape.h"

#include <algorithm>

namespace Hollowmere {

namespace {

constexpr int kNumberTag = 7301;

/** How far a box must move up to overlap none of the others. */
float liftAbove(pane::Rect box, const std::vector<pane::Rect>& others) {
    constexpr int kMostSteps = 4; // after so many steps it stays where it is
    const float start = box.bottom();
    for (int step = 0; step < kMostSteps; ++step) {
        const auto covers = [&box](const pane::Rect& other) {
            return !box.intersection(other).empty();
        };
        const auto found = std::find_if(others.begin(), others.end(), covers);
        if (found == others.end()) break;
        box.origin.y = found->top();
    }
    return box.bottom() - start;
}

pane::Rect boxOf(const pane::Node& number) {
    constexpr float kDigits = 0.75f; // their part of the height of a line
    const pane::Size size = number.contentSize();
    return {number.position() - pane::Vec2{size.width / 2, 0}, {size.width, size.height * kDigits}};
}

} // namespace

void KeepLabelsApart(const std::vector<QVBattlePlayer::State>& fighters, float seconds) {
    constexpr float kSpeed = 320; // points a second
    std::vector<QVBattleUnit*> units;
    for (const auto& state : fighters)
        if (!state->hasFallen && state->unit->GetActionShape()) units.push_back(state->unit.get());
    std::stable_sort(units.begin(), units.end(), [](const auto* one, const auto* other) {
        return one->GetActionShape()->get_Location().y < other->GetActionShape()->get_Location().y;
    });
    std::vector<pane::Rect> labels;
    for (QVBattleUnit* unit : units) {
        pane::Rect box = unit->get_LabelBox();
        const float lift = liftAbove(box, labels);
        box.origin.y += lift;
        labels.push_back(box);
        const float way = lift - unit->get_LabelLift();
        if (way != 0)
            unit->set_LabelLift(unit->get_LabelLift() +
                                std::clamp(way, -kSpeed * seconds, kSpeed * seconds));
    }
}

void PutAboveOtherNumbers(pane::Node& number) {
    std::vector<pane::Rect> others;
    for (const auto& other : number.parent()->children())
        if (other != &number && other->tag() == kNumberTag) others.push_back(boxOf(*other));
    number.setTag(kNumberTag);
    number.setPosition(number.position() + pane::Vec2{0, liftAbove(boxOf(number), others)});
}

} // namespace Hollowmere
