DIALOG(CFormationLayer, getFormationLayer, false)
OPENER(openFormationDialog, getFormationLayer, Fullscreen, kNoCorner, Guided)
