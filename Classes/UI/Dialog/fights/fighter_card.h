#pragma once

#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/UI/GameControls/standing_figure.h"
#include "Classes/unit/Forward.h"
#include "engine/node.h"

#include <array>

namespace Hollowmere {

/** A fighter of the player's team, on the page with the result of a fight: its figure stands on a
 *  card with its head, name, level and experience. */
class FighterCard {
public:
    /** In the order of their tags in the layout. */
    enum Part { kCard, kName, kLevel, kNewLevel, kExperience, kHead, kBar, kParts };
    using Parts = std::array<pane::Weak<pane::Node>, kParts>;

    /** The dialog binds its parts. */
    explicit FighterCard(const Parts& parts) : parts_(parts) {}
    pane::Node* node() const { return parts_[kCard].get(); }
    /** The player's own units have gained experience, helpers have not. */
    void show(const QVEquipableUnit& unit, int experience);
    /** The figure plays the action, or hops, with pauses, if it can't. It stands `aside` points to
     *  the right of the card's middle. */
    void pose(const QVEquipableUnit& unit, const char* action, float aside, float scale,
              float pause);
    /** The place of the figure's feet on the card. */
    pane::Vec2 foot() const { return foot_; }

private:
    void showGain(const QVEquipableUnit& unit, int experience);

    const Parts& parts_;
    PictureRequest portrait_;
    StandingFigure figure_;
    pane::Vec2 foot_;
};

} // namespace Hollowmere
