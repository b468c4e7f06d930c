#pragma once

#include <cstdint>

// Numbers of the home in data files and messages.

namespace Hollowmere {

enum HomeMainFuncClassify : int32_t {
    Home_Hall = 0, // its level limits the level of the others
    Home_Farm = 1,
    Home_Kitchen = 2,
    Home_SoulHouse = 3,
    Home_Workshop = 4,
    Home_Cemetery = 5,
    Home_Whole = 6, // in events that concern no single building
};

/** The functions of the buildings. The first six are the buildings themselves. */
enum HomeFuncClassify : int32_t {
    HomeFunc_Farm = 1,
    HomeFunc_Cooking = 2,
    HomeFunc_Skills = 5,
    HomeFunc_AwardRate = 6, // per cent more in the coin exchange
    HomeFunc_BuildTime = 7, // minutes of building that the workers accept before they sleep
    HomeFunc_Training = 8,  // training of a buddy
    HomeFunc_Fields = 10,
    HomeFunc_Hunting = 12,
    HomeFunc_Fishing = 13,         // free nets a day
    HomeFunc_ChickenCooldown = 14, // hours
    HomeFunc_FoodStore = 15,       // room for each food material
    HomeFunc_Raids = 16,           // raids on other kitchens
    HomeFunc_ChickenGold = 17,
    HomeFunc_SkySoul = 21,
    HomeFunc_EarthSoul = 22,
    HomeFunc_LifeSoul = 23,
    HomeFunc_SkySoul2 = 24, // second page of sky souls
    HomeFunc_BluePoint = 25,
    HomeFunc_YellowPoint = 26,
    HomeFunc_FireExp = 28,
    HomeFunc_GhostFire = 29,   // free speed-ups a day
    HomeFunc_FireTime = 30,    // duration of a training in seconds
    HomeFunc_ForgeStones = 32, // number a day
    HomeFunc_Crystals = 33,    // number a day
    HomeFunc_MineRate = 34,    // additional yield in per cent
    HomeFunc_None = 35,
};

/** Events at home. The same number is used for the request, the server's notice, the event and the
 *  check whether it is possible. */
enum HomeFuncEvent : int32_t {
    Home_BuildingRose = 0, // a building; value: its new level
    Home_NewDay = 1,
    Home_ChickenFed = 2, // value: number of feedings
    Home_FedChicken = 3, // the chicken of another player; name: that player
    Home_ChickenState = 5,
    Home_Fish = 6, // value: nets used
    Home_Hunt = 7,
    Home_ClearTrap = 8,
    Home_Plant = 9, // value: field and seed
    Home_Ripe = 10,
    Home_Harvest = 11,
    Home_NewField = 12,
    Home_RefreshSeed = 13,
    Home_Cook = 16,
    Home_CookDirectly = 17, // cooked for ingots without materials
    Home_Mine = 18,         // value: the bits and the bombings
    Home_ForgeStones = 19,
    Home_SkySoulPoint = 20, // point opened; value: its row
    Home_SkySoul2Point = 21,
    Home_SkySoul = 22,
    Home_BuyEarthSoul = 23,
    Home_EarthSoul = 24,
    Home_EarthSoulLevel = 25,
    Home_LifeSoulPull = 26, // result: 0 nothing, 1 a pair, 2 a triple; plus symbol * 16
    Home_PullLifeSouls = 27,
    Home_LifeSoulLevel = 29, // value: unit * 256 + level
    Home_LifeSoul = 30,
    Home_LifeSoulChances = 31,
    Home_FireLives = 32, // name: owner of the cemetery; events up to 47 are told by CemeteryChanged
    Home_GuestCame = 33,
    Home_FireEnds = 34,
    Home_ExpelGuest = 35,
    Home_GuestLeft = 36,
    Home_FireExp = 37,
    Home_FireLevel = 38,
    Home_GuestLevel = 39,
    Home_FireSaved = 40, // experience that was not collected yet
    Home_FireMinutes = 41,
    Home_GuestSaved = 42,
    Home_GuestMinutes = 43,
    Home_GuestSeconds = 44,
    Home_Phosphor = 45,   // free speed-ups
    Home_FireIngots = 46, // speed-ups for ingots used
    Home_FireGained = 47,
    Home_Queues = 48, // mask of busy queues; event: the timer that ended
    Home_SecondQueue = 50,
    Home_AvoidRaids = 51,
    Home_RaidsLeft = 52,
    Home_RaidTargets = 53,
    Home_Statistic = 54,     // value: kind of the statistic; change: the difference
    Home_TrainingBegan = 55, // value: row of the cost and row of the time
    Home_TrainingEnded = 56,
    Home_TrainingMinutes = 57,

    // Only used as arguments of CheckFuncAvailable
    HomeAsk_Queue1 = 58,
    HomeAsk_Queue2 = 59,
    HomeAsk_Fields = 60,
    HomeAsk_Hunting = 61,
    HomeAsk_Chicken = 62,
    HomeAsk_Fishing = 63,
    HomeAsk_SkySoul = 64,
    HomeAsk_EarthSoul = 65,
    HomeAsk_LifeSoul = 66,
    HomeAsk_Picking1 = 67,
    HomeAsk_Picking2 = 68,
    HomeAsk_Miners1 = 69,
    HomeAsk_Miners2 = 70,
    HomeAsk_Cooking = 71,
    HomeAsk_Raids = 72,
    HomeAsk_GhostFire = 73,
    HomeAsk_Training = 74,
};

enum FoodMaterialClassify : int32_t {
    Food_Water = 0,
    Food_Rice = 1,
    Food_Vegetables = 2,
    Food_Fish = 3,
    Food_Meat = 4,
    Food_Count = 5,
};

enum HomeKitchenEvent : int32_t { Kitchen_MaterialChanged = 0 };

} // namespace Hollowmere
