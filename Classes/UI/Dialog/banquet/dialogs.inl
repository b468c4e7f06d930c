DIALOG(DungeonBanquet, getDungeonBanquet, false)

/** First asks for the packs that it needs. */
OPERATION(void btnScdDungeonBanquetCallback(pane::Object* = nullptr))
