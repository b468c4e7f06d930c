// The features that the player opens from the main screen:
//
//   FEATURE(name, function, button, callback, opener)
//       `function` is the row of the table "main_btn_open_rule", which contains the conditions.
//       `button` is the tag of the button in the main screen's layout, and `callback` the name that
//       the layout gives to its callback. `opener` is a call of a member of CMainGameLayer.

// The bars
FEATURE(Role, 0, 4611, "btnRole", openRoleAttDialog())
FEATURE(Formation, 2, 4612, "btnFormation", openFormationDialog())
FEATURE(Bag, 1, 4613, "btnBag", openEquipKitbagDialog())
FEATURE(Forging, 3, 4615, "btnEqiupForge", openEquipForgeDialg(-1))
FEATURE(DrawSouls, 38, 4616, "btnJuHun", openJuHunDialog())
FEATURE(Missions, 14, 4651, "btnMission", openMissionDialog())
FEATURE(Settings, 15, 4652, "btnSetUp", openSetUpDialog())
FEATURE(CanDo, 22, 4653, "btnDailyMission", btnDailyMissionCallback())
FEATURE(UserCentre, 34, 4654, "btnUserCenter", ShowUserCenter())
// Treasures
FEATURE(Gems, 44, 4801, "btnEqiupGem", openEquipGemDialg(-1))
FEATURE(MagicEquipment, 4, 4802, "btnMagicEqiup", openMagicEquipDialg())
FEATURE(GhostSouls, 39, 4803, "btnGhostSoul", btnGhostSoul())
// Souls
FEATURE(SkySoul, 6, 4901, "btnSkySoul", openSkySoulDialog())
FEATURE(EarthSoul, 7, 4902, "btnEarthSoul", openEarthSoulDialog())
FEATURE(LifeSoul, 8, 4903, "btnLifeSoul", openLifeSoulDialog())
// People
FEATURE(Guild, 10, 5001, "btnGuild", openGuildDialog())
FEATURE(Friends, 11, 5002, "btnFriend", btnScdbtnFriendCallback())
FEATURE(Rankings, 27, 5003, "btnPaiHangBang", btnPaiHangBang())
// Always in view
FEATURE(Home, 16, 4200, "OpenHome", openHomeDialog())
FEATURE(Activities, 22, 4255, "btnActivityList", openActivityListDialog())
FEATURE(Store, 41, 4256, "btnStore", openStore())
FEATURE(TreasureBowl, 42, 4257, "btnNewbicActivityTreasure", openNewbicActivityTreasureBowlDialog())
FEATURE(BigMap, 17, 4258, "btnBigMap", openOrCloseBigMap(true))
// Rewards
FEATURE(LoginAward, 21, 5101, "loginaward", btnLoginAwardCallback())
FEATURE(DailyMissions, 13, 5102, "btnDailyMissionLayer", btnDailyMissionLayerCallback())
FEATURE(SkyLamps, 18, 5103, "skyLamp", btnskyLampCallback())
FEATURE(Hometown, 19, 5104, "hometown", btnScdbtnhometownCallback())
FEATURE(TotalLoginAward, 12, 5105, "btnTotalLoginaward", btnTotalLoginAwardCallback())
FEATURE(BuddyRank, 20, 5106, "btnBuddyRank", openBuddyRankDialog())
FEATURE(BuddySalary, 20, 5107, "BuddyReward", takeBuddySalary())
FEATURE(Experience, 32, 5108, "btnExp", btnExpCallback())
// Fights
FEATURE(Banquet, 26, 5301, "btnScdDungeonBanquet", btnScdDungeonBanquetCallback())
FEATURE(SoulRobbing, 29, 5302, "btnScdRobSoul", btnScdRobSoul())
FEATURE(FriendBattles, 24, 5303, "btnScdDungeonFriend", btnScdDungeonFriend())
FEATURE(Arena, 31, 5304, "btnScdAthletics", btnScdAthleticsCallback())
FEATURE(Samsara, 23, 5305, "btnScdDungeonSamsara", btnScdDungeonSamsaraCallback())
FEATURE(HellRoad, 25, 5306, "btnScdDungeonHellRoad", btnScdDungeonHellRoadCallback())
FEATURE(WorldBoss, 28, 5307, "btnScdGlobalBoss", btnScdGlobalBossCallback())
FEATURE(Match1v1, 30, 5308, "btnScdMatch1v1", btnScdMatch1v1())
FEATURE(GuildWar, 40, 5309, "btnScdGuildWar", btnScdGuildWar())

#undef FEATURE
