#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Dialog/main_screen/dialog_stack.h"
#include "Classes/UI/Forward.h"
#include "Classes/att/Forward.h"
#include "Classes/subject/Forward.h"
#include "Classes/unit/Forward.h"
#include "framework/guid.h"
#include "framework/reference.h"

#include <functional>
#include <map>
#include <memory>
#include <typeindex>
#include <vector>

namespace Hollowmere {

class BuyFromStore;
class CMainGameLayer;
class InteractiveLayer;
class SidePanel;
class PopulaceFunction_Shop_Effector;
enum HomeFuncClassify : int32_t;
enum KitbagMode : int;
enum MineralClassify : int32_t;
enum SocietyInteractiveClassify : int32_t;

/** The part of the main screen that makes the dialogs and opens them.
 *
 * A dialog is made when it is first asked for, and stays hidden until it is opened. When it is
 * closed it goes, but for a few that are kept. Openers tell whether they opened something.
 *
 * The folder of each feature lists its dialogs in its dialogs.inl, which the build puts together:
 *
 *   DIALOG(Class, getter, kept)
 *       A kept dialog stays, with its state, when it is closed; the others are made anew.
 *   OPENER(opener, getter, way, corners, guide)
 *       Opens the dialog as it is, in the middle (Centred) or over all others (Fullscreen). The
 *       corners of the screen that stay are those of ScreenCorners. With a guide (Guided) its pages
 *       for newbies come with it.
 *   OPERATION(declaration)
 *       What else the feature offers, such as an opener that first tells its dialog something. It
 *       is written in the folder's openers.cpp. */
class DialogCatalogue : public ScreenCorners {
public:
    // CEquipLayer* getEquipLayer(bool onlyExisting = false); and so on. With true it is not made.
#define DIALOG(Class, getter, kept) class Class* getter(bool onlyExisting = false);
// bool openFormationDialog(); and so on.
#define OPENER(opener, getter, way, corners, guide) bool opener();
#define OPERATION(...) __VA_ARGS__;
#include "Classes/UI/Dialog/dialogs.inl"
#undef DIALOG
#undef OPENER
#undef OPERATION

    /** Lets go of a dialog that has been closed, unless it is kept. */
    void removeExistLayer(pane::Node* dialog);
    /** Clears the view of the map, when the player selects somebody there. */
    void CloseOtherUI();
    /** Folds away what had taken the place of the list of quests, when the player walks on. */
    void LookAtTown();
    /** Shows who is there for the hero now on the maps in dialogs. */
    void FlushOpenMaps(const std::shared_ptr<QVHeroUnit>& hero);

    /** Whom the player looks at; buddies and goods come one after the other. */
    std::shared_ptr<QVPlayerUnit> ViewedPlayer;
    WaitingPlayer WaitsForPlayer; // for the equipment of that one
    bool RobSoulOpen = false;     // souls can be fought for now

protected:
    DialogCatalogue() = default;
    ~DialogCatalogue() = default;

private:
    enum Way { Centred, Fullscreen };
    enum Guide { Unguided, Guided };

    CMainGameLayer& display(); // of which this is a part
    template <class Dialog>
    Dialog* get(bool kept, bool onlyExisting);
    void show(CommonLayer& dialog, Way way, unsigned corners, Guide guide);
    /** A panel stands beside one dialog at a time: closes it with the one that has it now, for the
     *  next one. */
    void freeSidePanels(KitbagMode next);
    void showBeside(SidePanel& panel, CommonLayer& partner);
    /** Calls once the packs are here that heroes need up to that level, if the player loads them.
     */
    void whenLoaded(int level, std::function<void()> open);

    std::map<std::type_index, pane::Own<CommonLayer>> dialogs_; // by their class
    pane::Own<CommonLayer> interactive_;
};

} // namespace Hollowmere
