#pragma once

#include "Classes/netpkt/Forward.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/packet_ids.h"
#include "Classes/netpkt/purchase.h"

// All requests to the game server, for use after the login.
namespace Hollowmere {

void SendRequest(PacketId id, const NetPacket& record);

/** A request: the id of its packet and its record. Calling it sends the packet and returns true:
 *
 *       return canEat() && Request::FeedChicken(name);
 *
 *  Code that sends a special record includes the header of that record. The answer of the same name
 *  may have another record: see dispatch.cpp. */
template <class Record>
struct RequestOf {
    PacketId id;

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

/** A request that pays or uses something up, or that the server refuses the second time. Returns
 *  false, and sends nothing, while another one of this kind waits for its answer: see Purchase. */
template <class Record>
struct PaidRequestOf : RequestOf<Record> {
    explicit constexpr PaidRequestOf(PacketId packet) : RequestOf<Record>{packet} {}

    template <class... Values>
    bool operator()(const Values&... values) const {
        if (!Purchase::MayBegin()) return false;
        RequestOf<Record>::operator()(values...);
        Purchase::Begun();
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
using Paid = PaidRequestOf<NetPacket_Null>;
using PaidNumber = PaidRequestOf<NetPacket_Int>;
using PaidTwoNumbers = PaidRequestOf<NetPacket_IntInt>;
using PaidName = PaidRequestOf<NetPacket_String>;
using PaidNumberAndName = PaidRequestOf<NetPacket_IntString>;
using PaidRecord = PaidRequestOf<NetPacket_Guid>;

// Connection
inline constexpr RequestOf<NetPacket_IntIntString> VerifyVersion{PacketId::VerifyVersion};
inline constexpr RequestOf<NetPacket_Ping> Ping{PacketId::Ping};
inline constexpr RequestOf<NetPacket_IntIntString> DownloadFile{PacketId::DownloadFile};

// Accounts: a name and a password, or two passwords; then the channel and the device
inline constexpr RequestOf<NetPacket_4String> Login{PacketId::Login};
inline constexpr PaidRequestOf<NetPacket_4String> BindAccount{PacketId::BindAccount};
inline constexpr PaidRequestOf<NetPacket_4String> ChangePassword{PacketId::ChangePassword};
/** For a password that was changed before the login. */
inline constexpr RequestOf<NetPacket_4String> ChangePasswordAtLogin{PacketId::ChangePassword};
inline constexpr RequestOf<NetPacket_4String> CreateAccount{PacketId::CreateAccount};
/** Sent by the activity's service on a separate connection: the hero's name and secret. */
inline constexpr RequestOf<NetPacket_StringString> AwardNotifyToken{PacketId::AwardNotifyToken};

// Loading the hero
inline constexpr RequestOf<NetPacket_NewHero> CreateHero{PacketId::CreateHero};
inline constexpr Number Buddies{PacketId::Buddies}; // number of a page, also in the next two
inline constexpr RequestOf<NetPacket_WalletSynchClient> Wallets{PacketId::Wallets};
inline constexpr Number Subjects{PacketId::Subjects};
inline constexpr Plain EnterGame{PacketId::EnterGame};
inline constexpr RequestOf<NetPacket_StringString> ComeBack{
    PacketId::ComeBack}; // the hero's name and secret
inline constexpr Number ServerInfo{PacketId::ServerInfo};

// The map
inline constexpr Number Unit{PacketId::Unit};
inline constexpr Number UnitsOfMap{PacketId::UnitsOfMap}; // number of a page
inline constexpr RequestOf<NetPacket_Client_MoveTo> WalkTo{PacketId::WalkTo};
inline constexpr PaidTwoNumbers Interact{
    PacketId::Interact}; // a unit, and the index of one of its functions or -1
/** Reports a talk for which a quest has sent the hero: the unit and -1. */
inline constexpr TwoNumbers TalkTo{PacketId::Interact};
inline constexpr PaidNumberAndName Travel{PacketId::Travel};
inline constexpr PaidRequestOf<NetPacket_IntIntGuid> BuyGoods{
    PacketId::BuyGoods}; // goods of a character on the map

// Other players
inline constexpr RequestOf<NetPacket_Msg> Talk{PacketId::Talk};
inline constexpr Name Player{PacketId::Player};
inline constexpr NumberAndName PlayerGoods{PacketId::PlayerGoods};     // of one unit
inline constexpr NumberAndName PlayerBuddies{PacketId::PlayerBuddies}; // buddies from that index on
inline constexpr PaidName AddFriend{PacketId::AddFriend};
inline constexpr Name RemoveSociety{PacketId::RemoveSociety};
inline constexpr PaidName AddToBlackList{PacketId::AddToBlackList};

// Goods
inline constexpr PaidNumber SortWallet{PacketId::SortWallet}; // moves what others name by slots
inline constexpr PaidRequestOf<NetPacket_WalletUseGoods> UseGoods{PacketId::UseGoods};
inline constexpr PaidNumber BuyBackpackSlots{PacketId::BuyBackpackSlots};
/** Fills an empty slot of a unit: the unit's index and the slot. */
inline constexpr PaidTwoNumbers BuyEquipment{PacketId::BuyEquipment};
inline constexpr Number TreasureTime{PacketId::TreasureTime};
inline constexpr Paid RenewTreasures{PacketId::RenewTreasures};
inline constexpr PaidRequestOf<NetPacket_ComposeGems> ComposeGems{PacketId::ComposeGems};
inline constexpr PaidRequestOf<NetPacket_ComposeGems> ComposeAllGems{PacketId::ComposeAllGems};
inline constexpr PaidRequestOf<NetPacket_InalyGem> InlayGem{PacketId::InlayGem};
inline constexpr PaidTwoNumbers DigHole{PacketId::DigHole}; // a unit and its worn slot
inline constexpr PaidRequestOf<NetPacket_ForgeMagicEquip> ForgeMagicEquipment{
    PacketId::ForgeMagicEquipment};

// Buddies
inline constexpr PaidRecord HireBuddy{PacketId::HireBuddy};
inline constexpr PaidRecord FireBuddy{PacketId::FireBuddy}; // moves up those behind it
inline constexpr PaidRequestOf<NetPacket_BuddyInherit> InheritBuddy{PacketId::InheritBuddy};
inline constexpr Paid TakeSalary{PacketId::TakeSalary};
inline constexpr Paid RaiseBuddyRank{PacketId::RaiseBuddyRank};

// Quests, each with the unit that offers it, or 0
inline constexpr TwoNumbers AcceptMission{PacketId::AcceptMission};
inline constexpr TwoNumbers HandInMission{PacketId::HandInMission};
inline constexpr PaidTwoNumbers HandInBuddyMission{PacketId::HandInMission}; // without a talk
inline constexpr PaidTwoNumbers BuyMission{PacketId::BuyMission}; // completes it for ingots
inline constexpr Number AcceptBuddyMission{PacketId::AcceptBuddyMission};
inline constexpr Number GiveUpMission{PacketId::GiveUpMission};

// Formations, given by their IDs
inline constexpr Number ChooseFormation{PacketId::ChooseFormation};
inline constexpr TwoNumbers JoinFormation{
    PacketId::JoinFormation}; // the slot in the low 16 bits, the unit above them
inline constexpr TwoNumbers LeaveFormation{PacketId::LeaveFormation};

// Fights and dungeons, given by their map's path relative to "scene/"
inline constexpr NumberAndName Fight{PacketId::Fight};
inline constexpr PaidNumberAndName OpenChest{PacketId::Fight};
inline constexpr PaidRequestOf<NetPacket_IntIntString> Sweep{PacketId::Sweep};
inline constexpr Name DungeonProgress{PacketId::DungeonProgress};
inline constexpr Plain AllDungeonProgress{PacketId::AllDungeonProgress};
inline constexpr PaidNumberAndName BuyChallenge{PacketId::BuyChallenge};
inline constexpr Record OldBattle{PacketId::OldBattle};

// Dungeons with special rules
inline constexpr Paid EatNextDish{PacketId::EatNextDish};
inline constexpr Paid ResetDinner{PacketId::ResetDinner};
inline constexpr PaidTwoNumbers BuyAtBanquet{PacketId::BuyAtBanquet};
inline constexpr Paid NextTable{PacketId::NextTable};
inline constexpr Paid NextHurdles{PacketId::NextHurdles};
inline constexpr PaidTwoNumbers BuyInHell{PacketId::BuyInHell};
inline constexpr Number SamsaraStep{PacketId::SamsaraStep};
inline constexpr Plain FriendBattleFriends{PacketId::FriendBattleFriends};
inline constexpr PaidRequestOf<NetPacket_FriendBattle_StartBattle> FriendBattle{
    PacketId::FriendBattle};

// Home
inline constexpr PaidNumber RaiseBuilding{PacketId::RaiseBuilding};
inline constexpr PaidTwoNumbers Home{PacketId::Home};    // a HomeFuncEvent and its argument
inline constexpr TwoNumbers HomeForFree{PacketId::Home}; // the same for free operations
inline constexpr PaidName FeedChicken{PacketId::FeedChicken};
inline constexpr PaidRequestOf<NetPacket_HomeFarmland> Farmland{PacketId::Farmland};
inline constexpr RequestOf<NetPacket_HomeFarmland> Harvest{PacketId::Farmland}; // of ripe fields
inline constexpr PaidNumber RobKitchen{PacketId::RobKitchen};
inline constexpr Name FriendKitchen{PacketId::FriendKitchen};
inline constexpr PaidNumber SpeedUpTimer{PacketId::SpeedUpTimer};
inline constexpr PaidNumberAndName Cemetery{PacketId::Cemetery}; // event and player
inline constexpr PaidNumberAndName SpeedUpFire{PacketId::Cemetery};
inline constexpr PaidTwoNumbers ChangeSkill{PacketId::ChangeSkill}; // 1 learns it, 0 forgets it
inline constexpr PaidRequestOf<NetPacket_BuddyTrain> TrainBuddy{PacketId::TrainBuddy};

// Sky lamps
inline constexpr Paid BlowSkylamp{PacketId::BlowSkylamp};
inline constexpr Paid DoubleSkylamp{PacketId::DoubleSkylamp};
inline constexpr PaidNumber FlipSkylampCard{PacketId::FlipSkylampCard};
inline constexpr Plain SkylampCards{PacketId::SkylampCards};
inline constexpr Plain SkylampTurns{PacketId::SkylampTurns};

// Once a day
inline constexpr Paid ExchangeCoins{PacketId::ExchangeCoins};
inline constexpr Paid GatherExperience{PacketId::GatherExperience};
inline constexpr Plain DailyMissions{PacketId::DailyMissions};
inline constexpr PaidNumber DailyMissionAward{PacketId::DailyMissionAward};

// Gifts
inline constexpr Plain MoreTips{PacketId::MoreTips};
inline constexpr RequestOf<NetPacket_Int64> FollowTip{PacketId::FollowTip};
inline constexpr Paid LoginAward{PacketId::LoginAward};
inline constexpr PaidName RedeemCode{PacketId::RedeemCode};
inline constexpr PaidNumber LevelGift{PacketId::LevelGift};
inline constexpr PaidNumber TotalLoginGift{PacketId::TotalLoginGift};
inline constexpr PaidNumber VipGift{PacketId::VipGift};
inline constexpr PaidNumber ReturnCharge{PacketId::ReturnCharge};
inline constexpr Plain NewbieReward{PacketId::NewbieReward};

// The arena
inline constexpr Plain ArenaOpponents{PacketId::ArenaOpponents};
inline constexpr PaidNumber ArenaChallenge{PacketId::ArenaChallenge};
inline constexpr Paid EndArenaCooldown{PacketId::EndArenaCooldown};
inline constexpr Paid BuyArenaChallenge{PacketId::BuyArenaChallenge};
inline constexpr Plain ArenaHistory{PacketId::ArenaHistory};
inline constexpr PaidNumber BuyInArena{PacketId::BuyInArena}; // a row of the arena's shop
inline constexpr Number Rankings{PacketId::Rankings};         // kind of the ranking

// Guilds
inline constexpr PaidName FoundGuild{PacketId::FoundGuild};
inline constexpr TwoNumbers GuildList{
    PacketId::GuildList}; // version of the list, and the first row
inline constexpr PaidName ApplyToGuild{PacketId::ApplyToGuild};
inline constexpr PaidName CancelGuildApplication{PacketId::CancelGuildApplication};
inline constexpr Plain LeaveGuild{PacketId::LeaveGuild};
inline constexpr Plain DismissGuild{PacketId::DismissGuild};

// The hero's guild
inline constexpr Plain GuildApplicants{PacketId::GuildApplicants};
inline constexpr Plain GuildMembers{PacketId::GuildMembers};
inline constexpr Name ExpelGuildMember{PacketId::ExpelGuildMember};
inline constexpr PaidName AcceptGuildApplicant{PacketId::AcceptGuildApplicant};
inline constexpr PaidName DenyGuildApplicant{PacketId::DenyGuildApplicant};
inline constexpr PaidNumberAndName ChangeGuildPosition{PacketId::ChangeGuildPosition};
inline constexpr Name HandOverGuild{PacketId::HandOverGuild};
inline constexpr Name GuildAnnouncement{PacketId::GuildAnnouncement};
inline constexpr Number RefuseGuildApplicants{
    PacketId::RefuseGuildApplicants}; // 1 to refuse, 0 to accept applications again
inline constexpr PaidName JoinCeremony{PacketId::JoinCeremony};
inline constexpr PaidName CallCeremonyMonster{PacketId::CallCeremonyMonster};
inline constexpr Paid GuildLottery{PacketId::GuildLottery};
inline constexpr PaidNumber GiveToGuild{PacketId::GiveToGuild};

// Soul robbing: players rob each other of souls
inline constexpr Plain RobbingState{PacketId::RobbingState};
inline constexpr Plain RobbingTargets{PacketId::RobbingTargets};
inline constexpr PaidNumber RobSouls{PacketId::RobSouls}; // index of the target
inline constexpr PaidNumber InspireRobber{PacketId::InspireRobber};
inline constexpr Paid BuyRobbery{PacketId::BuyRobbery};
inline constexpr PaidNumber RefreshTarget{PacketId::RefreshTarget}; // index of the target
inline constexpr Plain RobberiesLeft{PacketId::RobberiesLeft};

// The world boss
inline constexpr Plain BossState{PacketId::BossState};
inline constexpr Plain EnterBossMap{PacketId::EnterBossMap};
inline constexpr Plain LeaveBossMap{PacketId::LeaveBossMap};
inline constexpr Plain BossInfo{PacketId::BossInfo};
inline constexpr Paid BossInspire{PacketId::BossInspire};
inline constexpr Paid BossRevive{PacketId::BossRevive};

// Tournaments
inline constexpr Paid EnterMatch{PacketId::EnterMatch};
inline constexpr Plain MatchTeams{PacketId::MatchTeams};
inline constexpr Number MatchRecord{PacketId::MatchRecord}; // round * 256 + match
inline constexpr PaidNumber BackInMatch{PacketId::BackInMatch};
inline constexpr Paid EnterGuildWar{PacketId::EnterGuildWar};
inline constexpr RequestOf<NetPacket_GuildWar_QueryTeam> GuildWarTeams{PacketId::GuildWarTeams};
inline constexpr RequestOf<NetPacket_GuildWar_QueryTeam> GuildWarMembers{PacketId::GuildWarMembers};
inline constexpr RequestOf<NetPacket_GuildWar_QueryTeam> GuildWarRecord{PacketId::GuildWarRecord};
inline constexpr PaidNumber BackInGuildWar{PacketId::BackInGuildWar};

// Ghost souls
inline constexpr PaidRequestOf<NetPacket_GhostSoulLevelUp> RaiseGhostSoul{PacketId::RaiseGhostSoul};
/** Consumes three souls and costs paper money. */
inline constexpr PaidRequestOf<NetPacket_4Int> RaiseGhostSoulForMoney{PacketId::RaiseGhostSoul};
inline constexpr PaidNumber DrawGhostSouls{PacketId::DrawGhostSouls};
inline constexpr Plain GhostSoulState{PacketId::GhostSoulState};
inline constexpr PaidTwoNumbers RaiseSoulSlots{PacketId::RaiseSoulSlots}; // unit and group

// The store and payments
inline constexpr RequestOf<NetPacket_Store_Version> StoreVersion{PacketId::StoreVersion};
inline constexpr RequestOf<NetPacket_StorePage> StorePages{PacketId::StorePages};
inline constexpr RequestOf<NetPacket_StoreGoods> StoreGoods{PacketId::StoreGoods};
inline constexpr RequestOf<NetPacket_StoreAll> WholeStore{PacketId::WholeStore};
inline constexpr PaidRequestOf<NetPacket_StoreBuy> BuyFromStore{PacketId::BuyFromStore};
inline constexpr NumberAndName Payment{PacketId::Payment};          // hundredths, and the order
inline constexpr PaidNumberAndName BeginPayment{PacketId::Payment}; // the same without an order
inline constexpr Paid BuyStamina{PacketId::BuyStamina};
inline constexpr Plain MonthlyCard{PacketId::MonthlyCard};
inline constexpr Paid MonthlyCardGold{PacketId::MonthlyCardGold};

} // namespace Request

} // namespace Hollowmere
