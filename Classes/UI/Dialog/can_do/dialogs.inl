DIALOG(CanDoLayer, getCanDoLayer, false)
OPENER(openCanDODialog, getCanDoLayer, Fullscreen, kNoCorner, Unguided)

OPERATION(void btnDailyMissionCallback(pane::Object* = nullptr))
