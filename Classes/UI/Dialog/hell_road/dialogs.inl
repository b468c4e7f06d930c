DIALOG(DungeonHellRoad, getDungeonHellRoad, false, "ui/config/ui_config_dungeon_hellroad.xml")

/** First asks for the packs that it needs. */
OPERATION(void btnScdDungeonHellRoadCallback(pane::Object* = nullptr))
