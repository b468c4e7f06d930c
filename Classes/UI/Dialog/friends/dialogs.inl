DIALOG(SocietyLayer, getSocietyLayer, false)

OPERATION(bool openSocietyDialog(int state, const XString& friendName,
                                 SocietyInteractiveClassify mode))
OPERATION(void btnScdbtnFriendCallback(pane::Object* = nullptr))
