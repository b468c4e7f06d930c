/*
 * Declares the full-screen layer that shows sky souls and leads to the earth and life souls. The
 * layout table kNeeds fills the weak members, initAfterCreate subscribes to the home and the
 * formations, and setVisible and the event handlers then keep the parts up to date.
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
class CHomeSkySoulUnitLayer;
class CommonPageScroll;
class IconValueCtl;
class QVHomeSubject;
// Can be declared without its values because its underlying type is fixed; it must be the same as
// in the definition.
enum FormationEvent : int32_t;

/** The map of sky souls: constellations. The next one appears when all points of the previous one
 *  are open. */
class CHomeSkySoulLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    CHomeSkySoulLayer() { m_nNewbieGuideId = 5; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

private:
    void btnOpenEarthSoul(pane::Object*);
    void btnOpenLifeSoul(pane::Object*);
    void onHomeFuncChanged(HomeMainFuncClassify building, HomeFuncEvent event, int value,
                           int change, const XString&, ValueChangedEvent);
    void onFormationChanged(FormationEvent event, int, int);
    // The point is counted across both sets, not within a page.
    void onPointOpened(const QVHomeSubject& home, int point);
    /** Adds the pages up to the constellation of the next point. */
    void addPages(const QVHomeSubject& home);
    void updatePages();
    void showWays(const QVHomeSubject& home);
    // flash is true after a point was opened and false when the layer is merely shown.
    void showStatistics(const QVHomeSubject& home, bool flash);
    CHomeSkySoulUnitLayer* pageAt(int index) const;

    // Null until the layout has filled them, and also if it lacks the part.
    pane::Weak<CommonPageScroll> pages_;
    pane::Weak<IconValueCtl> amount_;
    pane::Weak<pane::MenuItem> toEarthSouls_, toLifeSouls_;
    std::array<pane::Weak<BDValueCtl>, 10> statistics_;
    pane::Weak<pane::Node> spirit_;
    PYX::Subscription ofHome_, ofFormations_;
};

} // namespace Hollowmere
