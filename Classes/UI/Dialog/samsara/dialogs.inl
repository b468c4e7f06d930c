DIALOG(DungeonSamsara, getDungeonSamsara, false)

/** Downloads the required packs first. */
OPERATION(void btnScdDungeonSamsaraCallback(pane::Object* = nullptr))
