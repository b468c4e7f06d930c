DIALOG(DungeonHellRoad, getDungeonHellRoad, false)

/** Downloads the required packs first. */
OPERATION(void btnScdDungeonHellRoadCallback(pane::Object* = nullptr))
