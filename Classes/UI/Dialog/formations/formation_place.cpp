/*
 * Draws one slot of a formation and spreads a whole grid of slots over the ground. The setters
 * show, hide or tint tagged children of the layout, while updateIconShow builds the standing
 * figure anew from the bound unit. arrange needs a grid that already holds its units, since it
 * walks through them and turns each slot number into a position.
 */
#include "Classes/UI/Dialog/formations/formation_place.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/battle/formation.h"
#include "Classes/unit/dressed_figure.h"
#include "Classes/unit/hero_unit.h"

namespace Hollowmere {

namespace {
enum Tag { kName = 1, kRing = 21, kChosenRing = 22, kStone = 23 };

} // namespace

void FormationPlace::setExists(bool exists) {
    setEnable(exists);
    SetShown(childByTag(kRing), exists);
    SetShown(childByTag(kStone), !exists);
}

void FormationPlace::setThreatened(bool threatened) {
    constexpr pane::Rgb kDanger{255, 84, 64}, kPlain{255, 255, 255};
    if (auto* ring = NodeUtil::getChildByTag<pane::Sprite>(*this, kRing))
        ring->setColor(threatened ? kDanger : kPlain);
}

void FormationPlace::showChosen(bool chosen) {
    SetShown(childByTag(kChosenRing), chosen);
    // The same condition as in updateIconShow, so the name is right whichever changes last, the
    // choice or the unit.
    SetShown(childByTag(kName), chosen && unit());
}

void FormationPlace::updateIconShow() {
    constexpr float kFoot = 34, kScale = 0.84f;
    SetShown(childByTag(kName), chosen() && unit());
    // The old figure goes before any early return, so a slot without a unit or sprite is left
    // bare.
    if (figure_) figure_->Detach();
    figure_ = nullptr;
    if (!unit() || !unit()->get_BattleAttribute()) return;
    figure_ = REF<ActionShape>(new ActionShape);
    figure_->set_SpriteFile(FigureOfAnyone(*unit()), true);
    if (!figure_->get_Sprite()) return;
    figure_->set_BattleStance(true);
    addChild(figure_->get_Sprite(), 1);
    figure_->SetAnchor(0.5f, 0);
    figure_->set_Location({contentSize().width / 2, kFoot});
    figure_->SetShadow();
    figure_->set_Scale(kScale);
    reorderChild(figure_->get_Sprite(), 1); // its location has changed the order
}

void FormationPlace::arrange(const CommonGrid& places) {
    const GridAtt& cells = places.cells();
    constexpr float kDepth = 0.87f; // the farthest figure needs room above it
    const float depth = cells.unitSize.height * kDepth;
    for (int slot = 0; slot < int(places.units().size()); ++slot) {
        const auto [column, row] = QVFormation::PlaceOf(slot);
        pane::Node* place = places.units()[size_t(slot)];
        // Columns are mirrored: of four, column 0 lies three widths to the right, next to the
        // enemy.
        place->setPosition(
            {float(int(cells.columns) - 1 - column) * cells.unitSize.width, float(row) * depth});
        place->parent()->reorderChild(place, -row); // nearer units are drawn above the others
    }
}

} // namespace Hollowmere
