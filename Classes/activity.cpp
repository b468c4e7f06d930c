/*
 * Hands out the installed Activity, or a built-in one while none is installed.
 */
#include "Classes/activity.h"

namespace Hollowmere {

namespace {
Activity none;
Activity* installed = &none;
} // namespace

Activity& Activity::shared() {
    return *installed;
}

void Activity::install(Activity* activity) {
    installed = activity ? activity : &none;
}

} // namespace Hollowmere
