/*
 * Finds the handler for each received packet and calls it with a decoded record. Two tables, one
 * for the game and one for the server list, pair packet ids with functions made by the Handle
 * template, which reads the record that a handler's signature asks for. From each table the
 * compiler builds an array indexed by packet id, so Dispatch needs no search. Packets without a
 * row, or with contents that can't be read, are logged once for each id and remembered for
 * UnknownPackets. Purchase::Heard() is called ahead of each game packet that isn't a ping.
 */
#include "Classes/netpkt/dispatch.h"

#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/home_records.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/netpkt/purchase.h"
#include "Classes/netpkt/session_records.h"
#include "Classes/netpkt/society_records.h"
#include "Classes/netpkt/store_records.h"
#include "framework/log.h"

#include <algorithm>
#include <array>
#include <type_traits>

namespace Hollowmere {

namespace {

// Links an id to a function with one common signature. It is a plain function pointer, so the
// tables can be constexpr.
struct Row {
    PacketId id;
    void (*handle)(TcpClient*, NetReadStream&);
};

// Adapts a handler with its own record type to the signature in Row. The handler is a template
// argument, so each pair gets its own function and nothing has to be stored at run time.
template <class Record, void (*handler)(TcpClient*, Record&)>
void Handle(TcpClient* client, NetReadStream& stream) {
    // Handlers that take the stream itself decode it or pass it on, as the ones for fight records
    // do. With if constexpr the other branch isn't compiled for them, so NetReadStream needs
    // neither a default constructor nor ReadStream().
    if constexpr (std::is_same_v<Record, NetReadStream>) {
        handler(client, stream);
    } else {
        // Every record type must have a default constructor for this. The record lives only until
        // the handler returns, so a handler has to copy what it wants to keep.
        Record record;
        // If reading fails, the handler isn't called and doesn't see a half-filled record.
        // Dispatch asks the stream afterwards whether it failed.
        if (record.ReadStream(stream)) handler(client, record);
    }
}

// Takes the place of a handler for ignored messages. Handle still reads the record before it gets
// here, so contents that can't be read are noticed.
template <class Record>
void Drop(TcpClient*, Record&) {}

// Declared without a body, since it is only used in decltype: passing a handler there deduces the
// type of its second parameter.
template <class Record>
Record RecordOf(void (*)(TcpClient*, Record&));

// Each handler is in the source file of its feature. A message marked IGNORED has no effect on the
// client, or its result arrives with another message.
#define HANDLED(name) ROW(name, ProcessPacket_##name)
// The ProcessPacket function named here only supplies the record type, so a declaration is enough.
#define IGNORED(name) ROW(name, Drop)
// For HANDLED(NewHero) the first argument of Handle is the type that ProcessPacket_NewHero takes,
// and the second is that function. With Drop, the same type picks the right instance of the
// template.
#define ROW(name, handler) Handle<decltype(RecordOf(ProcessPacket_##name)), handler>

// The order of the rows has no meaning, since the lookup goes by id, but an id may occur only
// once: of two rows the later would win. Several ids may share a handler, as RemoveSociety and
// DeleteSociety do. An id and its handler can have different names, such as CreateHero and
// NewHero, so search for both.
constexpr Row kGameRows[] = {
    {PacketId::MergedPacket, HANDLED(MergedPacket)},
    {PacketId::DownloadFile, HANDLED(DownloadFile)},
    {PacketId::QueryAuthInfo, HANDLED(QueryAuthInfo)},
    {PacketId::VerifyVersion, HANDLED(VerifyVersion)},
    {PacketId::Error, HANDLED(Error)},
    {PacketId::Ping, HANDLED(Ping)},
    {PacketId::UpdateAuthToken, HANDLED(UpdateAuthToken)},
    {PacketId::UpdatePaymentOrderId, HANDLED(UpdatePaymentOrderId)},
    {PacketId::AppleInAppPurchase, HANDLED(AppleInAppPurchase)},
    {PacketId::AppleInAppPurchase2, HANDLED(AppleInAppPurchase)},
    {PacketId::QuickLoginServer, IGNORED(QuickLoginServer)},
    {PacketId::BindAccount, IGNORED(BindUserPassword)},
    {PacketId::CreateAccount, IGNORED(CreateNewAccount)},
    {PacketId::CreateHero, HANDLED(NewHero)},
    {PacketId::LoadHero, HANDLED(LoadHero)},
    {PacketId::Subjects, HANDLED(SynchSubject)},
    {PacketId::EnableSubject, HANDLED(EnableSubject)},
    {PacketId::DeleteSubject, IGNORED(DeleteSubject)},
    {PacketId::EnterScene, HANDLED(EnterScene)},
    {PacketId::UnitsOfMap, HANDLED(QueryAllUnit)},
    {PacketId::DeleteUnit, HANDLED(DeleteUnit)},
    {PacketId::LoadPlayer, HANDLED(LoadPlayer)},
    {PacketId::LoadPopulace, HANDLED(LoadPopulace)},
    {PacketId::LoadBuddy, IGNORED(LoadBuddy)},
    {PacketId::Player, HANDLED(SynchPlayer)},
    {PacketId::PlayerGoods, HANDLED(SynchItemOfPlayer)},
    {PacketId::PlayerBuddies, HANDLED(SynchBuddiesOfPlayer)},
    {PacketId::SyncPopulaceBlood, HANDLED(SyncPopulaceBlood)},
    {PacketId::Talk, HANDLED(SynchMsg)},
    {PacketId::Buddies, HANDLED(SynchBuddy)},
    {PacketId::FireBuddy, HANDLED(FireBuddy)},
    {PacketId::InheritBuddy, HANDLED(BuddyInherit)},
    {PacketId::WalletSlotCount, HANDLED(WalletSlotCount)},
    {PacketId::WalletSlotChanged, HANDLED(WalletSlotChanged)},
    {PacketId::WalletSlotNumber, HANDLED(WalletSlotNumber)},
    {PacketId::SortWallet, HANDLED(WalletSortMerge)},
    {PacketId::WalletRemoveSlot, HANDLED(WalletRemoveSlot)},
    {PacketId::Wallets, HANDLED(WalletSynchClient)},
    {PacketId::TreasureTime, HANDLED(TreasureWalletSecs)},
    {PacketId::DigHole, HANDLED(EquipDigHole)},
    {PacketId::AcceptMission, HANDLED(MissionAccept)},
    {PacketId::GiveUpMission, HANDLED(MissionDelete)},
    {PacketId::HandInMission, HANDLED(MissionComplete)},
    {PacketId::MissionAwardGoods, IGNORED(MissionAwardGoods)},
    {PacketId::ChooseFormation, HANDLED(ChooseFormation)},
    {PacketId::JoinFormation, HANDLED(JoinFormation)},
    {PacketId::LeaveFormation, HANDLED(LeaveFormation)},
    {PacketId::AddFormation, HANDLED(AddFormation)},
    {PacketId::EatFoods, HANDLED(EatFoods)},
    {PacketId::RaiseBuilding, HANDLED(HomeFuncLevup)},
    {PacketId::Home, HANDLED(HomeFuncEvent)},
    {PacketId::FeedChicken, HANDLED(FeedChicken)},
    {PacketId::Farmland, HANDLED(HomeFarmland)},
    {PacketId::FoodMaterialChg, HANDLED(FoodMaterialChg)},
    {PacketId::FriendKitchen, IGNORED(QueryFriendKitchenInfo)},
    {PacketId::TimerSecsChg, HANDLED(TimerSecsChg)},
    {PacketId::Cemetery, HANDLED(HomeCemeteryStr)},
    {PacketId::HomeCemeteryInt, HANDLED(HomeCemeteryInt)},
    {PacketId::ChangeSkill, HANDLED(SkillUpLev)},
    {PacketId::LifeSoulLevExp, HANDLED(LifeSoulLevExp)},
    {PacketId::LifeSoulPushTimes, HANDLED(LifeSoulPushTimes)},
    {PacketId::TrainBuddy, HANDLED(BuddyTrain)},
    {PacketId::KitchenRobInfo, HANDLED(KitchenRobInfo)},
    {PacketId::KitchenRobUnitList, HANDLED(KitchenRobUnitList)},
    {PacketId::WalkTo, HANDLED(MoveTo)},
    {PacketId::TransmitTo, HANDLED(TransmitTo)},
    {PacketId::BattleSimulate, HANDLED(BattleSimulate)},
    {PacketId::DungeonProgress, HANDLED(SynchBattleSchedule)},
    {PacketId::AllDungeonProgress, HANDLED(SynchAllBattleSchedule)},
    {PacketId::BuyChallenge, HANDLED(BuyChallenge)},
    {PacketId::SynchSingleData, HANDLED(SynchSingleData)},
    {PacketId::SynchSingleUint64Data, HANDLED(SynchSingleUint64Data)},
    {PacketId::SynchBuddyLevel, HANDLED(SynchBuddyLevel)},
    {PacketId::SynchBuddyExp, HANDLED(SynchBuddyExp)},
    {PacketId::SynchBuddySoulSlotLv, HANDLED(SynchBuddySoulSlotLv)},
    {PacketId::SynchEquipExterior, IGNORED(SynchEquipExterior)},
    {PacketId::SynchChargeRecord, HANDLED(SynchChargeRecord)},
    {PacketId::BattleAward, HANDLED(BattleAward)},
    {PacketId::RemoveSociety, HANDLED(DeleteSociety)},
    {PacketId::DeleteSociety, HANDLED(DeleteSociety)},
    {PacketId::UpdateSociety, HANDLED(UpdateSociety)},
    {PacketId::QueryRecommendFriends, IGNORED(QueryRecommendFriends)},
    {PacketId::ResetDinner, HANDLED(FlushDinner)},
    {PacketId::TakeSalary, HANDLED(BuddyRankAward)},
    {PacketId::NextHurdles, HANDLED(FlushHellroad)},
    {PacketId::SkylampCards, HANDLED(SkylampSynchCard)},
    {PacketId::SkylampTurns, HANDLED(SkylampSynchLeftTime)},
    {PacketId::FriendBattleFriends, HANDLED(FriendBattleFlush)},
    {PacketId::FriendBattleSynch, HANDLED(FriendBattleSynch)},
    {PacketId::FriendBattleAssist, HANDLED(FriendBattleAssist)},
    {PacketId::ExchangeCoins, HANDLED(YearnHometown)},
    {PacketId::MoreTips, HANDLED(TipinfoAdd)},
    {PacketId::FollowTip, HANDLED(TipinfoDel)},
    {PacketId::GatherExperience, HANDLED(AccumulateExpGather)},
    {PacketId::AccumulateExpOdd, HANDLED(AccumulateExpOdd)},
    {PacketId::AthleticsRecord, HANDLED(AthleticsRecord)},
    {PacketId::ArenaOpponents, HANDLED(AthleticsForward)},
    {PacketId::ArenaHistory, HANDLED(AthleticsHistory)},
    {PacketId::AthleticsAward, HANDLED(AthleticsAward)},
    {PacketId::RobKitchenAward, HANDLED(RobKitchenAward)},
    {PacketId::Notice, HANDLED(Notice)},
    {PacketId::SynchHeroState, HANDLED(SynchHeroState)},
    {PacketId::Rankings, HANDLED(TopList)},
    {PacketId::SynchGuildInfo, HANDLED(SynchGuildInfo)},
    {PacketId::GuildList, HANDLED(SynchGuildList)},
    {PacketId::GuildApplicants, HANDLED(SynchApplicantList)},
    {PacketId::GuildMembers, HANDLED(GuildMemberList)},
    {PacketId::LeaveGuild, HANDLED(GuildMemberLeave)},
    {PacketId::GuildMemberBeExpeled, HANDLED(GuildMemberBeExpeled)},
    {PacketId::DismissGuild, HANDLED(GuildDismiss)},
    {PacketId::ApplyToGuild, HANDLED(GuildApply)},
    {PacketId::GuildApplicantAdded, HANDLED(GuildApplicantAdded)},
    {PacketId::CancelGuildApplication, HANDLED(GuildCancelApply)},
    {PacketId::GuildApplicantCanceled, HANDLED(GuildApplicantCanceled)},
    {PacketId::DenyGuildApplicant, HANDLED(GuildDenyApplicant)},
    {PacketId::GuildApplyDenied, HANDLED(GuildApplyDenied)},
    {PacketId::GuildMemberJoin, HANDLED(GuildMemberJoin)},
    {PacketId::SynchGuildLev, HANDLED(SynchGuildLev)},
    {PacketId::SynchGuildExp, HANDLED(SynchGuildExp)},
    {PacketId::SynchGuildRank, HANDLED(SynchGuildRank)},
    {PacketId::GuildMemberLevChanged, HANDLED(GuildMemberLevChanged)},
    {PacketId::GuildMemberOnlineChanged, HANDLED(GuildMemberOnlineChanged)},
    {PacketId::GuildMemberContributionChange, HANDLED(GuildMemberContributionChange)},
    {PacketId::GuildMemberPositionChanged, HANDLED(GuildMemberPositionChanged)},
    {PacketId::GuildMyConsumeContribution, HANDLED(GuildMyConsumeContribution)},
    {PacketId::GuildMyBit, HANDLED(GuildMyBit)},
    {PacketId::GuildAnnouncement, HANDLED(GuildAnnouncement)},
    {PacketId::RefuseGuildApplicants, HANDLED(GuildForbidApply)},
    {PacketId::JoinCeremony, HANDLED(GuildCeremonyJoin)},
    {PacketId::CallCeremonyMonster, HANDLED(GuildCeremonyCallMonster)},
    {PacketId::GuildCeremonyEnd, HANDLED(GuildCeremonyEnd)},
    {PacketId::GuildLottery, HANDLED(GuildLottery)},
    {PacketId::GiveToGuild, IGNORED(GuildContribute)},
    {PacketId::SynchGuildSavingContribution, HANDLED(SynchGuildSavingContribution)},
    {PacketId::SynchGuildClearTime, HANDLED(SynchGuildClearTime)},
    {PacketId::RobbingTargets, HANDLED(RobSoulFlushList)},
    {PacketId::RobSouls, HANDLED(RobSoulFight)},
    {PacketId::RobSoulFlushInfo, HANDLED(RobSoulFlushInfo)},
    {PacketId::InspireRobber, HANDLED(RobSoulAdd)},
    {PacketId::RobSoulFightFail, HANDLED(RobSoulFightFail)},
    {PacketId::RobbingState, HANDLED(RobSoulStart)},
    {PacketId::RobSoulAward, HANDLED(RobSoulAward)},
    {PacketId::FlushChallenge, HANDLED(FlushChallenge)},
    {PacketId::BuyRobbery, HANDLED(FlushFight)},
    {PacketId::RobSoulOtherFightInfo, HANDLED(RobSoulOtherFightInfo)},
    {PacketId::RobSoulTopOne, HANDLED(RobSoulTopOne)},
    {PacketId::RobberiesLeft, HANDLED(RobSoulSyncFightChance)},
    {PacketId::RobSoulNotice, HANDLED(RobSoulNotice)},
    {PacketId::BossState, HANDLED(GlobalBossStart)},
    {PacketId::BossInfo, HANDLED(GlobalBossInfo)},
    {PacketId::BossInspire, HANDLED(GlobalBossAdd)},
    {PacketId::GlobalBossSelfAdd, HANDLED(GlobalBossSelfAdd)},
    {PacketId::GlobalBossAward, HANDLED(GlobalBossAward)},
    {PacketId::GlobalBossGuild, HANDLED(GlobalBossGuild)},
    {PacketId::BossRevive, HANDLED(GlobalBossRevive)},
    {PacketId::GlobalBossCircle, HANDLED(GlobalBossCircle)},
    {PacketId::GlobalBossAddFail, HANDLED(GlobalBossAddFail)},
    {PacketId::GlobalBossHero, HANDLED(GlobalBossHero)},
    {PacketId::GlobalBossSelfHero, HANDLED(GlobalBossSelfHero)},
    {PacketId::GlobalBossSelfGuild, HANDLED(GlobalBossSelfGuild)},
    {PacketId::SynchPlayerGuildName, HANDLED(SynchPlayerGuildName)},
    {PacketId::DailyMissions, HANDLED(MissionDaily_FlushAll)},
    {PacketId::MissionDaily_FlushSingle, HANDLED(MissionDaily_FlushSingle)},
    {PacketId::DailyMissionAward, HANDLED(MissionDaily_FlushAward)},
    {PacketId::PlayBattleDescript, HANDLED(PlayBattleDescript)},
    {PacketId::OldBattle, HANDLED(PlayBattleRecord)},
    {PacketId::EnterMatch, HANDLED(Match1V1_Entered)},
    {PacketId::Match1V1_Gold, HANDLED(Match1V1_Gold)},
    {PacketId::MatchTeams, HANDLED(Match1V1_QueryTeam)},
    {PacketId::MatchRecord, HANDLED(Match1V1_QueryRecord)},
    {PacketId::BackInMatch, HANDLED(Match1V1_AnteUp)},
    {PacketId::Match1V1_StepChanged, HANDLED(Match1V1_StepChanged)},
    {PacketId::RaiseGhostSoul, HANDLED(GhostSoulLevelUpRt)},
    {PacketId::DrawGhostSouls, HANDLED(GhostSoulRand)},
    {PacketId::GhostSoulCoolDown, HANDLED(GhostSoulCoolDown)},
    {PacketId::GhostSoulState, HANDLED(GhostSoulRefreshAll)},
    {PacketId::GhostSoulActivityEnd, HANDLED(GhostSoulActivityEnd)},
    {PacketId::GhostSoul_SlotOpenRt, HANDLED(GhostSoul_SlotOpenRt)},
    {PacketId::WalletReOrder, HANDLED(WalletReOrder)},
    {PacketId::BuyBackpackSlots, HANDLED(BackpackAdd)},
    {PacketId::PlayWarRecord, HANDLED(PlayWarRecord)},
    {PacketId::EnterGuildWar, HANDLED(GuildWar_Entered)},
    {PacketId::GuildWar_Gold, HANDLED(GuildWar_Gold)},
    {PacketId::GuildWarTeams, HANDLED(GuildWar_TeamList)},
    {PacketId::GuildWarMembers, HANDLED(GuildWar_TeamDetail)},
    {PacketId::GuildWarRecord, HANDLED(GuildWar_KnockoutRecord)},
    {PacketId::BackInGuildWar, HANDLED(GuildWar_AnteUp)},
    {PacketId::GuildWar_StepChanged, HANDLED(GuildWar_StepChanged)},
    {PacketId::ServerInfo, HANDLED(Server_SimpleInfo)},
    {PacketId::StopLoadingLayer, HANDLED(StopLoadingLayer)},
    {PacketId::StoreVersion, HANDLED(Store_SyncVersion)},
    {PacketId::WholeStore, HANDLED(Store_SyncStoreAll)},
    {PacketId::BuyFromStore, HANDLED(Store_BuyGoods)},
    {PacketId::MonthlyCard, HANDLED(MonthlyCard_RefreshAll)},
    {PacketId::MonthlyCard_AddCard, HANDLED(MonthlyCard_AddCard)},
    {PacketId::MonthlyCardGold, HANDLED(MonthlyCard_GetDayGold)},
    {PacketId::EnterGame, HANDLED(EnterGame)},
    {PacketId::ReturnCharge, HANDLED(NewbieActivity_ChargeReturn)},
    {PacketId::NewbieActivity_BuyGoods, HANDLED(NewbieActivity_BuyGoods)},
    {PacketId::NewbieActivity_TimeLastSecs, HANDLED(NewbieActivity_TimeLastSecs)},
    {PacketId::NewbieReward, HANDLED(NewbieActivity_ChargeRecord)},
    {PacketId::NewbieActivity_ChargeSingleRecord, HANDLED(NewbieActivity_ChargeSingleRecord)},
    {PacketId::DungeonOpenElite, HANDLED(DungeonOpenElite)},
    {PacketId::FriendFacebookShare, IGNORED(FriendFacebookShare)},
    {PacketId::AuthGoodsInfo, HANDLED(AuthGoodsInfo)},
};

// The connection to the server list knows just these two messages; every other id counts as
// unknown there, even if the game table has it.
constexpr Row kServerListRows[] = {
    {PacketId::ListServer, HANDLED(ListServer)},
    {PacketId::Error, HANDLED(Error)},
};

// Determines the size of the lookup array at compile time, so a row with a higher id enlarges it
// by itself. The table is a template argument by reference, and each table gets its own value.
template <const auto& rows>
constexpr size_t kHighestId = [] {
    size_t highest = 0;
    for (const Row& row : rows) highest = std::max(highest, size_t(row.id));
    return highest;
}();

/** The index of the row for each packet id, counted from 1; 0 without a row. */
template <const auto& rows>
constexpr auto kPlaces = [] {
    // For ids 2 and 5 the highest is 5, and the array has 6 entries, 0 to 5, because of the + 1.
    // The braces set all to 0, the mark for no row.
    std::array<uint16_t, kHighestId<rows> + 1> places{};
    uint16_t place = 0;
    // Incremented before it is stored, so the first row gets 1 and 0 stays free. With the ids 5
    // and 2 in this order, places becomes 0, 0, 2, 0, 0, 1.
    for (const Row& row : rows) places[size_t(row.id)] = ++place;
    return places;
}();

// Ids that had no row or couldn't be read, from both connections together. There is no lock, so
// packets must be dispatched, and the set read, on one thread.
std::set<PacketId> unknown;

template <const auto& rows>
void Dispatch(TcpClient* client, const void* packet, int length) {
    NetReadStream stream(packet, uint32_t(length));
    const PacketId id = stream.header().id;
    // The bound is checked first, since a received id may be higher than all in the table and the
    // array ends at the highest. With a highest id of 5, a packet with id 9 gets 0, just like an
    // id without a row.
    const int place = size_t(id) <= kHighestId<rows> ? kPlaces<rows>[size_t(id)] : 0;
    // Places count from 1, rows from 0.
    if (place != 0) rows[place - 1].handle(client, stream);
    // Checked after the handler, so failures in handlers that read the stream themselves are
    // caught too. insert() comes last in the condition: a packet without trouble isn't put in the
    // set, and second is true only the first time. An id that was logged for one reason isn't
    // logged again for the other.
    if ((place == 0 || stream.failed()) && unknown.insert(id).second)
        PYX::Log("%s packet %s", place == 0 ? "Nobody handles" : "Can't read", NameOf(id).c_str());
}

} // namespace

void DispatchPacket(TcpClient* client, const void* packet, int length) {
    // This stream only serves to look at the header; Dispatch makes its own from the beginning of
    // the packet. Heard() runs before the handler, and a connection that carries nothing but pings
    // doesn't cause it.
    if (NetReadStream(packet, uint32_t(length)).header().id != PacketId::Ping) Purchase::Heard();
    Dispatch<kGameRows>(client, packet, length);
}

void DispatchServerListPacket(TcpClient* client, const void* packet, int length) {
    Dispatch<kServerListRows>(client, packet, length);
}

// Returns the set itself, which can grow as packets come in; copy it to keep a state. Ids that
// have a row but whose contents couldn't be read are in it too.
const std::set<PacketId>& UnknownPackets() {
    return unknown;
}

} // namespace Hollowmere
