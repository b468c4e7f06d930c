/*
 * Opens the society dialog, for callers that choose its state and mode, or from the friend button.
 */
#include "Classes/UI/Dialog/friends/society_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/unit/player_unit.h"

namespace Hollowmere {

bool DialogCatalogue::openSocietyDialog(int state, const XString& friendName,
                                        SocietyInteractiveClassify mode) {
    auto* society = getSocietyLayer();
    if (!society) return false;
    society->setInteractive(mode);
    society->setState(state);
    show(*society, Fullscreen, kNoCorner, Unguided);
    // Set after show, unlike mode and state; an empty name leaves the dialog's own.
    if (!friendName.IsEmpty()) society->setFriendName(friendName);
    display().openNewbieGuidLayer(society, true, 0, 0);
    return true;
}

void DialogCatalogue::btnScdbtnFriendCallback(pane::Object*) {
    const auto person = display().getInterestUnit().lock();
    // The name is passed on only for a player; for other units the dialog opens without one.
    const bool isPlayer = person && person->get_Classify() == Unit_Player;
    openSocietyDialog(0, isPlayer ? person->get_Name() : XString(), Society_NoVisit);
}

} // namespace Hollowmere
