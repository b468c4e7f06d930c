#include "Classes/UI/Dialog/talks/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

bool DialogCatalogue::showNpcInteraction(const std::shared_ptr<QVPopulaceUnit>& npc,
                                         bool missionsOnly) {
    bool shown = false;
    with(getInteractiveLayer(), [&](auto& talk) {
        if (npc && (!missionsOnly || talk.hasMissions(npc))) {
            talk.setNpcUnit(npc);
            display().replaceCenterUI(&talk);
            shown = true;
        } else {
            display().popTopmostUI(&talk);
        }
    });
    return shown;
}

void DialogCatalogue::showMissionInteraction(const std::shared_ptr<QVPopulaceUnit>& npc,
                                             PopulaceFunction_Mission_Effector* mission) {
    with(getInteractiveLayer(), [&](auto& talk) {
        talk.setNpcMission(npc, mission);
        display().replaceCenterUI(&talk);
    });
}

InteractiveLayer* DialogCatalogue::getInteractiveLayer() {
    if (!interactive_) interactive_ = InteractiveLayer::create();
    return static_cast<InteractiveLayer*>(interactive_.get());
}

} // namespace Hollowmere
