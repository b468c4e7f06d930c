#include "Classes/battle/foreground.h"

#include "Classes/battle/battle_scene.h"
#include "Classes/battle/fight_scene.h"
#include "Classes/map/action_shape.h"
#include "engine/canvas.h"
#include "engine/sprite.h"

#include <algorithm>
#include <vector>

namespace Hollowmere {

namespace {

pane::Sprite* spriteOf(const QVBattleUnit& unit) {
    const ActionShape* figure = unit.GetActionShape();
    return figure ? figure->get_Sprite() : nullptr;
}

/** The figure from its chest upwards, where it comes out of the effect. */
void drawFace(const ActionShape& figure) {
    constexpr float kSoft = 0.3f; // the part of the height above the chest
    const pane::Sprite& sprite = *figure.get_Sprite();
    if (!sprite.texture()) return;
    pane::Vertex corners[4];
    sprite.corners(corners);
    const float top = corners[2].y, chest = std::clamp(figure.get_HitPoint().y, 0.f, top);
    const auto at = [&](int side, float height, bool isClear) {
        const pane::Vertex &low = corners[side], &high = corners[side + 2];
        pane::Vertex point = high;
        point.y = height;
        point.v = low.v + (high.v - low.v) * height / top;
        if (!isClear) point.color.a = 0;
        return point;
    };
    const float neck = chest + (top - chest) * kSoft;
    pane::Vertex quads[] = {at(0, chest, false), at(1, chest, false), at(0, neck, true),
                            at(1, neck, true),   at(0, neck, true),   at(1, neck, true),
                            at(0, top, true),    at(1, top, true)};
    pane::toView(quads, std::size(quads), pane::drawTransform() * sprite.toParent());
    pane::Canvas::shared().quads(sprite.texture(), quads, 2, sprite.blend(), sprite.program());
}

/** Those who are drawn after this figure, the farthest one first. */
std::vector<pane::Sprite*> figuresBefore(const pane::Sprite& struck,
                                         const std::vector<QVBattlePlayer::State>& fighters) {
    std::vector<pane::Sprite*> nearer;
    for (const auto& state : fighters) {
        pane::Sprite* sprite = state->hasFallen ? nullptr : spriteOf(*state->unit);
        if (sprite && sprite->z() > struck.z()) nearer.push_back(sprite);
    }
    std::ranges::sort(nearer, {}, &pane::Sprite::z);
    return nearer;
}

} // namespace

bool Foreground::init(const std::shared_ptr<QVBattleUnit>& struck) {
    struck_ = struck;
    return Node::init();
}

void Foreground::visit() {
    const auto struck = struck_.lock();
    const pane::Sprite* sprite = struck ? spriteOf(*struck) : nullptr;
    const FightScene* fight = FightScene::around(this);
    if (!sprite || !sprite->parent() || !fight) return;
    const pane::Affine outer = pane::drawTransform();
    pane::setDrawTransform(sprite->parent()->worldTransform());
    drawFace(*struck->GetActionShape());
    for (pane::Sprite* nearer : figuresBefore(*sprite, fight->get_BattleScene()->get_States()))
        nearer->visit();
    pane::setDrawTransform(outer);
}

} // namespace Hollowmere
