DIALOG(CActivityListLayer, getActivityListLayer, true)
DIALOG(CLoginAwardLayer, getLoginAwardLayer, false)
DIALOG(CTotalLoginAwardLayer, getTotalLoginAwardLayer, false)
DIALOG(NewbieActivityTreasureBowlLayer, getNewbieActivityTreasureBowlLayer, false)
OPENER(openNewbicActivityTreasureBowlDialog, getNewbieActivityTreasureBowlLayer, Fullscreen,
       kNoCorner, Unguided)

/** Selects the page by name, or else by kind, or else the first one. */
OPERATION(bool openActivityListDialog(const char* name = nullptr, int kind = 0))
OPERATION(void btnLoginAwardCallback(pane::Object* = nullptr))
OPERATION(void btnTotalLoginAwardCallback(pane::Object* = nullptr))
/** Updates the marks of awards that can be taken. */
OPERATION(void showGiftMarks())
/** Plays how the treasure bowl pays back; returns false if the player doesn't look at it. */
OPERATION(bool showTreasureReturn(int ingots))
OPERATION(void showTreasureTime())
OPERATION(void showTreasureRecords(const XString& records))
OPERATION(void showTreasureRecord(const XString& winner, int ingots))
