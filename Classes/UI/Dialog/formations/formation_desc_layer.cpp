/*
 * Puts standing figures into the places of the window that explains formations. This happens once,
 * in initAfterCreate(), after the base class has succeeded: the hero's place gets his own figure
 * and the others a stone guard.
 */
#include "Classes/UI/Dialog/formations/formation_desc_layer.h"

#include "Classes/application/lead_hero.h"
#include "Classes/map/action_shape.h"
#include "Classes/unit/dressed_figure.h"
#include "Classes/unit/hero_unit.h"

namespace Hollowmere {

const LayoutNeeds CFormationDescLayer::kNeeds =
    NeedsOf<CFormationDescLayer>("ui/config/ui_config_formation_desc_layer.xml")
        .with(kLongText)
        .part(11, &CFormationDescLayer::joins_)
        .part(12, &CFormationDescLayer::hero_)
        .part(13, &CFormationDescLayer::changesPlaces_)
        .part(14, &CFormationDescLayer::leaves_);

bool CFormationDescLayer::initAfterCreate() {
    if (!LongTextLayer::initAfterCreate()) return false;
    constexpr float kScale = 0.72f;
    const auto hero = leadHero();
    const XString heroFile = hero ? FigureOfAnyone(*hero) : XString();
    size_t next = 0;
    // A place that the layout lacks uses up no figure, so figures_ fills from the front. Without
    // hero_, the other three take 0 to 2. There are as many places as figures, so `next` stays in
    // range.
    for (pane::Node* place : {joins_.get(), hero_.get(), changesPlaces_.get(), leaves_.get()})
        if (place)
            figures_[next++].show(*place, place == hero_ ? heroFile : "act/stone_guard.act",
                                  ActionShape::kReady, {}, kScale);
    return true;
}

} // namespace Hollowmere
