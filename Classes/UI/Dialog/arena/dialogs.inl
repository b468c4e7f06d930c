DIALOG(AthleticsLayer, getAthleticsLayer, false, "ui/config/ui_config_athletics_layer.xml")

OPERATION(void btnScdAthleticsCallback(pane::Object* = nullptr))
