/*
 * Declares the dialog that pages through the ranks; while hidden it stays subscribed but ignores
 * changes, and it catches up when shown.
 */
#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/unit/hero_values.h"
#include "framework/delegate.h"

namespace Hollowmere {

class CMenuTTFLabel;
class CommonGrid;
class CTTFLabel;
class IconValueCtl;

/** The hero's rank as a leader of buddies, with its daily salary, and all ranks, three on a
 *  page. */
class BuddyRankLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    BuddyRankLayer() { m_nNewbieGuideId = 17; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    // Turns to the page of the next rank, so a page reached by scrolling is left.
    void refreshData();
    void OnScrollLayer(bool left);

private:
    // `end` is exclusive: 6 shows the ranks 3 to 5.
    void showRanks(int end);
    void CheckBorder();
    void VisibleBtnGetAnima(bool shown);
    void onBuddyRankChanged(SingleValueClassify kind, int, int, ValueChangedEvent);
    void onBuddyChanged(const std::shared_ptr<QVBuddyUnit>&, BuddyEvent, int);
    void btnGetGhostToServeCallback(pane::Object*);
    void btnLeftScrollCallback(pane::Object*) { OnScrollLayer(true); }
    void btnRightScrollCallback(pane::Object*) { OnScrollLayer(false); }

    int first_ = 0; // the first rank shown
    // These references to parts of the layout may be null, so code that calls a part directly
    // tests it first.
    pane::Weak<CommonGrid> ranks_;
    pane::Weak<pane::Node> left_, right_, waits_;
    pane::Weak<CTTFLabel> prestige_, name_;
    pane::Weak<IconValueCtl> salaryMoney_, salaryPrestige_;
    pane::Weak<CMenuTTFLabel> salary_;
    PYX::Subscription ofHero_, ofBuddies_;
};

} // namespace Hollowmere
