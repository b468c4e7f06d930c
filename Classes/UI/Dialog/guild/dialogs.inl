DIALOG(CGuildLayer, getGuildLayer, false, "ui/config/society/ui_config_guild.xml")
OPENER(openGuildDialog, getGuildLayer, Fullscreen, kNoCorner, Unguided)
