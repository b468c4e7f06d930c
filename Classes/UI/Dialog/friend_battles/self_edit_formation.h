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

/** A formation into which the player puts those who help him. */
class SelfEditFormation : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void SetFormation(const std::shared_ptr<QVFormationUnit>& formation);
    /** They take the open places in their order; who is nobody leaves his place empty. */
    void lineUp(const std::vector<std::shared_ptr<QVEquipableUnit>>& allies);
    /** From 0 on; -1 when the unit doesn't stand here. */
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
