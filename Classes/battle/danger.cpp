/*
 * Turns low life on one side into a heart sound, another bar picture and a pulsing bar. The field
 * fear carries the state between frames: -1 out of danger, otherwise the seconds spent in it.
 * ShowDanger advances it, and both forms of HeartbeatOf only read it.
 */
#include "Classes/battle/danger.h"

#include "Classes/application/sound.h"
#include "Classes/battle/fight_config.h"
#include "engine/progress.h"

#include <cmath>

namespace Hollowmere {

namespace {

bool isEndangered(const QVFormationState& fighter) {
    constexpr int64_t kLow = 30; // per cent
    // Multiplies in 64 bits instead of dividing, so nothing is rounded: of 1000, 299 is in danger,
    // 300 is not.
    return !fighter.hasFallen && 100 * int64_t(fighter.shownLife) < kLow * fighter.maximumLife;
}

pane::ProgressBar* lifeBarOf(const QVBattleUnit& unit) {
    return static_cast<pane::ProgressBar*>(unit.get_HeadNode()->childByTag(QVUnit::kBloodBar));
}

} // namespace

void PaintOwnLife(const QVBattleUnit& unit, bool endangered) {
    pane::ProgressBar* life = lifeBarOf(unit);
    pane::Sprite* picture = pane::Sprite::create(
        endangered ? "ui/image/function/fight/bloodheart2.png" : "ui/image/fight/life_own.png");
    if (life && picture) life->setSprite(picture);
}

void ShowDanger(const std::vector<QVBattlePlayer::State>& fighters, int ownSide, float seconds) {
    constexpr float kJump = 0.6f; // of the bar's height
    for (const auto& state : fighters) {
        if (state->side != ownSide) continue;
        const bool was = state->fear >= 0, is = isEndangered(*state);
        if (is != was) PaintOwnLife(*state->unit, is);
        if (is && !was) GameSound::shared()->PlaySound(FightConfig("fightscene/HeartSound"), false);
        // Entering danger starts at 0, where the beat is 1 and the bar 1.6 times as high.
        state->fear = !is ? -1 : was ? state->fear + seconds : 0;
        if (pane::ProgressBar* life = lifeBarOf(*state->unit))
            life->setScaleY(1 + kJump * HeartbeatOf(*state));
    }
}

float HeartbeatOf(const QVFormationState& fighter) {
    constexpr float kBeat = 0.9f, kFading = 4; // seconds; how fast the glow fades
    // The beat restarts every 0.9 seconds: a fear of 1.0 leaves 0.1, which gives about 0.67.
    return fighter.fear < 0 ? 0 : std::exp(-kFading * std::fmod(fighter.fear, kBeat));
}

float HeartbeatOf(const std::vector<QVBattlePlayer::State>& fighters, int side) {
    float beats = 0;
    int standing = 0;
    for (const auto& state : fighters) {
        if (state->side != side || state->hasFallen) continue;
        beats += HeartbeatOf(*state);
        ++standing;
    }
    // With two standing and one at full beat this gives 0.5; with nobody standing, 0.
    return standing > 0 ? beats / float(standing) : 0;
}

} // namespace Hollowmere
