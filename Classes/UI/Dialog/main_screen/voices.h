#pragma once

#include "Classes/application/dialogs.h"

namespace Hollowmere {

/** What tells the player something on the main screen. Only one of them should do so at a time; the
 *  table in the source says who waits for whom. */
enum class Voice {
    Story,
    Guide,
    Show, // turning reels, for example, whose result nobody may tell before they stop
    Dialog,
    Column,   // of buttons, which is unfolded below the upper ones
    Growth,   // everything that CMainGameFuncLayer shows
    NewLevel, // a part of it, also while it is about to come
    Sign,     // a part of it: a large effect or a new level
    Card,     // a part of it
    Gains,    // a part of it
    Flight,   // of the button of a new function
    Announcement,
    Timers,
    Notice,
    Answer, // a notice that follows a tap
    Arrow,  // shown for some seconds
    LastingArrow,
    Hint, // about the next foe in a valley
};

/** Whether it is this voice's turn: nobody speaks for whom it waits. Ask again in each frame. Gains
 *  that the player could read end for a message that he has not seen yet. */
bool takeTurn(Voice voice, CMainGameLayer* display = mainScreen());

} // namespace Hollowmere
