DIALOG(DailyMissionLayer, getDailyMissionLayer, false)

OPERATION(void btnDailyMissionLayerCallback(pane::Object* = nullptr))
