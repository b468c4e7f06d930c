DIALOG(CActivityListLayer, getActivityListLayer, true, "ui/config/ui_config_activity_list.xml")
DIALOG(CLoginAwardLayer, getLoginAwardLayer, false, "ui/config/ui_config_login_award.xml")
DIALOG(CTotalLoginAwardLayer, getTotalLoginAwardLayer, false,
       "ui/config/ui_config_total_login_award.xml")
DIALOG(NewbieActivityTreasureBowlLayer, getNewbieActivityTreasureBowlLayer, false,
       "ui/config/newbie/ui_config_newbie_activity_treasurebowl_layer.xml")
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
