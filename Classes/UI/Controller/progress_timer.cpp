/*
 * Sets up a bar from a picture and animates it to new percentages.
 */
#include "Classes/UI/Controller/progress_timer.h"

#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

namespace Hollowmere {

bool CProgressTimer::init(const char* path, int type, float percentage) {
    ProgressBar::init(pane::Sprite::create(path));
    setLayoutType(type);
    setPercentage(percentage);
    return true;
}

void CProgressTimer::growTo(float wanted) {
    // The margin keeps rounding from counting as a new level. From 80 to 30, the bar fills to 100
    // in one second and then grows from 0 to 30 in another.
    const bool levelGained = percentage() > wanted + 0.01f;
    stopAllMotions();
    if (levelGained)
        run(pane::Sequence::create({pane::progressTo(1, 100), pane::progressFromTo(1, 0, wanted)}));
    else
        run(pane::progressTo(1, wanted));
}

} // namespace Hollowmere
