/*
 * Declares the dialog in which the hero raises and buys earth souls. Its widgets are weak members
 * that kNeeds ties to the layout, so code must allow for each of them being null. The show methods
 * take the QVHomeSubject they read from, which leaves the subscription as the only link to the
 * subject that is stored here.
 */
#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/rules/home_functions.h"
#include "Classes/unit/hero_values.h"
#include "framework/delegate.h"
#include "framework/xstring.h"

#include <array>

namespace pane {
class MenuItem;
}

namespace Hollowmere {

class BDValueCtl;
class CMenuTTFLabel;
class CTTFLabel;
class IconValueCtl;
class ImageButton;
class QVHomeSubject;

/** Earth souls: points that improve the team, eight for each order, and the offers of the day.
 *  Offer n has the amount 14810 + n, the price 14820 + n and the button 14830 + n. */
class CHomeEarthSoulLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    CHomeEarthSoulLayer() { m_nNewbieGuideId = 6; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

private:
    void btnUpLev(pane::Object*);
    void btnBuy(pane::Object* button);
    void btnOpenSkySoul(pane::Object*);
    void btnOpenLifeSoul(pane::Object*);
    void onHomeFuncChanged(HomeMainFuncClassify, HomeFuncEvent event, int value, int change,
                           const XString&, ValueChangedEvent);
    void showWays(const QVHomeSubject& home);
    void showNextPrice(const QVHomeSubject& home);
    // flash is false when the dialog opens and true after a new level.
    void showPoints(const QVHomeSubject& home, bool flash);
    // Levels count from 1 here, while light takes an index from 0.
    void celebrateLevel(int level);
    void light(size_t point, bool lit);
    void showAmounts(const QVHomeSubject& home);
    void showCost(int place, CMenuTTFLabel& button);
    void showOffers(const QVHomeSubject& home);

    pane::Weak<CTTFLabel> order_;
    pane::Weak<IconValueCtl> amount_, price_;
    pane::Weak<BDValueCtl> gain_;
    pane::Weak<pane::MenuItem> raise_, toLifeSouls_;
    // The size of this array is also the number of levels in an order, so changing it changes how
    // levels are split into orders and points.
    std::array<pane::Weak<ImageButton>, 8> points_;
    std::array<pane::Weak<BDValueCtl>, 13> statistics_;
    pane::Weak<pane::Node> spirit_;
    PYX::Subscription ofHome_;
};

} // namespace Hollowmere
