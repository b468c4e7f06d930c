DIALOG(DungeonSamsara, getDungeonSamsara, false)

/** First asks for the packs that it needs. */
OPERATION(void btnScdDungeonSamsaraCallback(pane::Object* = nullptr))
