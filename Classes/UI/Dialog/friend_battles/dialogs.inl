DIALOG(DungeonFriendMap, getDungeonFriendMap, false)
DIALOG(DungeonFriend, getDungeonFriend, false)

OPERATION(void btnScdDungeonFriend(pane::Object* = nullptr))
