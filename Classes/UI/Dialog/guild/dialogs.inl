DIALOG(CGuildLayer, getGuildLayer, false)
OPENER(openGuildDialog, getGuildLayer, Fullscreen, kNoCorner, Unguided)
/** On the page of activities, if the hero is in a guild. */
OPERATION(void openGuildActivities())
