#pragma once

#include "Classes/UI/GameControls/buddy_icon_ctl.h"
#include "Classes/map/action_shape.h"

namespace Hollowmere {

class CommonGrid;

/** A place of a formation: a ring of light on the ground, and the figure of whoever stands there.
 *
 * The layout brings the ring (tag 21), its brighter twin for the chosen place (22) and the stone in
 * place of both where nobody can stand (23). */
class FormationPlace : public BuddyIconCtl {
public:
    /** A formation uses only some of its places. */
    void setExists(bool exists);
    void updateIconShow() override;

    /** Puts the cells of all places where they are in a fight against somebody on the right. */
    static void arrange(const CommonGrid& places);

protected:
    void showChosen(bool chosen) override;

private:
    REF<ActionShape> figure_;
};

} // namespace Hollowmere
