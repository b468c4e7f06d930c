DIALOG(DailyMissionLayer, getDailyMissionLayer, false,
       "ui/config/ui_config_daily_mission_layer.xml")

OPERATION(void btnDailyMissionLayerCallback(pane::Object* = nullptr))
