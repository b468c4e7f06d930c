DIALOG(RobSoulLayer, getRobSoulLayer, false)

OPERATION(void btnScdRobSoul(pane::Object* = nullptr))
