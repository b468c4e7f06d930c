DIALOG(CanDoLayer, getCanDoLayer, false, "ui/config/ui_config_cando.xml")
OPENER(openCanDODialog, getCanDoLayer, Fullscreen, kNoCorner, Unguided)

OPERATION(void btnDailyMissionCallback(pane::Object* = nullptr))
