/*
 * Opens the talk window for a character, either with all it offers or with one quest. Both ways
 * share one InteractiveLayer, made on first use, which gets its content before it is put in the
 * centre.
 */
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/talks/interactive_layer.h"
#include "Classes/UI/Dialog/talks/mission_functions.h"

namespace Hollowmere {

/** The purse stays, because a quest that is handed in fills it. */
static constexpr unsigned kTalkCorners = ScreenCorners::kHeroPanel;

bool DialogCatalogue::showNpcInteraction(const std::shared_ptr<QVPopulaceUnit>& npc,
                                         bool missionsOnly) {
    auto* talk = getInteractiveLayer();
    if (!talk) return false;
    // A talk may still be open from an earlier call, so it is taken away when there is nobody to
    // talk to or, with missionsOnly, no quest to show.
    if (!npc || (missionsOnly && !talk->hasMissions(npc))) {
        display().popTopmostUI(talk);
        return false;
    }
    talk->setNpcUnit(npc);
    display().replaceCenterUI(talk, kTalkCorners);
    return true;
}

void DialogCatalogue::showMissionInteraction(const std::shared_ptr<QVPopulaceUnit>& npc,
                                             PopulaceFunction_Mission_Effector* mission) {
    if (auto* talk = getInteractiveLayer()) {
        talk->setNpcMission(npc, mission);
        display().replaceCenterUI(talk, kTalkCorners);
    }
}

InteractiveLayer* DialogCatalogue::getInteractiveLayer() {
    if (!interactive_) interactive_ = InteractiveLayer::create(&display());
    return static_cast<InteractiveLayer*>(interactive_.get());
}

} // namespace Hollowmere
