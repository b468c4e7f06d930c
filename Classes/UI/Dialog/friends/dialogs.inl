DIALOG(SocietyLayer, getSocietyLayer, false, "ui/config/society/ui_config_society.xml")

OPERATION(bool openSocietyDialog(int state, const XString& friendName,
                                 SocietyInteractiveClassify mode))
OPERATION(void btnScdbtnFriendCallback(pane::Object* = nullptr))
