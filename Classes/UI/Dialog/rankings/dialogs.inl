DIALOG(NewTopListLayer, getNewTopListLayer, false, "ui/config/ui_config_new_toplist.xml")
DIALOG(TopListLayer, getTopListLayer, false, "ui/config/ui_config_toplist_singlelist.xml")
OPENER(openTopListDialog, getNewTopListLayer, Fullscreen, kNoCorner, Unguided)
OPENER(openThreeTopListsDialog, getTopListLayer, Fullscreen, kNoCorner, Unguided)

OPERATION(void btnPaiHangBang(pane::Object* = nullptr))
