/*
 * Makes dialogs on demand, holds one per class in dialogs_ and gives them up when they are closed.
 * The getters generated from dialogs.inl go through get, the generated openers through show, and
 * both work on the main game layer that this object is a part of.
 */
#include "Classes/UI/Dialog/SceneMainGame/dialog_catalogue.h"

#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/SceneMainGame/dialogs.h"
#include "Classes/UI/Dialog/SceneMainGame/main_game_layer.h"
#include "framework/log.h"

#include <algorithm>

namespace Hollowmere {

CMainGameLayer& DialogCatalogue::display() {
    // The cast is valid only because a catalogue exists solely as the base of a CMainGameLayer.
    return static_cast<CMainGameLayer&>(*this);
}

template <class Dialog>
Dialog* DialogCatalogue::get(const char* layout, bool kept, bool onlyExisting) {
    // For a class that does not exist this branch is discarded at compile time, so its getter
    // still compiles and answers null.
    if constexpr (kExists<Dialog>) {
        pane::Own<CommonLayer>& known = dialogs_[typeid(Dialog)];
        // The lookup above leaves an empty entry for a class that was asked for but not made, so
        // an entry alone does not prove that there is a dialog.
        if (known || onlyExisting) return static_cast<Dialog*>(known.get());
        display().forgetArrowTarget();
        auto* made =
            UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<Dialog>(layout, &display());
        if (made) {
            made->m_bReleaseOnClose = !kept;
            made->setVisible(false);
            known = made;
            return made;
        }
        PYX::Log("CMainGameLayer::createLayer() failed: cannot create Layer by path[%s]", layout);
    }
    return nullptr;
}

void DialogCatalogue::removeExistLayer(pane::Node* dialog) {
    const auto found = std::find_if(dialogs_.begin(), dialogs_.end(),
                                    [dialog](const auto& known) { return known.second == dialog; });
    // A kept dialog stays in the map and in its parent, and the next call of its getter finds it
    // again.
    if (found == dialogs_.end() || !found->second->m_bReleaseOnClose) return;
    // Erasing the entry drops the map's reference, so this one keeps the dialog alive for the two
    // calls below.
    const pane::Own<CommonLayer> closed = found->second;
    dialogs_.erase(found);
    closed->keepForThisFrame(); // it may be one of its own buttons that closes it
    closed->removeFromParent();
}

void DialogCatalogue::show(CommonLayer& dialog, Way way, unsigned corners, Guide guide) {
    display().pushUI(&dialog, corners, way == Fullscreen);
    if (guide == Guided) display().openNewbieGuidLayer(&dialog, true, 0, 0);
}

void DialogCatalogue::freeSidePanels() {
    const auto free = [](SidePanel& panel) { panel.closeWithPartner(); };
    // With true no panel is made merely to be closed.
    with(getKitbagLayer(true), free);
    with(getRoleAttLayer(true), free);
}

void DialogCatalogue::showBeside(SidePanel& panel, CommonLayer& partner) {
    panel.standBeside(partner, GameDialogs::shared()->kitbagMode);
    display().pushUI(&panel, kNoCorner, false);
}

// dialogs.inl is expanded here with these two macros, so a new line there yields both the
// declaration in the header and the definition here.
#define DIALOG(Class, getter, kept, layout)                                                        \
    Class* DialogCatalogue::getter(bool onlyExisting) {                                            \
        return get<Class>(layout, kept, onlyExisting);                                             \
    }
#define OPENER(opener, getter, way, corners, guide)                                                \
    void DialogCatalogue::opener() {                                                               \
        with(getter(), [this](auto& dialog) { show(dialog, way, corners, guide); });               \
    }
#include "Classes/UI/Dialog/SceneMainGame/dialogs.inl"

} // namespace Hollowmere
