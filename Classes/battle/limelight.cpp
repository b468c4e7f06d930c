/*
 * Decides in each frame how every fighter is coloured, layered and ringed. ShowExchange and Flash
 * record what happens, and ShowOnly picks whose labels show; update lets these events age and then
 * applies them to each fighter through light. The exchange holds the striker first and the target
 * last, and an empty list of chosen units means everybody.
 */
#include "Classes/battle/limelight.h"

#include "Classes/battle/danger.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/image_shape.h"

#include <algorithm>
#include <cmath>

namespace Hollowmere {

namespace {

/** No tree or lamp of the map stands before a fighter, and nobody before who strikes. */
constexpr int kForward = 200, kStriker = 800;

float approach(float now, float goal, float most) {
    // Lands on the goal without overshooting. At 60 frames a second a rate of 6 allows steps of
    // 0.1, so a full change takes ten frames.
    return now + std::clamp(goal - now, -most, most);
}

pane::Rgb between(pane::Rgb from, pane::Rgb to, float part) {
    // The part must stay within 0 and 1, or the result leaves the range of a byte.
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
    return !exchange_.empty() && exchange_.back() ? exchange_.back()->GetActionShape() : nullptr;
}

bool Limelight::IsOn(const QVBattlePlayer::Unit& unit) const {
    return std::ranges::count(exchange_, unit) > 0;
}

void Limelight::update(const Fighters& fighters, float seconds) {
    constexpr float kLongest = 1.4f; // seconds
    constexpr float kFlash = 0.5f;   // seconds
    flash_.strength = std::max(flash_.strength - seconds / kFlash, 0.f);
    shownFor_ += seconds;
    // While a skill has the stage, the exchange outlives its usual 1.4 seconds.
    if (shownFor_ > kLongest && only_.empty()) exchange_.clear();
    const bool crowded = IsCrowd(fighters);
    for (const auto& state : fighters) light(*state, crowded, seconds);
}

pane::Rgb Limelight::reflected(pane::Rgb color, pane::Vec2 place) const {
    constexpr float kReach = 420, kMost = 0.75f; // distance; the part of the light
    const pane::Vec2 way = place - flash_.place;
    const float near = std::max(1 - std::hypot(way.x, way.y) / kReach, 0.f);
    // Fades with distance and time: at 210, half the reach, a fresh flash mixes in 0.75 * 0.5 =
    // 0.375 of its colour.
    return between(color, flash_.color, kMost * near * flash_.strength);
}

/** In a crowd, rows in the back stand in the mist of the place, and who only watches in the
 *  shade. */
pane::Rgb Limelight::ambient(const QVFormationState& fighter, bool crowded) {
    constexpr pane::Rgb kPlain{255, 255, 255}, kShade{92, 104, 150};
    constexpr float kFront = 95, kBack = 310; // heights of the rows
    constexpr float kMist = 0.12f, kAside = 0.2f;
    if (!crowded) return kPlain;
    const float y = fighter.unit->GetActionShape()->get_Location().y;
    const float depth = std::clamp((y - kFront) / (kBack - kFront), 0.f, 1.f);
    // Unwatched, the rearmost row gets 0.12 + 0.2 = 0.32 of the shade and the front row 0.2. The
    // last factor makes both vanish for whoever is fully lit.
    return between(kPlain, kShade, (kMist * depth + kAside) * (1 - fighter.light));
}

void Limelight::light(QVFormationState& fighter, bool crowded, float seconds) const {
    constexpr float kChange = 6; // of light and names in a second
    constexpr pane::Rgb kHurt{255, 236, 214};
    const bool watched = IsOn(fighter.unit);
    // Read before the time is reduced, so that the frame in which the pain ends still resets the
    // program. In other frames the program is left alone.
    const bool wasHurt = fighter.pain > 0;
    fighter.pain = std::max(fighter.pain - seconds, 0.f);
    fighter.named = approach(fighter.named, watched ? 1 : 0, kChange * seconds);
    // Without an exchange everybody is lit; with one, only its two fighters.
    fighter.light =
        approach(fighter.light, exchange_.empty() || watched ? 1 : 0, kChange * seconds);
    ActionShape* figure = fighter.unit->GetActionShape();
    pane::Sprite* sprite = figure ? figure->get_Sprite() : nullptr;
    if (!sprite) return;
    if (wasHurt)
        sprite->setProgram(fighter.pain > 0 ? pane::programByName("ShaderPositionTextureFlash")
                                            : nullptr);
    // Being watched proves that the exchange is not empty, which front needs.
    const bool strikes = watched && exchange_.front() == fighter.unit;
    constexpr float kBlow = 0.9f; // seconds; on the way home he stands behind those in front
    const bool covers = strikes && (shownFor_ < kBlow || !only_.empty());
    figure->set_ZBias(covers ? kStriker : kForward);
    const bool ringed = crowded && watched && !strikes && !fighter.hasFallen;
    // The blend is switched only when the ring has to change, not in every frame.
    if (ringed != figure->get_Lighten())
        ringed ? figure->SetBlendLighten() : figure->SetBlendDefault();
    constexpr pane::Rgb kFear{255, 148, 128};
    const pane::Rgb color = between(ambient(fighter, crowded), kFear, HeartbeatOf(fighter));
    // Pain overrides everything. Otherwise shade comes first, then fear, and the flash falls on
    // the result.
    sprite->setColor(fighter.pain > 0 ? kHurt : reflected(color, figure->get_Location()));
}

} // namespace Hollowmere
