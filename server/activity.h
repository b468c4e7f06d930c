#pragma once

#include <cstddef>
#include <cstdint>

namespace peers {

/** Actions for which heroes are rewarded; the client's activities are pages of gifts. The daily
 *  missions use these numbers; the client uses them to open the place for the action. */
enum class Activity : uint8_t {
    Harvest = 1,
    Hunt = 2,
    Fish = 3,
    FeedChicken = 4,
    RaidKitchen = 5,
    GatherGhostFire = 6,
    FightInArena = 7,
    RobSoul = 8,
    WinInDungeon = 9, // counted with the record of the beaten enemy
    DineAtBanquet = 10,
    FightForFriend = 11,
    RestoreStamina = 12, // in any way, or left from the day before
    TradeWithHometown = 13,
    TakeSalary = 14,
    Mine = 15,
    BuyTreasure = 16,
    GiveToGuild = 17,
    DrawGuildLottery = 18,
    CelebrateWithGuild = 19,
    FightWorldBoss = 20,
    Forge = 21,
    Cook = 22,
    DrawEarthSoul = 23,
    DrawLifeSoul = 24,
    WalkHellRoad = 25,
    ClimbSamsara = 26,
    DrawGhostSoul = 27,
};
constexpr size_t kActivities = 28;

} // namespace peers
