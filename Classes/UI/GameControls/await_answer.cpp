#include "Classes/UI/GameControls/await_answer.h"

#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

namespace Hollowmere {

static constexpr int kWaiting = 9001; // tag of a motion

void awaitAnswer(pane::Node& dialog, pane::Link<> giveUp, float patience) {
    answerCame(dialog);
    dialog.run(pane::Sequence::create({pane::delay(patience), pane::call(giveUp)}))
        ->setTag(kWaiting);
}

bool awaitsAnswer(const pane::Node& dialog) {
    return dialog.motionByTag(kWaiting);
}

void answerCame(pane::Node& dialog) {
    dialog.stopMotionByTag(kWaiting);
}

} // namespace Hollowmere
