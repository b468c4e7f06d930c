/*
 * Keeps both figures of a profession on one card and exchanges them, with a motion or at once.
 * init() reads the texts of both sexes from the hero records, and setRoleSprite() then adds each
 * figure. male_ decides which unit counts as shown, so the getters, the placing and the drawing
 * order all follow it.
 */
#include "Classes/UI/Dialog/role_creation/prof_layer_unit.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/role_attributes.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/log.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

constexpr float kChange = 0.5f; // seconds
constexpr float kHiddenScale = 0.6f;

// Moves, scales and fades at the same time, all in kChange seconds if the caller's fade lasts as
// long.
pane::Finite* changePlaces(pane::Vec2 place, float scale, pane::Finite* fade) {
    return pane::Together::create(
        {pane::moveTo(kChange, place), pane::scaleTo(kChange, scale, scale), fade});
}

} // namespace

bool ProfLayerUnit::init(int profession, SexualityClassify sex) {
    if (!CommonLayer::init()) return false;
    setOpacity(0);
    setAnchor({0.5f, 0}); // a figure that becomes small stays on the ground
    male_ = sex == Sexuality_Male;
    for (const Index index : {kMale, kFemale}) {
        // Each profession has two consecutive hero records, the male one first: profession 1 uses
        // the IDs 1 and 2, profession 3 uses 5 and 6.
        const int id = 2 * profession - (index == kMale ? 1 : 0);
        const auto* hero = theAtt.Find<HeroAttribute>(uint32_t(id));
        if (!hero) {
            PYX::Log("ProfLayerUnit::initWithProf faild: cannot find HeroAttribute by ID[%d]", id);
            return false;
        }
        if (hero->ProfessionSexImage.IsEmpty()) {
            PYX::Log("ProfLayerUnit::initWithProf faild: cannot find img path for profession[%d]",
                     profession);
            return false;
        }
        units_[index].description = hero->ProfessionSexDesc.IsEmpty()
                                        ? TR("无职业介绍")
                                        : hero->ProfessionSexDesc.Translate();
        units_[index].actFile = hero->Action;
        units_[index].picture = hero->ProfessionSexIcon;
    }
    return true;
}

void ProfLayerUnit::setRoleSprite(Index index, pane::Sprite* figure) {
    // Stored before place() is called, which recognizes the visible figure by comparing it with
    // shown().figure.
    units_[index].figure = figure;
    if (!figure) return;
    // Removed from the layout, because it gets another position here.
    figure->removeFromParent(false);
    figure->setAnchor({0, 0});
    addChild(figure);
    place(*figure);
}

// Puts a figure at rest. The hidden one is small, transparent and shifted by half its width and
// 0.3 of its height; chgSex() later takes these positions as the ends of its motions. The card's
// size follows the visible figure.
void ProfLayerUnit::place(pane::Sprite& figure) {
    const bool isShown = shown().figure == &figure;
    const pane::Size size = figure.contentSize();
    figure.setPosition(isShown ? pane::Vec2{} : pane::Vec2{size.width / 2, size.height * 0.3f});
    figure.setScale(isShown ? 1 : kHiddenScale);
    figure.setOpacity(isShown ? 255 : 0);
    if (isShown) setContentSize(size);
}

void ProfLayerUnit::setSex(SexualityClassify sex) {
    male_ = sex == Sexuality_Male;
    for (const ProfUnit& unit : units_)
        if (unit.figure) place(*unit.figure);
    reorderSex();
}

void ProfLayerUnit::reorderSex() {
    if (shown().figure) reorderChild(shown().figure, 1);
    if (hidden().figure) reorderChild(hidden().figure, 0);
}

// Without both figures nothing changes and whenDone is called before this returns, so a caller
// must be ready for that.
void ProfLayerUnit::chgSex(pane::Link<> whenDone) {
    pane::Sprite* const leaves = shown().figure;
    pane::Sprite* const comes = hidden().figure;
    if (!leaves || !comes) return whenDone();
    // Both positions are read before a motion starts, since each figure ends where the other one
    // stood.
    const pane::Vec2 front = leaves->position(), back = comes->position();
    comes->run(changePlaces(front, 1, pane::fadeIn(kChange)));
    leaves->run(pane::Sequence::create(
        {changePlaces(back, kHiddenScale, pane::fadeOut(kChange)), pane::call(whenDone)}));
    // Changed while the figures still move: from here on the getters and the drawing order already
    // belong to the figure that comes.
    male_ = !male_;
    reorderSex();
}

} // namespace Hollowmere
