DIALOG(CHomeCemeteryLayer, getCemeteryLayer, false)
OPENER(openCemeteryDialog, getCemeteryLayer, Fullscreen, kChatAndTools, Guided)
