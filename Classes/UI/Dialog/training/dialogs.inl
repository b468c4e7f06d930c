DIALOG(CHomeBuddyTrainLayer, getBuddyTrainLayer, false)
OPENER(openBuddyTrainDialog, getBuddyTrainLayer, Fullscreen, kNoCorner, Guided)
