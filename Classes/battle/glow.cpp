/*
 * Surrounds fighters who are preparing a skill with outlines of light that swell and follow them.
 * ShowGlow runs in each frame and leaves a new afterimage at intervals; a Glow then drives that
 * sprite for its short life. The time since the last outline is kept in the fighter's own state.
 */
#include "Classes/battle/glow.h"

#include "Classes/battle/afterimages.h"
#include "Classes/battle/skill_look.h"
#include "Classes/map/action_shape.h"

namespace Hollowmere {

namespace {

/** The drawn figure of a fighter who is to be seen, or null. */
const pane::Sprite* figureOf(const QVBattleUnit* unit) {
    const ActionShape* shape = unit ? unit->GetActionShape() : nullptr;
    const pane::Sprite* figure = shape ? shape->get_Sprite() : nullptr;
    return figure && figure->visible() && figure->texture() && figure->parent() ? figure : nullptr;
}

} // namespace

bool Glow::init(const std::shared_ptr<QVBattleUnit>& unit) {
    unit_ = unit;
    return Span::init(kSeconds);
}

void Glow::update(float progress) {
    constexpr float kGrowth = 0.16f;
    // The motion may only run on a sprite, as the cast is not checked.
    auto& outline = static_cast<pane::Sprite&>(*target());
    const pane::Sprite* figure = figureOf(unit_.lock().get());
    // Without a figure to follow, the outline hides but its time runs on; it shows again if the
    // figure returns.
    outline.setVisible(figure);
    if (!figure) return;
    TakePose(outline, *figure);
    const float growth = kGrowth * progress;
    // Scaled from the figure's present size, not from the outline's own, so growth does not pile
    // up from frame to frame.
    outline.setScaleX(figure->scaleX() * (1 + growth));
    outline.setScaleY(figure->scaleY() * (1 + growth));
    // It grows around the middle: around the feet, hats would seem to rise.
    const pane::Size size = figure->contentSize();
    const pane::Vec2 foot = figure->anchorInPoints();
    // For a figure 120 high with its anchor at the bottom and scale 1, full growth of 0.16 moves
    // the outline down by 60 * 0.16 = 9.6.
    outline.setPosition(outline.position() -
                        pane::Vec2{(size.width / 2 - foot.x) * figure->scaleX(),
                                   (size.height / 2 - foot.y) * figure->scaleY()} *
                            growth);
}

void ShowGlow(const std::vector<QVBattlePlayer::State>& fighters, float seconds) {
    constexpr float kInterval = 0.16f;
    constexpr uint8_t kBright = 230;
    for (const auto& state : fighters) {
        const pane::Sprite* figure = figureOf(state->unit.get());
        // Time also runs while he is not commanding, so the first outline usually comes as soon as
        // he begins. At 0.16 seconds apart and 0.4 seconds long, up to three overlap.
        state->sinceGlow += seconds;
        if (state->mode != QVFormationState::kCommanding || !state->skill || state->hasFallen ||
            !figure || state->sinceGlow < kInterval)
            continue;
        state->sinceGlow = 0;
        const pane::Rgb light = SkillLook(state->skill->AttackEffect).light();
        pane::Sprite* outline =
            LeaveAfterimage(*figure, {light.r, light.g, light.b, kBright}, Glow::kSeconds);
        outline->setProgram(pane::programByName("ShaderPositionTextureA8Color"));
        outline->setBlend(pane::kAdditive);
        outline->run(Glow::create(state->unit));
    }
}

} // namespace Hollowmere
