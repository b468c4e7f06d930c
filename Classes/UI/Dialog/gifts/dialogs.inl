DIALOG(CActivityListLayer, getActivityListLayer, true)
DIALOG(CLoginAwardLayer, getLoginAwardLayer, false)
DIALOG(CTotalLoginAwardLayer, getTotalLoginAwardLayer, false)
DIALOG(NewbieActivityTreasureBowlLayer, getNewbieActivityTreasureBowlLayer, false)
OPENER(openNewbicActivityTreasureBowlDialog, getNewbieActivityTreasureBowlLayer, Fullscreen,
       kNoCorner, Unguided)

/** On the page of that name, else on that of a kind, else on the first. */
OPERATION(bool openActivityListDialog(const char* name = nullptr, int kind = 0))
OPERATION(void btnLoginAwardCallback(pane::Object* = nullptr))
OPERATION(void btnTotalLoginAwardCallback(pane::Object* = nullptr))
/** What waits to be taken has changed. */
OPERATION(void showGiftMarks())
/** A step of the treasure bowl was paid back. */
OPERATION(void showTreasureReturn(int ingots))
OPERATION(void showTreasureTime())
OPERATION(void showTreasureRecords(const XString& records))
OPERATION(void showTreasureRecord(const XString& winner, int ingots))
