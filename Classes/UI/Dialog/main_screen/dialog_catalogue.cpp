/*
 * Creates the dialogs of the main screen on demand, keeps one of each class in a map, and opens,
 * closes and releases them. Getters and simple openers are generated at the end from dialogs.inl:
 * a getter calls get, and an opener passes the result to show, which pushes it onto the screen.
 * removeExistLayer takes a closed dialog out of the map, so that the next getter call builds a new
 * one. The other functions ask for existing dialogs only, so that checking or closing them doesn't
 * create any.
 */
#include "Classes/UI/Dialog/main_screen/dialog_catalogue.h"

#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/guide/newbie_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/application/content.h"
#include "Classes/application/lead_hero.h"
#include "Classes/subject/friend_battles_subject.h"
#include "framework/log.h"

#include <algorithm>

namespace Hollowmere {

// The cast is valid because this class is used as a base of CMainGameLayer; an object of any other
// kind must not get here.
CMainGameLayer& DialogCatalogue::display() {
    return static_cast<CMainGameLayer&>(*this);
}

template <class Dialog>
Dialog* DialogCatalogue::get(bool kept, bool onlyExisting) {
    // The lookup adds an empty entry for a class that is asked for the first time; an empty entry
    // counts as no dialog. The reference stays valid if other dialogs are added meanwhile, because
    // a std::map doesn't move its entries.
    pane::Own<CommonLayer>& known = dialogs_[typeid(Dialog)];
    if (known || onlyExisting) return static_cast<Dialog*>(known.get());
    display().forgetArrowTarget();
    auto* made = makeFromLayout<Dialog>(&display());
    if (!made) {
        PYX::Log("CMainGameLayer::createLayer() failed: cannot create Layer by path[%s]",
                 Dialog::kNeeds.source().c_str());
        // The entry is still empty, so the next call tries again.
        return nullptr;
    }
    // removeExistLayer reads this flag to decide whether the closed dialog leaves the map.
    made->m_bReleaseOnClose = !kept;
    made->setVisible(false);
    known = made;
    return made;
}

void DialogCatalogue::removeExistLayer(pane::Node* dialog) {
    const auto found = std::find_if(dialogs_.begin(), dialogs_.end(),
                                    [dialog](const auto& known) { return known.second == dialog; });
    if (found == dialogs_.end() || !found->second->m_bReleaseOnClose) return;
    // This has to be a copy, not a reference: erasing the entry destroys the pointer in it, and
    // the dialog is still needed for the two calls after that.
    const pane::Own<CommonLayer> closed = found->second;
    dialogs_.erase(found);
    closed->keepForThisFrame(); // the dialog may contain the button that closes it
    closed->removeFromParent();
}

void DialogCatalogue::show(CommonLayer& dialog, Way way, unsigned corners, Guide guide) {
    if (way == Fullscreen)
        display().pushFullscreenUI(&dialog, corners);
    else
        display().pushCenterUI(&dialog, corners);
    if (guide == Guided) display().openNewbieGuidLayer(&dialog, true, 0, 0);
}

// Closes the panels with their present dialogs, then sets the mode that showBeside reads, so it
// has to be called before showBeside.
void DialogCatalogue::freeSidePanels(KitbagMode next) {
    if (SidePanel* bag = getKitbagLayer(true)) bag->closeWithPartner();
    if (SidePanel* values = getRoleAttLayer(true)) values->closeWithPartner();
    GameDialogs::shared()->kitbagMode = next;
}

void DialogCatalogue::showBeside(SidePanel& panel, CommonLayer& partner) {
    panel.standBeside(partner, GameDialogs::shared()->kitbagMode);
    display().pushUI(&panel, kNoCorner, false);
}

void DialogCatalogue::whenLoaded(int level, std::function<void()> open) {
    GameContent::shared()->CheckAndDownloadAssemble(
        level, [this, open, player = WaitingPlayer(&display())](const XString&, bool ok) {
            // The answer may come when the player no longer waits for it, so this is checked
            // before anything on the screen is touched. If the packs are not available, `open` is
            // never called.
            if (!player.waits()) return;
            display().closeScdBtns(!ok);
            if (ok) open();
        });
}

void DialogCatalogue::CloseOtherUI() {
    // While the dialog of the global boss is visible, nothing is closed at all.
    if (auto* boss = getGlobalBossLayer(true); boss && boss->visible()) return;
    const bool talks = interactive_ && interactive_->visible();
    display().closeAllUI(!talks);
    // The corners are read after the dialogs have been closed; the mask takes the tool bars and
    // the mission tracker out of them and leaves the others as they are.
    display().showCorner(display().currentCorners() & ~(kBothToolBars | kMissionTracker), false);
    display().closeScdBtns(true);
}

bool DialogCatalogue::HasOtherUI() {
    const auto& all = display().children();
    // The guide is found by its type among the screen's children. Like the talk and the boss
    // dialog, it doesn't count as something the player has opened; the list holds null for those
    // that don't exist.
    const auto guide = std::ranges::find_if(
        all, [](const pane::Node* child) { return dynamic_cast<const CNewbieLayer*>(child); });
    return display().hasOthersThan(
        {interactive_.get(), getGlobalBossLayer(true), guide == all.end() ? nullptr : *guide});
}

void DialogCatalogue::LookAtTown() {
    for (const int main :
         {ToolBars::kRewardButton, ToolBars::kAthleticsButton, ToolBars::kTipsButton})
        if (display().secondBarOf(main)->isOpen())
            return display().setFuncBtnOpenOrCloseShowChat(false);
}

void DialogCatalogue::FlushOpenMaps(const std::shared_ptr<QVHeroUnit>& hero) {
    // A generic lambda, because the dialogs have different classes and share no more than
    // get_Map() here.
    const auto flush = [&](auto& dialog) {
        MainGameScene::FlushSingleSceneUnitVisible(hero, dialog.get_Map());
    };
    if (auto* dungeon = getDungeonLayer(true)) flush(*dungeon); // also below a fight's result
    if (auto* world = getBigMap(true); world && world->visible()) flush(*world);
    if (auto* map = getDungeonFriendMap(true); map && map->visible()) {
        flush(*map);
        // This map also needs its dungeon refreshed, from the hero's record of friend battles.
        map->FreshDungeon(heroSubject<QVFriendBattle>().get(), QVFriendBattle::kPassedCame);
    }
}

// The header includes the same list with macros that declare; here they define, so one row in
// dialogs.inl yields both. The template get has its body in this file, which is why the getters
// must be generated here, where the dialog classes are complete.
#define DIALOG(Class, getter, kept)                                                                \
    Class* DialogCatalogue::getter(bool onlyExisting) {                                            \
        return get<Class>(kept, onlyExisting);                                                     \
    }
// The getter is called without an argument and so creates the dialog if necessary; the opener
// returns false if that fails.
#define OPENER(opener, getter, way, corners, guide)                                                \
    bool DialogCatalogue::opener() {                                                               \
        auto* dialog = getter();                                                                   \
        if (dialog) show(*dialog, way, corners, guide);                                            \
        return dialog;                                                                             \
    }
// Expands to nothing, because these functions have their bodies elsewhere.
#define OPERATION(...)
#include "Classes/UI/Dialog/dialogs.inl"

} // namespace Hollowmere
