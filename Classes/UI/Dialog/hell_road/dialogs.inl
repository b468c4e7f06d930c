DIALOG(DungeonHellRoad, getDungeonHellRoad, false)

/** First asks for the packs that it needs. */
OPERATION(void btnScdDungeonHellRoadCallback(pane::Object* = nullptr))
