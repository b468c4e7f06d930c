#include "Classes/UI/Dialog/can_do/dialogs.h"

#include "Classes/UI/Dialog/main_screen/dialog_catalogue.h"

namespace Hollowmere {

void DialogCatalogue::btnDailyMissionCallback(pane::Object*) {
    openCanDODialog();
}

} // namespace Hollowmere
