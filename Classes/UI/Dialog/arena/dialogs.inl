DIALOG(AthleticsLayer, getAthleticsLayer, false)

OPERATION(void btnScdAthleticsCallback(pane::Object* = nullptr))
