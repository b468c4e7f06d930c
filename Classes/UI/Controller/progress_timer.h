#pragma once

#include "Classes/UI/Controller/ui_tag.h"
#include "engine/progress.h"

namespace Hollowmere {

/** A progress bar of the layouts. */
class CProgressTimer : public pane::ProgressBar, public UITagProtocol {
public:
    /** `type` as ProgressBar::setLayoutType. */
    bool init(const char* path, int type, float percentage);
    /** Animates to it. A smaller percentage means the next level: the bar first fills up. */
    void growTo(float percentage);
};

} // namespace Hollowmere
