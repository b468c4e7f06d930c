DIALOG(DungeonSamsara, getDungeonSamsara, false, "ui/config/ui_config_dungeon_samsara.xml")

/** First asks for the packs that it needs. */
OPERATION(void btnScdDungeonSamsaraCallback(pane::Object* = nullptr))
