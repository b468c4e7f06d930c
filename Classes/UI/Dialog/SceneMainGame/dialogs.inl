// All dialogs of the main screen, a row each. Whoever includes this defines what he needs:
//
//   DIALOG(Class, getter, kept, layout)
//       A kept dialog stays, with its state, when it is closed; the others are made anew.
//   OPENER(opener, getter, way, corners, guide)
//       Opens the dialog as it is, in the middle (Centred) or over all others (Fullscreen). The
//       corners of the screen that stay are those of ScreenCorners. With a guide (Guided) its pages
//       for newbies come with it. Dialogs that have to be told something first are opened in
//       dialog_openers.cpp.
//
// A row counts as soon as the dialog's class exists: add its header to dialogs.h.

#ifndef DIALOG
#define DIALOG(Class, getter, kept, layout)
#endif
#ifndef OPENER
#define OPENER(opener, getter, way, corners, guide)
#endif

// Parts of the main screen itself, made with it
DIALOG(ChatLayer, getChatLayer, true, "ui/config/ui_config_chat.xml")
DIALOG(MainScreenChatLayer, getMainScreenChatLayer, true, "ui/config/ui_config_chat_mainscreen.xml")
DIALOG(SystemMsgLayer, getSystemMsgLayer, true, "ui/config/ui_config_chat_system.xml")
DIALOG(CTimePoolLayer, getTimePoolLayer, true, "ui/config/ui_config_timepool.xml")
DIALOG(CMissionTrackLayer, getMissionTrackLayer, true, "ui/config/ui_config_mission_track.xml")
DIALOG(SkyLampLayer, getSkyLampLayer, true, "ui/config/ui_config_sky_lamp.xml")

// The world and its fights
DIALOG(FightResultLayer, getFightResultLayer, false, "ui/config/ui_config_fight_result.xml")
DIALOG(BigMap, getBigMap, false, "ui/config/ui_config_bigmap.xml")
DIALOG(DungeonSelectLayer, getDungeonSelectLayer, false, "ui/config/ui_config_dungeon_select.xml")
DIALOG(DungeonLayer, getDungeonLayer, false, "ui/config/ui_config_dungeon.xml")
DIALOG(DungeonAttackLayer, getDungeonAttackLayer, false, "ui/config/ui_config_dungeon_attack.xml")
DIALOG(DungeonSweepLayer, getDungeonSweepLayer, false,
       "ui/config/ui_config_dungeon_attack_sweep.xml")
DIALOG(DungeonBanquet, getDungeonBanquet, false, "ui/config/ui_config_dungeon_banquet.xml")
DIALOG(DungeonHellRoad, getDungeonHellRoad, false, "ui/config/ui_config_dungeon_hellroad.xml")
DIALOG(DungeonSamsara, getDungeonSamsara, false, "ui/config/ui_config_dungeon_samsara.xml")
DIALOG(DungeonFriendMap, getDungeonFriendMap, false, "ui/config/ui_config_dungeon_friend_map.xml")
DIALOG(DungeonFriend, getDungeonFriend, false, "ui/config/ui_config_dungeon_friend.xml")
DIALOG(AthleticsLayer, getAthleticsLayer, false, "ui/config/ui_config_athletics_layer.xml")
DIALOG(NewTopListLayer, getNewTopListLayer, false, "ui/config/ui_config_new_toplist.xml")
DIALOG(RobSoulLayer, getRobSoulLayer, false, "ui/config/ui_config_robsoul.xml")
DIALOG(GlobalBossLayer, getGlobalBossLayer, false, "ui/config/ui_config_global_boss_layer.xml")
DIALOG(Match1v1Layer, getMatch1v1Layer, false, "ui/config/ui_config_match1v1.xml")
DIALOG(GuildWarLayer, getGuildWarLayer, false, "ui/config/ui_config_guild_war.xml")
OPENER(openTopListDialog, getNewTopListLayer, Fullscreen, kNoCorner, Unguided)

// Equipment and the team
DIALOG(CEquipLayer, getEquipLayer, false, "ui/config/equip/ui_config_equip.xml")
DIALOG(CKitbagLayer, getKitbagLayer, false, "ui/config/ui_config_kitbag.xml")
DIALOG(RoleAttLayer, getRoleAttLayer, false, "ui/config/ui_config_role_att.xml")
DIALOG(CTargetEquipLayer, getTargetEquipLayer, false, "ui/config/equip/ui_config_equip.xml")
DIALOG(CShopLayer, getShopLayer, false, "ui/config/ui_config_npcshop.xml")
DIALOG(CTreasureShopLayer, getTreasureShopLayer, false, "ui/config/ui_config_treasureshop.xml")
DIALOG(CFormationLayer, getFormationLayer, false, "ui/config/ui_config_formation.xml")
DIALOG(BuddyExchangeLayer, getBuddyExchangeLayer, false, "ui/config/ui_config_servant_exchange.xml")
DIALOG(BuddyRankLayer, getBuddyRankLayer, false, "ui/config/ui_config_buddy_rank.xml")
DIALOG(CBuddyInheritLayer, getBuddyInheritLayer, false, "ui/config/ui_config_buddy_inherit.xml")
DIALOG(FoodsLayer, getFoodsLayer, false, "ui/config/ui_config_foods.xml")
DIALOG(CEquipmentForgeLayer, getEquipForgeLayer, false,
       "ui/config/equip/ui_config_equipment_forge.xml")
DIALOG(CEquipmentGemLayer, getEquipGemLayer, false, "ui/config/equip/ui_config_equipment_gem.xml")
DIALOG(CMagicEquipLayer, getMagicEquipLayer, false,
       "ui/config/equip/ui_config_equipment_magicequip.xml")
DIALOG(GhostSoulLayer, getGhostSoulLayer, true, "ui/config/equip/ui_config_ghostsoul.xml")
DIALOG(GhostSoulConditionLayer, getGhostSoulConditionLayer, false,
       "ui/config/equip/ui_config_equip_ghostsoul_condition.xml")
DIALOG(GhostSoulOpenSlotLayer, getGhostSoulOpenSlotLayer, false,
       "ui/config/equip/ui_config_equip_ghostsoul_openslot.xml")
OPENER(openFormationDialog, getFormationLayer, Fullscreen, kNoCorner, Guided)
OPENER(openBuddyRankDialog, getBuddyRankLayer, Fullscreen, kNoCorner, Guided)
OPENER(openBuddyInheritDialog, getBuddyInheritLayer, Fullscreen, kNoCorner, Guided)
OPENER(openMagicEquipDialg, getMagicEquipLayer, Fullscreen, kNoCorner, Guided)
OPENER(openGhostsoulConditionDialog, getGhostSoulConditionLayer, Centred, kNoCorner, Unguided)
OPENER(openGhostsoulOpenSlotDialog, getGhostSoulOpenSlotLayer, Centred, kNoCorner, Unguided)

// The home
DIALOG(CHomeMainLayer, getHomeLayer, false, "ui/config/home/ui_config_home.xml")
DIALOG(CHomeFarmLayer, getFarmLayer, false, "ui/config/home/ui_config_home_farm.xml")
DIALOG(CHomeKitchenLayer, getKitchenLayer, false, "ui/config/home/ui_config_home_kitchen.xml")
DIALOG(CHomeKitchenRobLayer, getKitchenRobLayer, false,
       "ui/config/home/ui_config_home_kitchen_rob.xml")
DIALOG(CHomeMineFieldLayer, getMineFieldLayer, false, "ui/config/home/ui_config_home_minefield.xml")
DIALOG(CHomeSkySoulLayer, getSkySoulLayer, false, "ui/config/home/ui_config_home_skysoul.xml")
DIALOG(CHomeEarthSoulLayer, getEarthSoulLayer, false, "ui/config/home/ui_config_home_earthsoul.xml")
DIALOG(CHomeLifeSoulLayer, getLifeSoulLayer, false, "ui/config/home/ui_config_home_lifesoul.xml")
DIALOG(CHomeCemeteryLayer, getCemeteryLayer, false, "ui/config/home/ui_config_home_cemetery.xml")
DIALOG(CHomeSkillLayer, getSkillLayer, false, "ui/config/home/ui_config_home_skill.xml")
DIALOG(CHomeBuddyTrainLayer, getBuddyTrainLayer, false,
       "ui/config/home/ui_config_home_buddy_train.xml")
DIALOG(CoinExchangeLayer, getCoinExchangeLayer, false, "ui/config/ui_config_coin_exchange.xml")
OPENER(openHomeDialog, getHomeLayer, Fullscreen, kChatAndTools | kTimers, Guided)
OPENER(openKitchenRobDialog, getKitchenRobLayer, Fullscreen, kChatAndTools, Guided)
OPENER(openSkySoulDialog, getSkySoulLayer, Fullscreen, kNoCorner, Guided)
OPENER(openEarthSoulDialog, getEarthSoulLayer, Fullscreen, kNoCorner, Guided)
OPENER(openLifeSoulDialog, getLifeSoulLayer, Fullscreen, kNoCorner, Guided)
OPENER(openCemeteryDialog, getCemeteryLayer, Fullscreen, kChatAndTools, Guided)
OPENER(openBuddyTrainDialog, getBuddyTrainLayer, Fullscreen, kNoCorner, Guided)

// Missions and activities
DIALOG(CMissionLayer, getMissionLayer, false, "ui/config/ui_config_mission.xml")
DIALOG(ExpAccumulatorLayer, getExpAccumulatorLayer, false,
       "ui/config/ui_config_exp_accumulator.xml")
DIALOG(CanDoLayer, getCanDoLayer, false, "ui/config/ui_config_cando.xml")
DIALOG(DailyMissionLayer, getDailyMissionLayer, false,
       "ui/config/ui_config_daily_mission_layer.xml")
DIALOG(MissionAnimateLayer, getMissionAnimateLayer, false,
       "ui/config/ui_config_mission_animate_layer.xml")
DIALOG(CActivityListLayer, getActivityListLayer, true, "ui/config/ui_config_activity_list.xml")
DIALOG(CLoginAwardLayer, getLoginAwardLayer, false, "ui/config/ui_config_login_award.xml")
DIALOG(CTotalLoginAwardLayer, getTotalLoginAwardLayer, false,
       "ui/config/ui_config_total_login_award.xml")
DIALOG(NewbieActivityTreasureBowlLayer, getNewbieActivityTreasureBowlLayer, false,
       "ui/config/newbie/ui_config_newbie_activity_treasurebowl_layer.xml")
OPENER(openMissionDialog, getMissionLayer, Fullscreen, kNoCorner, Guided)
OPENER(openCanDODialog, getCanDoLayer, Fullscreen, kNoCorner, Unguided)
OPENER(openNewbicActivityTreasureBowlDialog, getNewbieActivityTreasureBowlLayer, Fullscreen,
       kNoCorner, Unguided)

// Friends, shops and the account
DIALOG(SocietyLayer, getSocietyLayer, false, "ui/config/society/ui_config_society.xml")
DIALOG(CGuildLayer, getGuildLayer, false, "ui/config/society/ui_config_guild.xml")
DIALOG(ChatPrivateLayer, getChatPrivateLayer, false, "ui/config/ui_config_chat_private.xml")
DIALOG(StoreLayer, getStoreLayer, true, "ui/config/ui_config_store.xml")
DIALOG(StoreComfirmLayer, getStoreComfirmLayer, true, "ui/config/ui_config_store_comfirm.xml")
DIALOG(ShareConfirmLayer, getShareConfirmLayer, false, "ui/config/ui_config_share.xml")
DIALOG(CNewVipLayer, getNewVipLayer, false, "ui/config/ui_config_new_vip.xml")
DIALOG(CNewChargeLayer, getNewChargeLayer, false, "ui/config/ui_config_new_charge.xml")
DIALOG(ChargeInputLayer, getChargeInputLayer, false, "ui/config/ui_config_charge_input.xml")
DIALOG(RedeemCodeLayer, getRedeemCodeLayer, false, "ui/config/ui_config_redeemcode.xml")
DIALOG(CSetUpLayer, getSetUpLayer, true, "ui/config/ui_config_set_up.xml")
OPENER(openGuildDialog, getGuildLayer, Fullscreen, kNoCorner, Unguided)
OPENER(openStoreComfirmDialog, getStoreComfirmLayer, Centred, kNoCorner, Unguided)
OPENER(openChargeInputDialog, getChargeInputLayer, Centred, kChatAndTools | kPanels, Unguided)
OPENER(openRedeemCodeDialog, getRedeemCodeLayer, Centred, kDefaultCorners, Unguided)
OPENER(openSetUpDialog, getSetUpLayer, Fullscreen, kNoCorner, Unguided)

#undef DIALOG
#undef OPENER
