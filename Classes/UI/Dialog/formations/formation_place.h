#pragma once

#include "Classes/UI/GameControls/buddy_icon_ctl.h"
#include "Classes/map/action_shape.h"

namespace Hollowmere {

class CommonGrid;

/** A slot of a formation: a ring of light on the ground, and the figure of its unit.
 *
 *  The layout contains the ring (tag 21), a brighter one for the selected slot (22) and a stone for
 *  a slot that can't be used (23). */
class FormationPlace : public BuddyIconCtl {
public:
    /** A formation uses only some of the slots. */
    void setExists(bool exists);
    /** Colours the ring. */
    void setThreatened(bool threatened);
    void updateIconShow() override;

    /** Arranges all slots as in a fight against an enemy on the right. */
    static void arrange(const CommonGrid& places);

protected:
    void showChosen(bool chosen) override;

private:
    REF<ActionShape> figure_;
};

} // namespace Hollowmere
