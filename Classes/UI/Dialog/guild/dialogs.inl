DIALOG(CGuildLayer, getGuildLayer, false)
OPENER(openGuildDialog, getGuildLayer, Fullscreen, kNoCorner, Unguided)
