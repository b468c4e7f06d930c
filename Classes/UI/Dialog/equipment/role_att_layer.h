#pragma once

#include "Classes/UI/Dialog/equipment/side_panel.h"
#include "Classes/att/Forward.h"

#include <array>

namespace Hollowmere {

class CTTFLabel;
class TextValueCtl;

/** The statistics of a unit, beside the dialog of its equipment, which calls `refresh` after every
 *  change. */
class RoleAttLayer : public SidePanel {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    /** Null is ignored. */
    void refresh(const BattleAttribute* role);

private:
    static constexpr size_t kInColumn = 8;

    pane::Weak<CTTFLabel> info_;
    std::array<pane::Weak<CTTFLabel>, kInColumn> left_, right_;
    std::array<pane::Weak<TextValueCtl>, kInColumn> leftNames_, rightNames_;
};

} // namespace Hollowmere
