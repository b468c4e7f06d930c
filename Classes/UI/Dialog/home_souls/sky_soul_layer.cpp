/*
 * Shows the sky soul points on pages, adding a page when the next point to open lies on it,
 * together with the amount of sky souls and the gains. Showing the layer refreshes everything from
 * the home subject; after that, its events update the parts they concern. Points are numbered
 * through across all pages, so dividing by kPoints gives the page and the remainder the place on
 * it. The parts are weak and may be missing, so they are tested before use.
 */
#include "Classes/UI/Dialog/home_souls/sky_soul_layer.h"

#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/home_souls/sky_soul_page.h"
#include "Classes/UI/Dialog/home_souls/soul_gains.h"
#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/UI/Dialog/main_screen/leave_for.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/statistic_ctls.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/role_attributes.h"
#include "Classes/rules/home_souls_rules.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/subject/home_subject.h"
#include "engine/menu.h"
#include "framework/log.h"
#include "framework/translation.h"

namespace Hollowmere {

static constexpr int kPages = 14401;

// Ties the numbers and callback names in the layout file to members of this class; both sides must
// be changed together.
const LayoutNeeds CHomeSkySoulLayer::kNeeds =
    NeedsOf<CHomeSkySoulLayer>("ui/config/home/ui_config_home_skysoul.xml")
        .part(kPages, &CHomeSkySoulLayer::pages_)
        .part(14402, &CHomeSkySoulLayer::amount_)
        .part(14403, &CHomeSkySoulLayer::toEarthSouls_)
        .part(14404, &CHomeSkySoulLayer::toLifeSouls_)
        .part(14410, &CHomeSkySoulLayer::statistics_)
        .part(14420, &CHomeSkySoulLayer::spirit_)
        .callback("btnOpenEarthSoul", &CHomeSkySoulLayer::btnOpenEarthSoul)
        .callback("btnOpenLifeSoul", &CHomeSkySoulLayer::btnOpenLifeSoul);

// Returns true even if the pages or the home are missing: the layer then exists without
// subscriptions, and setVisible leaves it empty under the same conditions.
bool CHomeSkySoulLayer::initAfterCreate() {
    const auto home = heroSubject<QVHomeSubject>();
    if (!pages_) {
        PYX::Log("CHomeSkySoulLayer::initAfterCreate faild : cannot find node by tag[%d]", kPages);
        return true;
    }
    if (!home) return true;
    ofHome_ = home->HomeFuncChanged.subscribe({this, &CHomeSkySoulLayer::onHomeFuncChanged});
    if (const auto formations = leadHero()->get_Formation())
        ofFormations_ =
            formations->FormationChanged.subscribe({this, &CHomeSkySoulLayer::onFormationChanged});
    if (amount_) amount_->initData(ValueIcon_SkySoul, 0);
    return true;
}

void CHomeSkySoulLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    const auto home = heroSubject<QVHomeSubject>();
    // Nothing is refreshed on hiding. On showing, existing pages are updated first and missing
    // ones added afterwards.
    if (!visible || !home || !pages_) return;
    updatePages();
    addPages(*home);
    showWays(*home);
    if (amount_) amount_->setValue(home->GetSkySoulAmount());
    showStatistics(*home, false);
}

// Pages are found by tag, which addPages sets to the page index. Null if the page hasn't been
// added.
CHomeSkySoulUnitLayer* CHomeSkySoulLayer::pageAt(int index) const {
    return pages_ ? dynamic_cast<CHomeSkySoulUnitLayer*>(pages_->getPageByTag(index)) : nullptr;
}

void CHomeSkySoulLayer::addPages(const QVHomeSubject& home) {
    int point = home.GetNextPointIndex();
    // A negative index means that there is no next point, so the pages go up to the last point on
    // offer. If none is offered, point stays -1 and the loop adds nothing.
    if (point < 0) point = OfferedSkySoulPoints(home) - 1;
    // With 10 points per page, point 23 gives 2, so pages 0 to 2 are wanted.
    const int last = point / CHomeSkySoulUnitLayer::kPoints;
    bool added = false;
    for (int i = 0; point >= 0 && i <= last; ++i) {
        // Existing pages are kept, so this can be called after every change. A page that couldn't
        // be created is tried again on the next call.
        if (pageAt(i)) continue;
        XString path;
        path.Format("ui/config/home/ui_config_home_skysoul_unit%d.xml", i + 1);
        auto* page = UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<CHomeSkySoulUnitLayer>(
            path, nullptr);
        if (!page) {
            PYX::Log("create CHomeSkySoulUnitLayer failed from path[%s]", path.c_str());
            continue;
        }
        page->setPageIndex(i);
        pages_->addPage(page, pages_->getPageCounts(), i, false);
        added = true;
    }
    // Only a new page makes the view scroll; otherwise the player stays on the page he is looking
    // at.
    if (added) pages_->placePages(true, false, CommonPageScroll::kShowLast);
}

void CHomeSkySoulLayer::updatePages() {
    for (unsigned i = 0; pages_ && i < pages_->getPageCounts(); ++i)
        if (auto* page = dynamic_cast<CHomeSkySoulUnitLayer*>(pages_->getPage(i)))
            page->updatePointsShow();
}

void CHomeSkySoulLayer::showWays(const QVHomeSubject& home) {
    showWayTo(HomeFunc_EarthSoul, toEarthSouls_, home);
    showWayTo(HomeFunc_LifeSoul, toLifeSouls_, home);
}

void CHomeSkySoulLayer::showStatistics(const QVHomeSubject& home, bool flash) {
    showSoulGains(statistics_, home.get_SkySoulBD(), {}, spirit_.get(), flash);
}

void CHomeSkySoulLayer::onHomeFuncChanged(HomeMainFuncClassify, HomeFuncEvent event, int value,
                                          int change, const XString&, ValueChangedEvent) {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home) return;
    switch (event) {
    case Home_SkySoul:
        updatePages(); // the next star may be affordable now
        if (!amount_) break;
        amount_->setValue(value);
        // Blinks only when souls were spent, not when they were gained.
        if (change < 0) amount_->blink();
        break;
    case Home_SkySoulPoint:
        onPointOpened(*home, value);
        break;
    case Home_SkySoul2Point:
        // The second set counts from 0 again, so the size of the first is added: if that were 60,
        // value 5 would be point 65.
        onPointOpened(*home, FirstSkySoulPoints() + value);
        break;
    case Home_BuildingRose: // a higher level may open the second set
        showWays(*home);
        updatePages();
        addPages(*home);
        break;
    default:
        break;
    }
}

// The pages are refreshed before ShowPoint presents the new point. addPages comes last: with 10
// points per page, opening point 9 moves the next point to page 1, which is then added and
// scrolled to.
void CHomeSkySoulLayer::onPointOpened(const QVHomeSubject& home, int point) {
    showStatistics(home, true);
    updatePages();
    if (auto* page = pageAt(point / CHomeSkySoulUnitLayer::kPoints))
        page->ShowPoint(point % CHomeSkySoulUnitLayer::kPoints);
    addPages(home);
}

void CHomeSkySoulLayer::onFormationChanged(FormationEvent event, int place, int) {
    if (event != Formation_Learned) return;
    updatePages();
    const auto known = heroSubject<QVFormationSubject>();
    // The pages are updated even while the layer is hidden, but only a visible layer celebrates.
    // As size_t a negative place becomes huge and is rejected by the same comparison.
    if (!visible() || !known || size_t(place) >= known->get_Formations().size()) return;
    const FormationIntensifyAttribute& formation =
        *known->get_Formations()[size_t(place)]->Attribute;
    celebrate({.title = TR("学会新阵型"),
               .note = TR("到阵型里换上，今晚就能用"),
               .picture = formation.DescPath}); // with its name
}

void CHomeSkySoulLayer::btnOpenEarthSoul(pane::Object*) {
    // The lambda captures nothing and works only on the display it is given, so it doesn't depend
    // on this layer.
    leaveFor(this, [](CMainGameLayer& display) { display.openEarthSoulDialog(); });
}

void CHomeSkySoulLayer::btnOpenLifeSoul(pane::Object*) {
    leaveFor(this, [](CMainGameLayer& display) { display.openLifeSoulDialog(); });
}

} // namespace Hollowmere
