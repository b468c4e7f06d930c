DIALOG(SkyLampLayer, getSkyLampLayer, true)

OPERATION(void btnskyLampCallback(pane::Object* = nullptr))
