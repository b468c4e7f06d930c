DIALOG(DungeonBanquet, getDungeonBanquet, false)

/** Downloads the required packs first. */
OPERATION(void btnScdDungeonBanquetCallback(pane::Object* = nullptr))
