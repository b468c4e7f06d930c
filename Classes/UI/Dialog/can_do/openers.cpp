/*
 * Passes the button's callback on to `openCanDODialog`, whatever object sent it.
 */
#include "Classes/UI/Dialog/main_screen/dialog_catalogue.h"

namespace Hollowmere {

void DialogCatalogue::btnDailyMissionCallback(pane::Object*) {
    openCanDODialog();
}

} // namespace Hollowmere
