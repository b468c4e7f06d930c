/*
 * Declares the dialog that closes a boss fight, which Refresh fills from the server's award and
 * which the button and the back key leave by the same method.
 */
#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/GameControls/standing_figure.h"
#include "Classes/netpkt/Forward.h"

namespace Hollowmere {

class CTTFLabel;
class CommonGrid;
class IconValueCtl;

/** The hero's damage to a boss, shown at the end of that fight. */
class GlobalBossResult : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void keyBack() override { btnResult(nullptr); }
    void Refresh(const NetPacket_GlobalBoss_Award& award);

private:
    void btnResult(pane::Object*);
    void showBoss(bool killed);

    pane::Weak<CTTFLabel> outcome_, damage_;
    pane::Weak<IconValueCtl> money_, prestige_;
    // Holds a single icon, put in by initAfterCreate.
    pane::Weak<CommonGrid> item_;
    // Refresh shows either killed_ or standing_, never both; view_ is where the boss is drawn.
    pane::Weak<pane::Node> killed_, standing_, view_;
    StandingFigure boss_;
};

} // namespace Hollowmere
