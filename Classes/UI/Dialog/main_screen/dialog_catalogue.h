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
 * The getter of a dialog creates it on first use, still hidden. A closed dialog is released, unless
 * its row says `kept`. Openers return whether they have opened a dialog.
 *
 * Each feature lists its dialogs in the file dialogs.inl of its folder. The build joins these
 * files:
 *
 *   DIALOG(Class, getter, kept)
 *       Declares the getter. A kept dialog is not released when it is closed: it keeps its state.
 *   OPENER(opener, getter, way, corners, guide)
 *       Opens the dialog in the middle of the screen (Centred) or over all of it (Fullscreen).
 *       `corners` are the ScreenCorners that stay visible. Guided opens the dialog's pages for new
 *       players, too.
 *   OPERATION(declaration)
 *       Declares any other function of the feature, such as an opener with parameters. Its body is
 *       in the file openers.cpp of the folder. */
class DialogCatalogue : public ScreenCorners {
public:
    // CEquipLayer* getEquipLayer(bool onlyExisting = false); and so on. True creates no dialog.
#define DIALOG(Class, getter, kept) class Class* getter(bool onlyExisting = false);
// Declares bool openFormationDialog(); and so on.
#define OPENER(opener, getter, way, corners, guide) bool opener();
#define OPERATION(...) __VA_ARGS__;
#include "Classes/UI/Dialog/dialogs.inl"
#undef DIALOG
#undef OPENER
#undef OPERATION

    /** Releases a closed dialog, unless it is kept. */
    void removeExistLayer(pane::Node* dialog);
    /** Called when the player selects a character on the map: closes what covers it. */
    void CloseOtherUI();
    /** Whether the player has opened something that a character must not interrupt. */
    bool HasOtherUI();
    /** Called when the player walks: folds what replaced the list of quests. */
    void LookAtTown();
    /** Updates which characters the maps in dialogs show to the hero. */
    void FlushOpenMaps(const std::shared_ptr<QVHeroUnit>& hero);

    /** The player whose profile is being loaded; buddies and goods arrive one after the other. */
    std::shared_ptr<QVPlayerUnit> ViewedPlayer;
    /** Its answers name no player. If the next profile begins meanwhile, exactly one answer of the
     *  old one is still to come. */
    struct {
        bool isLoading = false;
        int lateAnswers = 0;
        uint32_t connection = 0;
    } Profile;
    WaitingPlayer WaitsForPlayer; // waits for the equipment of that player
    bool RobSoulOpen = false;     // the soul-robbing event is open

protected:
    DialogCatalogue() = default;
    ~DialogCatalogue() = default;

private:
    enum Way { Centred, Fullscreen };
    enum Guide { Unguided, Guided };

    CMainGameLayer& display(); // the main screen that contains this part
    template <class Dialog>
    Dialog* get(bool kept, bool onlyExisting);
    void show(CommonLayer& dialog, Way way, unsigned corners, Guide guide);
    /** A panel belongs to one dialog at a time: closes it together with its present dialog. */
    void freeSidePanels(KitbagMode next);
    void showBeside(SidePanel& panel, CommonLayer& partner);
    /** Calls `open` when the packs for heroes up to that level are installed. Asks the player to
     *  download them if necessary. */
    void whenLoaded(int level, std::function<void()> open);

    std::map<std::type_index, pane::Own<CommonLayer>> dialogs_; // by class
    pane::Own<CommonLayer> interactive_;
    _GUID lastStory_; // the script that was played last
};

} // namespace Hollowmere
