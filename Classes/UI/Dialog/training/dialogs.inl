DIALOG(CHomeBuddyTrainLayer, getBuddyTrainLayer, false,
       "ui/config/home/ui_config_home_buddy_train.xml")
OPENER(openBuddyTrainDialog, getBuddyTrainLayer, Fullscreen, kNoCorner, Guided)
