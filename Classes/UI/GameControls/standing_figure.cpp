/*
 * Puts the animated figure of a unit into a node and takes it out again. `show` makes a new shape
 * and adds its sprite to the node; `stepBehind`, `tint` and `hop` change that sprite, so they have
 * to be called again after each `show`. Without a sprite they do nothing.
 */
#include "Classes/UI/GameControls/standing_figure.h"

#include "Classes/map/action_shape.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"

namespace Hollowmere {

StandingFigure::StandingFigure() = default;

StandingFigure::~StandingFigure() {
    leave();
}

void StandingFigure::leave() {
    // The sprite is a child of the node, so the figure is detached before its reference is
    // dropped.
    if (figure_) figure_->Detach();
    figure_ = {};
}

bool StandingFigure::show(pane::Node& node, const pyx_singlebyte::XString& actFile,
                          const char* action, pane::Vec2 foot, float scale, bool facesLeft) {
    constexpr int kInFront = 10;
    leave();
    figure_ = REF<ActionShape>(new ActionShape);
    figure_->set_SpriteFile(actFile, true);
    const bool canDo = figure_->set_ActName(action, true, true);
    if (!canDo) figure_->set_ActName(ActionShape::kIdle, true, true);
    // Here false means that nothing was added. `figure_` remains set, which is why the other
    // methods test the sprite too.
    if (!figure_->get_Sprite()) return false;
    node.addChild(figure_->get_Sprite(), kInFront);
    figure_->SetAnchor(0.5f, 0);
    figure_->set_Location(foot);
    figure_->set_Scale(scale);
    figure_->SetFlip(facesLeft);
    return canDo;
}

void StandingFigure::stepBehind() {
    constexpr int kBehind = -1;
    if (figure_ && figure_->get_Sprite()) figure_->get_Sprite()->setZ(kBehind);
}

void StandingFigure::hop(float pause) {
    constexpr float kSeconds = 0.4f, kHeight = 26;
    // The jump has no offset, so the figure lands where it stood. The pause comes first: with 2
    // seconds it jumps every 2.4 seconds.
    if (pane::Sprite* sprite = figure_ ? figure_->get_Sprite() : nullptr)
        sprite->run(pane::Forever::create(
            pane::Sequence::create({pane::delay(pause), pane::jumpBy(kSeconds, {}, kHeight, 1)})));
}

void StandingFigure::tint(pane::Rgb colour, uint8_t opacity) {
    pane::Sprite* sprite = figure_ ? figure_->get_Sprite() : nullptr;
    if (!sprite) return;
    sprite->setColor(colour);
    sprite->setOpacity(opacity);
}

} // namespace Hollowmere
