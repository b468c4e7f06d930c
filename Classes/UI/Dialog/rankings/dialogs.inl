DIALOG(NewTopListLayer, getNewTopListLayer, false)
DIALOG(TopListLayer, getTopListLayer, false)
OPENER(openTopListDialog, getNewTopListLayer, Fullscreen, kNoCorner, Unguided)
OPENER(openThreeTopListsDialog, getTopListLayer, Fullscreen, kNoCorner, Unguided)

OPERATION(void btnPaiHangBang(pane::Object* = nullptr))
