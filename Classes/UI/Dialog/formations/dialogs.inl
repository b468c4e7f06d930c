DIALOG(CFormationLayer, getFormationLayer, false, "ui/config/ui_config_formation.xml")
OPENER(openFormationDialog, getFormationLayer, Fullscreen, kNoCorner, Guided)
