DIALOG(ChatLayer, getChatLayer, true, "ui/config/ui_config_chat.xml")
DIALOG(MainScreenChatLayer, getMainScreenChatLayer, true, "ui/config/ui_config_chat_mainscreen.xml")
DIALOG(SystemMsgLayer, getSystemMsgLayer, true, "ui/config/ui_config_chat_system.xml")
DIALOG(ChatPrivateLayer, getChatPrivateLayer, false, "ui/config/ui_config_chat_private.xml")

OPERATION(void openPrivateChatDialog(const XString& name))
