/*
 * Repeats parts of the scene on top of an effect by changing the global draw transform and drawing
 * sprites that belong to other parents. In each visit it finds the struck fighter's sprite,
 * redraws the upper part and the head node, then every standing figure with a higher z. It holds
 * the fighter only weakly and draws nothing once he is gone.
 */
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

/** The figure above its chest, where it comes out of the effect. */
void drawFace(const pane::Sprite& figure, float chest) {
    constexpr float kSoft = 0.3f; // the part of the height above the chest that is half hidden
    const float top = figure.contentSize().height;
    if (!figure.texture() || chest >= top) return;
    // With a chest at 40 and a top at 100, the neck is at 58. The picture fades in from 40 to 58
    // and is solid above.
    const float neck = chest + (top - chest) * kSoft;
    pane::Vertex whole[4];
    figure.corners(whole);
    const auto at = [&](int side, float height) {
        const pane::Vertex &low = whole[side], &high = whole[side + 2];
        pane::Vertex point = high;
        point.y = height;
        // The texture is cut at the same share of the height as the figure, so the strip lies
        // exactly over the original.
        point.v = low.v + (high.v - low.v) * height / top;
        if (height < neck) point.color.a = 0;
        return point;
    };
    pane::Vertex quads[] = {at(0, chest), at(1, chest), at(0, neck), at(1, neck),
                            at(0, neck),  at(1, neck),  at(0, top),  at(1, top)};
    pane::toView(quads, std::size(quads), pane::drawTransform());
    pane::Canvas::shared().quads(figure.texture(), quads, 2, figure.blend(), figure.program());
}

/** Those who are drawn after this figure, the farthest one first. */
std::vector<pane::Sprite*> figuresBefore(const pane::Sprite& struck,
                                         const std::vector<QVBattlePlayer::State>& fighters) {
    std::vector<pane::Sprite*> nearer;
    for (const auto& state : fighters) {
        pane::Sprite* sprite = state->hasFallen ? nullptr : spriteOf(*state->unit);
        // Strictly greater: the struck figure itself and those level with it are left out.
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
    const pane::Sprite* figure = struck ? spriteOf(*struck) : nullptr;
    const FightScene* fight = FightScene::around(this);
    // All exits come before the transform is changed, so nothing has to be restored here.
    if (!figure || !figure->parent() || !figure->visible() || !fight) return;
    const pane::Affine outer = pane::drawTransform(), ground = figure->parent()->worldTransform();
    pane::setDrawTransform(ground * figure->toParent());
    drawFace(*figure, struck->GetActionShape()->get_HitPoint().y);
    struck->get_HeadNode()->visit();
    // Back to the ground's transform, since each figure adds its own position when it is visited.
    pane::setDrawTransform(ground);
    for (pane::Sprite* nearer : figuresBefore(*figure, fight->get_BattleScene()->get_States()))
        nearer->visit();
    // Whatever is drawn after this node relies on the transform it found.
    pane::setDrawTransform(outer);
}

} // namespace Hollowmere
