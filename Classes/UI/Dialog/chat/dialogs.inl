DIALOG(ChatLayer, getChatLayer, true)
DIALOG(MainScreenChatLayer, getMainScreenChatLayer, true)
DIALOG(SystemMsgLayer, getSystemMsgLayer, true)
DIALOG(ChatPrivateLayer, getChatPrivateLayer, false)

OPERATION(void openPrivateChatDialog(const XString& name))
