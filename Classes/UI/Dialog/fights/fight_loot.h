#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/netpkt/Forward.h"

#include <vector>

namespace Hollowmere {

class CommonGrid;

/** What a fight has brought: a row of trays with amounts and items. */
class FightLoot : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    /** Hidden when the award is empty. The dialog shows the descriptions of the items. */
    void show(const NetPacket_BattleAward& award, pane::Node* dialog);
    /** The width of all trays. */
    float width() const;
    /** Each tray jumps out of its own place, so that it covers no other. */
    void throwOut(float delay);

private:
    void showAmounts(const NetPacket_BattleAward& award);

    pane::Weak<IconValueCtl> money_, crystals_;
    pane::Weak<CommonGrid> items_;
    std::vector<pane::Node*> trays_; // the parts in use
};

} // namespace Hollowmere
