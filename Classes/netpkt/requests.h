#pragma once

#include "Classes/netpkt/Forward.h"
#include "Classes/netpkt/common_records.h"

// What the game asks the game server for, once the connection stands and the account is let in.
namespace Hollowmere {

void SendRequest(uint16_t id, const NetPacket& record);

/** One request: its number and the record that goes with it. Calling it sends it, and is true:
 *
 *      return canEat() && Request::FeedChicken(name);
 *
 * Who sends a record of its own kind includes that. The server's answer of the same number may be
 * another record: those stand in dispatch.cpp. */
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
using Record = RequestOf<NetPacket_Guid>;

// The hero's way into the game
inline constexpr RequestOf<NetPacket_NewHero> CreateHero{39};
inline constexpr Number Buddies{57}; // a page, as the next two
inline constexpr RequestOf<NetPacket_WalletSynchClient> Wallets{67};
inline constexpr Number Subjects{41};
inline constexpr Plain EnterGame{284};
inline constexpr RequestOf<NetPacket_StringString> ComeBack{167}; // the hero's name and secret
inline constexpr Number ServerInfo{274};

// The map
inline constexpr Number Unit{45};
inline constexpr Number UnitsOfMap{46}; // a page
inline constexpr RequestOf<NetPacket_Client_MoveTo> WalkTo{107};
inline constexpr TwoNumbers Interact{77}; // with a unit, by one of its functions or -1
inline constexpr NumberAndName Travel{123};
inline constexpr RequestOf<NetPacket_IntIntGuid> BuyGoods{78}; // of somebody on the map

// Other players
inline constexpr RequestOf<NetPacket_Msg> Talk{56};
inline constexpr Name Player{51};
inline constexpr NumberAndName PlayerGoods{52};   // of one of his units
inline constexpr NumberAndName PlayerBuddies{53}; // from that place on
inline constexpr Name AddFriend{124};
inline constexpr Name RemoveSociety{125};
inline constexpr Name AddToBlackList{126};

// Goods
inline constexpr Number SortWallet{65};
inline constexpr RequestOf<NetPacket_WalletUseGoods> UseGoods{69};
inline constexpr Number BuyBackpackSlots{258};
/** For a bare place of a unit: its index and the slot. */
inline constexpr TwoNumbers BuyEquipment{164};
inline constexpr Number TreasureTime{70};
inline constexpr Plain RenewTreasures{71};
inline constexpr RequestOf<NetPacket_ComposeGems> ComposeGems{72};
inline constexpr RequestOf<NetPacket_ComposeGems> ComposeAllGems{76};
inline constexpr RequestOf<NetPacket_InalyGem> InlayGem{73};
inline constexpr TwoNumbers DigHole{75}; // a unit and its worn slot
inline constexpr RequestOf<NetPacket_ForgeMagicEquip> ForgeMagicEquipment{74};

// Buddies
inline constexpr Record HireBuddy{58};
inline constexpr Record FireBuddy{59};
inline constexpr RequestOf<NetPacket_BuddyInherit> InheritBuddy{61};
inline constexpr Plain TakeSalary{135};
inline constexpr Plain RaiseBuddyRank{136};

// Quests, each with the unit that offers it, or 0
inline constexpr TwoNumbers AcceptMission{79};
inline constexpr TwoNumbers HandInMission{81};
inline constexpr TwoNumbers BuyMission{82}; // completes it for ingots
inline constexpr Number AcceptBuddyMission{84};
inline constexpr Number GiveUpMission{80};

// Formations, by their IDs
inline constexpr Number ChooseFormation{85};
inline constexpr TwoNumbers JoinFormation{86}; // the slot, and the unit from bit 16 on
inline constexpr TwoNumbers LeaveFormation{87};

// Fights and dungeons, by their maps' files below "scene/"
inline constexpr NumberAndName Fight{109};
inline constexpr RequestOf<NetPacket_IntIntString> Sweep{110};
inline constexpr Name DungeonProgress{112};
inline constexpr Plain AllDungeonProgress{113};
inline constexpr NumberAndName BuyChallenge{114};
inline constexpr Record OldBattle{243};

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

// Home
inline constexpr Number RaiseBuilding{90};
inline constexpr TwoNumbers Home{91}; // a HomeFuncEvent and its argument
inline constexpr Name FeedChicken{92};
inline constexpr RequestOf<NetPacket_HomeFarmland> Farmland{93};
inline constexpr Number RobKitchen{95};
inline constexpr Name FriendKitchen{96};
inline constexpr Number SpeedUpTimer{98};
inline constexpr NumberAndName Cemetery{99};  // a HomeFuncEvent and a player
inline constexpr TwoNumbers ChangeSkill{101}; // 1 learns it, 0 forgets it
inline constexpr RequestOf<NetPacket_BuddyTrain> TrainBuddy{104};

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

// Gifts
inline constexpr Plain MoreTips{150};
inline constexpr RequestOf<NetPacket_Int64> FollowTip{151};
inline constexpr Plain LoginAward{130};
inline constexpr Name RedeemCode{220};
inline constexpr Number LevelGift{236};
inline constexpr Number TotalLoginGift{237};
inline constexpr Number VipGift{238};
inline constexpr Number ReturnCharge{285};
inline constexpr Plain NewbieReward{288};

// The arena
inline constexpr Plain ArenaOpponents{155};
inline constexpr Number ArenaChallenge{156};
inline constexpr Plain EndArenaCooldown{157};
inline constexpr Plain BuyArenaChallenge{158};
inline constexpr Plain ArenaHistory{159};
inline constexpr Number BuyInArena{161}; // a line of its shop
inline constexpr Number Rankings{168};   // a kind of ranking

// Guilds
inline constexpr Name FoundGuild{169};
inline constexpr TwoNumbers GuildList{171}; // the stamp of the list, and the first row
inline constexpr Name ApplyToGuild{178};
inline constexpr Name CancelGuildApplication{180};
inline constexpr Plain LeaveGuild{174};
inline constexpr Plain DismissGuild{177};

// The hero's guild
inline constexpr Plain GuildApplicants{172};
inline constexpr Plain GuildMembers{173};
inline constexpr Name ExpelGuildMember{175};
inline constexpr Name AcceptGuildApplicant{182};
inline constexpr Name DenyGuildApplicant{183};
inline constexpr NumberAndName ChangeGuildPosition{195};
inline constexpr Name HandOverGuild{196};
inline constexpr Name GuildAnnouncement{197};
inline constexpr Number RefuseGuildApplicants{198}; // or, with 0, no longer
inline constexpr Name JoinCeremony{199};
inline constexpr Name CallCeremonyMonster{200};
inline constexpr Plain GuildLottery{202};
inline constexpr Number GiveToGuild{203};

// Souls that players rob each other of
inline constexpr Plain RobbingState{211};
inline constexpr Plain RobbingTargets{206};
inline constexpr Number RobSouls{207}; // of a target, by its index
inline constexpr Number InspireRobber{209};
inline constexpr Plain BuyRobbery{214};
inline constexpr Number RefreshTarget{217}; // by its index
inline constexpr Plain RobberiesLeft{218};

// The world boss
inline constexpr Plain BossState{221};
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
inline constexpr TwoNumbers RaiseSoulSlots{255}; // a unit and its group

// The store and payments
inline constexpr RequestOf<NetPacket_Store_Version> StoreVersion{276};
inline constexpr RequestOf<NetPacket_StorePage> StorePages{277};
inline constexpr RequestOf<NetPacket_StoreGoods> StoreGoods{278};
inline constexpr RequestOf<NetPacket_StoreAll> WholeStore{279};
inline constexpr RequestOf<NetPacket_StoreBuy> BuyFromStore{280};
inline constexpr NumberAndName Payment{11}; // hundredths, and the order; without one it begins one
inline constexpr Plain BuyStamina{163};
inline constexpr Plain MonthlyCard{281};
inline constexpr Plain MonthlyCardGold{283};

} // namespace Request

} // namespace Hollowmere
