#include "Classes/battle/limelight.h"

#include "Classes/map/action_shape.h"
#include "Classes/map/image_shape.h"

#include <algorithm>

namespace Hollowmere {

namespace {

/** No tree or lamp of the map stands before a fighter, and nobody before who strikes. */
constexpr int kForward = 200, kInLight = 500, kStriker = 800;

float approach(float now, float goal, float most) {
    return now + std::clamp(goal - now, -most, most);
}

pane::Rgb between(pane::Rgb from, pane::Rgb to, float part) {
    const auto mix = [part](uint8_t a, uint8_t b) { return uint8_t(a + (b - a) * part); };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b)};
}

} // namespace

void Limelight::ShowOnly(const Fighters& fighters, Units units) {
    only_ = std::move(units);
    for (const auto& state : fighters) {
        if (state->hasFallen || !state->unit->GetActionShape()) continue;
        const bool shown = only_.empty() || std::ranges::count(only_, state->unit);
        state->unit->get_HeadNode()->setVisible(shown);
        for (const auto& [name, effect] : state->unit->get_Effects())
            effect.shape->set_Visible(shown);
    }
}

void Limelight::ShowExchange(const QVBattlePlayer::Unit& striker,
                             const QVBattlePlayer::Unit& target) {
    exchange_ = {striker, target};
    shownFor_ = 0;
}

const ActionShape* Limelight::get_Target() const {
    return crowded_ && !exchange_.empty() ? exchange_.back()->GetActionShape() : nullptr;
}

bool Limelight::IsOn(const QVBattlePlayer::Unit& unit) const {
    return std::ranges::count(exchange_, unit) > 0;
}

void Limelight::update(const Fighters& fighters, float seconds) {
    constexpr float kLongest = 1.4f; // seconds
    shownFor_ += seconds;
    if (shownFor_ > kLongest && only_.empty()) exchange_.clear();
    crowded_ = size_t(std::ranges::count(fighters, false, &QVFormationState::hasFallen)) >= kCrowd;
    for (const auto& state : fighters) light(*state, seconds);
}

void Limelight::light(QVFormationState& fighter, float seconds) const {
    constexpr float kFaint = 60, kFading = 1100; // opacity; its change in a second
    constexpr float kChange = 6;                 // of light and names in a second
    constexpr pane::Rgb kShade{166, 172, 198}, kHurt{255, 146, 124}, kPlain{255, 255, 255};
    const bool watched = IsOn(fighter.unit);
    fighter.pain = std::max(fighter.pain - seconds, 0.f);
    fighter.named = approach(fighter.named, watched ? 1 : 0, kChange * seconds);
    fighter.light = approach(fighter.light, !crowded_ || exchange_.empty() || watched ? 1 : 0,
                             kChange * seconds);
    ActionShape* figure = fighter.unit->GetActionShape();
    pane::Sprite* sprite = figure ? figure->get_Sprite() : nullptr;
    if (!sprite) return;
    const bool strikes = watched && exchange_.front() == fighter.unit;
    figure->set_ZBias(strikes ? kStriker : crowded_ && watched ? kInLight : kForward);
    sprite->setColor(fighter.pain > 0 ? kHurt : between(kShade, kPlain, fighter.light));
    if (fighter.hasFallen) return; // it fades by itself
    const bool shown = only_.empty() || std::ranges::count(only_, fighter.unit);
    sprite->setOpacity(
        uint8_t(approach(sprite->opacity(), shown ? 255 : kFaint, kFading * seconds)));
}

} // namespace Hollowmere
