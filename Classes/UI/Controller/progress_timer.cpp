#include "Classes/UI/Controller/progress_timer.h"

namespace Hollowmere {

bool CProgressTimer::init(const char* path, int type, float percentage) {
    ProgressBar::init(pane::Sprite::create(path));
    setLayoutType(type);
    setPercentage(percentage);
    return true;
}

} // namespace Hollowmere
