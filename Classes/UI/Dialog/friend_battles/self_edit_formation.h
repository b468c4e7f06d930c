#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/subject/Forward.h"
#include "Classes/unit/Forward.h"
#include "framework/delegate.h"

#include <memory>
#include <vector>

namespace Hollowmere {

class CommonGrid;
class FormationPlace;

/** A formation in which the player arranges the friends who help him. */
class SelfEditFormation : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void SetFormation(const std::shared_ptr<QVFormationUnit>& formation);
    /** Places the units in the open slots, in order; a null unit leaves its slot empty. */
    void lineUp(const std::vector<std::shared_ptr<QVEquipableUnit>>& allies);
    /** Counted from 0; -1 when the unit is not in the formation. */
    int slotOf(const QVEquipableUnit& unit) const;

private:
    static constexpr int kNone = -1;

    void OnBuddyClicked(int slot, unsigned event);
    FormationPlace* place(int slot) const;

    int selected_ = kNone;
    std::shared_ptr<QVFormationUnit> formation_;
    pane::Weak<CommonGrid> slots_, bonuses_;
    std::vector<PYX::Subscription> clicks_;
};

} // namespace Hollowmere
