DIALOG(DungeonBanquet, getDungeonBanquet, false, "ui/config/ui_config_dungeon_banquet.xml")

/** First asks for the packs that it needs. */
OPERATION(void btnScdDungeonBanquetCallback(pane::Object* = nullptr))
