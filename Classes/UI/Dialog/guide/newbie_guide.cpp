#include "Classes/UI/Dialog/guide/newbie_guide.h"

#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/guide/newbie_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/missions/mission_track_layer.h"
#include "Classes/application/config.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/login.h"
#include "Classes/application/world.h"
#include "Classes/att/attribute_content.h"
#include "Classes/unit/hero_unit.h"
#include "framework/log.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

// Rows in the table of guides
constexpr int kScreenGuide = 0, kForgeGuide = 3, kFirstWinGuide = 44;

/** The hero's key in the profile; must not be translated. */
XString keyOf(const char* entry) {
    const auto hero = leadHero();
    XString key;
    key.Format("Guide/%s/%s", PYX::ProfileKey(hero ? hero->get_Name().c_str() : "").c_str(), entry);
    return key;
}

XString keyOf(int guide, const char* entry) {
    XString place;
    place.Format("newbie_%d/%s", guide, entry);
    return keyOf(place);
}

/** Stores the account beside the hero. A typed name may be secret, so the platform's name is
 *  used. */
void rememberAccount() {
    GameConfig* config = GameConfig::shared();
    const XString key = keyOf("account");
    const XString& account = GameLogin::shared()->get_PlatformAccountKey();
    if (!account.IsEmpty() && XString(config->get_Profile().FindAttribValueEx(key)).IsEmpty())
        config->set_ProfileText(key, account);
}

/** The guide of the forge has several parts; each is shown when the hero first needs it. Those that
 *  lead to another tab are for players who have not been there. */
int nextForgeGuide() {
    GameWorld& world = *GameWorld::shared();
    const auto hero = leadHero();
    constexpr int kBuddies = 49;
    if (!hero || hero->get_Buddies().empty()) return kForgeGuide;
    if (!NewbieGuide::hasSeenGuide(kBuddies)) return kBuddies;
    const auto isOpen = [&](Feature tab) {
        return world.checkMainBtnFuncOpen(functionOf(tab), false);
    };
    const struct {
        int guide;
        int ofTab; // the guide of the tab itself
        bool isOpen;
    } tabs[] = {{51, 4, isOpen(Feature::MagicEquipment)},
                {52, 59, isOpen(Feature::GhostSouls)},
                {50, 33, world.checkSpecFuncOpen(0, false)}};
    for (const auto& tab : tabs)
        if (tab.isOpen && !NewbieGuide::hasSeenGuide(tab.guide) &&
            !NewbieGuide::hasSeenGuide(tab.ofTab))
            return tab.guide;
    return kBuddies; // nothing new
}

} // namespace

CMainGameLayer& NewbieGuide::display() {
    return static_cast<CMainGameLayer&>(*this);
}

bool NewbieGuide::hasSeenGuide(int guide) {
    return GameConfig::shared()->get_ProfileNumber(keyOf(guide, "Value")) != 0;
}

void NewbieGuide::rememberSeen(int guide) {
    GameConfig* config = GameConfig::shared();
    config->set_ProfileText(keyOf(guide, "Value"), "1");
    if (const NewbieConfigAtt* row = RowOrLast(theAtt.NewbieConfigs, size_t(guide)))
        config->set_ProfileText(keyOf(guide, "Name"), row->Name);
    rememberAccount();
    config->saveProfile();
}

void NewbieGuide::explain(int guide) {
    openGuide(&display(), guide, true, 0, 0);
}

void NewbieGuide::openNewbieGuidLayer(CommonLayer* dialog, bool first, unsigned page,
                                      unsigned section) {
    if (!dialog) return closePage();
    openGuide(dialog, dialog->m_nNewbieGuideId, first, page, section);
}

void NewbieGuide::closePage() {
    const pane::Own<CommonLayer> closed = std::exchange(page_, nullptr);
    if (!closed) return;
    closed->keepForThisFrame();  // the closed dialog may contain the button that turned the page
    display().closeOnly(closed); // the next dialog may already be above it
    closed->removeFromParent();
}

void NewbieGuide::openGuide(CommonLayer* dialog, int guide, bool first, unsigned page,
                            unsigned section) {
    if (guide < 0 || size_t(guide) >= theAtt.NewbieConfigs.size()) return closePage();
    if (!first && isGuideOpen()) guide = guide_;
    if (first && guide == kForgeGuide && hasSeenGuide(guide)) guide = nextForgeGuide();
    const NewbieConfigAtt* row = RowOrLast(theAtt.NewbieConfigs, size_t(guide));
    if (!row || section >= row->Pages.size()) return;
    const auto& pages = row->Pages[section];
    if (page >= pages.size()) {
        if (isGuideOpen()) static_cast<CNewbieLayer*>(page_.get())->close();
        return;
    }
    closePage();
    const bool seen = hasSeenGuide(guide);
    if ((seen && first && page == 0) || pages[page].IsEmpty()) return;
    display().forgetArrowTarget();
    auto* made =
        UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<CNewbieLayer>(pages[page], &display());
    if (!made) {
        PYX::Log("CMainGameLayer::createLayer() failed: cannot create Layer by path[%s]",
                 pages[page].c_str());
        return;
    }
    made->setPage(dialog, page, section);
    page_ = made;
    guide_ = guide;
    display().pushCenterUI(made);
    if (page > 0) SecondTap::goOn();
    if (guide == kScreenGuide || guide == kFirstWinGuide) {
        // At once, else the list would slide in again with each page.
        if (auto* quests = display().getMissionTrackLayer(true)) quests->setHide(false, 0, false);
    }
    display().reorderChild(page_, kOnTop); // else the buttons in the corners could cover its words
    display().postponeSceneName();
    if (!seen && section == 0 && page + 1 == pages.size()) rememberSeen(guide);
}

} // namespace Hollowmere
