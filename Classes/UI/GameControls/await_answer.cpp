/*
 * Keeps a dialog's wait as a tagged motion on the dialog itself, so no other state has to record
 * whether it is waiting.
 */
#include "Classes/UI/GameControls/await_answer.h"

#include "Classes/netpkt/keep_alive.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

namespace Hollowmere {

static constexpr int kWaiting = 9001; // tag of a motion

void awaitAnswer(pane::Node& dialog, pane::Link<> giveUp, float patience) {
    // Ends an earlier wait first; otherwise its giveUp would still come at the old time.
    answerCame(dialog);
    dialog.run(pane::Sequence::create({pane::delay(patience), pane::call(giveUp)}))
        ->setTag(kWaiting);
}

void awaitAnswerOrRefusal(pane::Node& dialog, pane::Link<> giveUp, float patience) {
    awaitAnswer(dialog, giveUp, patience);
    WhenAllIsAnswered([waiting = pane::Weak<pane::Node>(&dialog),
                       wait = pane::Weak<pane::Motion>(dialog.motionByTag(kWaiting)), giveUp] {
        // The answer has ended this wait, and another one may have begun.
        if (!waiting || !wait || waiting->motionByTag(kWaiting) != wait.get()) return;
        // Must precede giveUp: a new wait started in there would otherwise be ended at once.
        answerCame(*waiting.get());
        if (giveUp) giveUp();
    });
}

bool awaitsAnswer(const pane::Node& dialog) {
    return dialog.motionByTag(kWaiting);
}

void answerCame(pane::Node& dialog) {
    dialog.stopMotionByTag(kWaiting);
}

} // namespace Hollowmere
