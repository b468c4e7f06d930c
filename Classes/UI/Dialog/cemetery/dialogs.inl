DIALOG(CHomeCemeteryLayer, getCemeteryLayer, false, "ui/config/home/ui_config_home_cemetery.xml")
OPENER(openCemeteryDialog, getCemeteryLayer, Fullscreen, kChatAndTools, Guided)
