DIALOG(SkyLampLayer, getSkyLampLayer, true, "ui/config/ui_config_sky_lamp.xml")

OPERATION(void btnskyLampCallback(pane::Object* = nullptr))
