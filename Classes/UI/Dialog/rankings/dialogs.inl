DIALOG(NewTopListLayer, getNewTopListLayer, false, "ui/config/ui_config_new_toplist.xml")
OPENER(openTopListDialog, getNewTopListLayer, Fullscreen, kNoCorner, Unguided)

OPERATION(void btnPaiHangBang(pane::Object* = nullptr))
