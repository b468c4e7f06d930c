DIALOG(RobSoulLayer, getRobSoulLayer, false, "ui/config/ui_config_robsoul.xml")

OPERATION(void btnScdRobSoul(pane::Object* = nullptr))
