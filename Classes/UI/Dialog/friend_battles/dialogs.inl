DIALOG(DungeonFriendMap, getDungeonFriendMap, false, "ui/config/ui_config_dungeon_friend_map.xml")
DIALOG(DungeonFriend, getDungeonFriend, false, "ui/config/ui_config_dungeon_friend.xml")

OPERATION(void btnScdDungeonFriend(pane::Object* = nullptr))
