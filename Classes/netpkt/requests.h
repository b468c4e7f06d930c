#pragma once

#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/home_records.h"
#include "Classes/netpkt/session_records.h"
#include "Classes/netpkt/store_records.h"

namespace Hollowmere {

void SendRequest(uint16_t id, const NetPacket& record);

/** One request: its number and the record that goes with it. Calling it sends it, and is true:
 *
 *      return canEat() && Request::FeedChicken(name);
 *
 * The server's answer of the same number may be another record: those stand in dispatch.cpp. */
template <class Record>
struct RequestOf {
    uint16_t id;

    template <class... Values>
    bool operator()(const Values&... values) const {
        SendRequest(id, Record(values...));
        return true;
    }
    bool operator()(const Record& record) const {
        SendRequest(id, record);
        return true;
    }
};

namespace Request {

using Plain = RequestOf<NetPacket_Null>;
using Number = RequestOf<NetPacket_Int>;
using TwoNumbers = RequestOf<NetPacket_IntInt>;
using Name = RequestOf<NetPacket_String>;
using NumberAndName = RequestOf<NetPacket_IntString>;

inline constexpr RequestOf<NetPacket_Msg> Talk{56};

// Home
inline constexpr Number RaiseBuilding{90};
inline constexpr TwoNumbers Home{91}; // a HomeFuncEvent and its argument
inline constexpr Name FeedChicken{92};
inline constexpr RequestOf<NetPacket_HomeFarmland> Farmland{93};
inline constexpr Number RobKitchen{95};
inline constexpr Name FriendKitchen{96};
inline constexpr NumberAndName Cemetery{99}; // a HomeFuncEvent and a player
inline constexpr RequestOf<NetPacket_BuddyTrain> TrainBuddy{104};

// Friends
inline constexpr Name AddFriend{124};
inline constexpr Name RemoveSociety{125};
inline constexpr Name AddToBlackList{126};

// Dungeons with rules of their own
inline constexpr Plain EatNextDish{131};
inline constexpr Plain ResetDinner{132};
inline constexpr TwoNumbers BuyAtBanquet{133};
inline constexpr Plain NextTable{134};
inline constexpr Plain NextHurdles{137};
inline constexpr TwoNumbers BuyInHell{138};
inline constexpr Number SamsaraStep{139};
inline constexpr Plain FriendBattleFriends{145};
inline constexpr RequestOf<NetPacket_FriendBattle_StartBattle> FriendBattle{146};

/** For a bare place of a unit: its index and the slot. */
inline constexpr TwoNumbers BuyEquipment{164};

// The buddy rank
inline constexpr Plain TakeSalary{135};
inline constexpr Plain RaiseBuddyRank{136};

// Sky lamps
inline constexpr Plain BlowSkylamp{140};
inline constexpr Plain DoubleSkylamp{141};
inline constexpr Number FlipSkylampCard{142};
inline constexpr Plain SkylampCards{143};
inline constexpr Plain SkylampTurns{144};

// Once a day
inline constexpr Plain ExchangeCoins{149};
inline constexpr Plain GatherExperience{152};
inline constexpr Plain DailyMissions{239};
inline constexpr Number DailyMissionAward{241};

// The arena
inline constexpr Plain ArenaOpponents{155};
inline constexpr Number ArenaChallenge{156};
inline constexpr Plain EndArenaCooldown{157};
inline constexpr Plain BuyArenaChallenge{158};
inline constexpr Plain ArenaHistory{159};
inline constexpr Number BuyInArena{161}; // a line of its shop
inline constexpr Number Rankings{168};   // a kind of ranking
inline constexpr RequestOf<NetPacket_Guid> OldBattle{243};

// Guilds
inline constexpr Name FoundGuild{169};
inline constexpr TwoNumbers GuildList{171}; // the stamp of the list, and the first row
inline constexpr Plain LeaveGuild{174};
inline constexpr Plain DismissGuild{177};
inline constexpr Name ApplyToGuild{178};
inline constexpr Name CancelGuildApplication{180};

// Souls that players rob each other of
inline constexpr Plain RobbingTargets{206};
inline constexpr Number RobSouls{207}; // of a target, by its index
inline constexpr Number InspireRobber{209};
inline constexpr Plain BuyRobbery{214};
inline constexpr Number RefreshTarget{217}; // by its index
inline constexpr Plain RobberiesLeft{218};

// The world boss
inline constexpr Plain EnterBossMap{222};
inline constexpr Plain LeaveBossMap{229};
inline constexpr Plain BossInfo{223};
inline constexpr Plain BossInspire{224};
inline constexpr Plain BossRevive{228};

// Tournaments
inline constexpr Plain EnterMatch{244};
inline constexpr Plain MatchTeams{246};
inline constexpr Number MatchRecord{247}; // the round * 256 + the match
inline constexpr Number BackInMatch{248};
inline constexpr Plain EnterGuildWar{260};
inline constexpr RequestOf<NetPacket_GuildWar_QueryTeam> GuildWarTeams{262};
inline constexpr RequestOf<NetPacket_GuildWar_QueryTeam> GuildWarMembers{263};
inline constexpr RequestOf<NetPacket_GuildWar_QueryTeam> GuildWarRecord{264};
inline constexpr Number BackInGuildWar{265};

// Ghost souls
inline constexpr RequestOf<NetPacket_GhostSoulLevelUp> RaiseGhostSoul{250};
/** With three souls, for paper money. */
inline constexpr RequestOf<NetPacket_4Int> RaiseGhostSoulForMoney{250};
inline constexpr Number DrawGhostSouls{251};
inline constexpr Plain GhostSoulState{253};

// The store
inline constexpr RequestOf<NetPacket_Store_Version> StoreVersion{276};
inline constexpr RequestOf<NetPacket_StorePage> StorePages{277};
inline constexpr RequestOf<NetPacket_StoreGoods> StoreGoods{278};
inline constexpr RequestOf<NetPacket_StoreAll> WholeStore{279};
inline constexpr RequestOf<NetPacket_StoreBuy> BuyFromStore{280};

// The monthly card
inline constexpr Plain MonthlyCard{281};
inline constexpr Plain MonthlyCardGold{283};

} // namespace Request

} // namespace Hollowmere
