#include "Classes/netpkt/dispatch.h"

#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/home_records.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/netpkt/session_records.h"
#include "Classes/netpkt/society_records.h"
#include "Classes/netpkt/store_records.h"

#include <array>
#include <type_traits>

namespace Hollowmere {

namespace {

struct Row {
    uint16_t id;
    void (*handle)(TcpClient*, NetReadStream&);
};

template <class Record, void (*handler)(TcpClient*, Record&)>
void Handle(TcpClient* client, NetReadStream& stream) {
    if constexpr (std::is_same_v<Record, NetReadStream>) {
        handler(client, stream);
    } else {
        Record record;
        if (record.ReadStream(stream)) handler(client, record);
    }
}

template <class Record>
void Drop(TcpClient*, Record&) {}

template <class Record>
Record RecordOf(void (*)(TcpClient*, Record&));

// Handlers stand in the source of their feature. A message that is IGNORED has no effect on the
// client, or its result comes with another message.
#define HANDLED(name) ROW(name, ProcessPacket_##name)
#define IGNORED(name) ROW(name, Drop)
#define ROW(name, handler) Handle<decltype(RecordOf(ProcessPacket_##name)), handler>

constexpr Row kGameRows[] = {
    {1, HANDLED(MergedPacket)},
    {2, HANDLED(DownloadFile)},
    {5, HANDLED(QueryAuthInfo)},
    {6, HANDLED(VerifyVersion)},
    {9, HANDLED(Error)},
    {10, HANDLED(Ping)},
    {12, HANDLED(UpdateAuthToken)},
    {13, HANDLED(UpdatePaymentOrderId)},
    {14, HANDLED(AppleInAppPurchase)},
    {15, HANDLED(AppleInAppPurchase)},
    {33, IGNORED(QuickLoginServer)},
    {35, IGNORED(BindUserPassword)},
    {37, IGNORED(CreateNewAccount)},
    {39, HANDLED(NewHero)},
    {40, HANDLED(LoadHero)},
    {41, HANDLED(SynchSubject)},
    {42, HANDLED(EnableSubject)},
    {43, IGNORED(DeleteSubject)},
    {44, HANDLED(EnterScene)},
    {46, HANDLED(QueryAllUnit)},
    {47, HANDLED(DeleteUnit)},
    {48, HANDLED(LoadPlayer)},
    {49, HANDLED(LoadPopulace)},
    {50, IGNORED(LoadBuddy)},
    {51, HANDLED(SynchPlayer)},
    {52, HANDLED(SynchItemOfPlayer)},
    {53, HANDLED(SynchBuddiesOfPlayer)},
    {55, HANDLED(SyncPopulaceBlood)},
    {56, HANDLED(SynchMsg)},
    {57, HANDLED(SynchBuddy)},
    {59, HANDLED(FireBuddy)},
    {61, HANDLED(BuddyInherit)},
    {62, HANDLED(WalletSlotCount)},
    {63, HANDLED(WalletSlotChanged)},
    {64, HANDLED(WalletSlotNumber)},
    {65, HANDLED(WalletSortMerge)},
    {66, HANDLED(WalletRemoveSlot)},
    {67, HANDLED(WalletSynchClient)},
    {70, HANDLED(TreasureWalletSecs)},
    {75, HANDLED(EquipDigHole)},
    {79, HANDLED(MissionAccept)},
    {80, HANDLED(MissionDelete)},
    {81, HANDLED(MissionComplete)},
    {83, IGNORED(MissionAwardGoods)},
    {85, HANDLED(ChooseFormation)},
    {86, HANDLED(JoinFormation)},
    {87, HANDLED(LeaveFormation)},
    {88, HANDLED(AddFormation)},
    {89, HANDLED(EatFoods)},
    {90, HANDLED(HomeFuncLevup)},
    {91, HANDLED(HomeFuncEvent)},
    {92, HANDLED(FeedChicken)},
    {93, HANDLED(HomeFarmland)},
    {94, HANDLED(FoodMaterialChg)},
    {96, IGNORED(QueryFriendKitchenInfo)},
    {97, HANDLED(TimerSecsChg)},
    {99, HANDLED(HomeCemeteryStr)},
    {100, HANDLED(HomeCemeteryInt)},
    {101, HANDLED(SkillUpLev)},
    {102, HANDLED(LifeSoulLevExp)},
    {103, HANDLED(LifeSoulPushTimes)},
    {104, HANDLED(BuddyTrain)},
    {105, HANDLED(KitchenRobInfo)},
    {106, HANDLED(KitchenRobUnitList)},
    {107, HANDLED(MoveTo)},
    {108, HANDLED(TransmitTo)},
    {111, HANDLED(BattleSimulate)},
    {112, HANDLED(SynchBattleSchedule)},
    {113, HANDLED(SynchAllBattleSchedule)},
    {114, HANDLED(BuyChallenge)},
    {115, HANDLED(SynchSingleData)},
    {116, HANDLED(SynchSingleUint64Data)},
    {117, HANDLED(SynchBuddyLevel)},
    {118, HANDLED(SynchBuddyExp)},
    {119, HANDLED(SynchBuddySoulSlotLv)},
    {120, IGNORED(SynchEquipExterior)},
    {121, HANDLED(SynchChargeRecord)},
    {122, HANDLED(BattleAward)},
    {125, HANDLED(DeleteSociety)},
    {127, HANDLED(DeleteSociety)},
    {128, HANDLED(UpdateSociety)},
    {129, IGNORED(QueryRecommendFriends)},
    {132, HANDLED(FlushDinner)},
    {135, HANDLED(BuddyRankAward)},
    {137, HANDLED(FlushHellroad)},
    {143, HANDLED(SkylampSynchCard)},
    {144, HANDLED(SkylampSynchLeftTime)},
    {145, HANDLED(FriendBattleFlush)},
    {147, HANDLED(FriendBattleSynch)},
    {148, HANDLED(FriendBattleAssist)},
    {149, HANDLED(YearnHometown)},
    {150, HANDLED(TipinfoAdd)},
    {151, HANDLED(TipinfoDel)},
    {152, HANDLED(AccumulateExpGather)},
    {153, HANDLED(AccumulateExpOdd)},
    {154, HANDLED(AthleticsRecord)},
    {155, HANDLED(AthleticsForward)},
    {159, HANDLED(AthleticsHistory)},
    {160, HANDLED(AthleticsAward)},
    {162, HANDLED(RobKitchenAward)},
    {165, HANDLED(Notice)},
    {166, HANDLED(SynchHeroState)},
    {168, HANDLED(TopList)},
    {170, HANDLED(SynchGuildInfo)},
    {171, HANDLED(SynchGuildList)},
    {172, HANDLED(SynchApplicantList)},
    {173, HANDLED(GuildMemberList)},
    {174, HANDLED(GuildMemberLeave)},
    {176, HANDLED(GuildMemberBeExpeled)},
    {177, HANDLED(GuildDismiss)},
    {178, HANDLED(GuildApply)},
    {179, HANDLED(GuildApplicantAdded)},
    {180, HANDLED(GuildCancelApply)},
    {181, HANDLED(GuildApplicantCanceled)},
    {183, HANDLED(GuildDenyApplicant)},
    {184, HANDLED(GuildApplyDenied)},
    {185, HANDLED(GuildMemberJoin)},
    {186, HANDLED(SynchGuildLev)},
    {187, HANDLED(SynchGuildExp)},
    {188, HANDLED(SynchGuildRank)},
    {189, HANDLED(GuildMemberLevChanged)},
    {190, HANDLED(GuildMemberOnlineChanged)},
    {191, HANDLED(GuildMemberContributionChange)},
    {192, HANDLED(GuildMemberPositionChanged)},
    {193, HANDLED(GuildMyConsumeContribution)},
    {194, HANDLED(GuildMyBit)},
    {197, HANDLED(GuildAnnouncement)},
    {198, HANDLED(GuildForbidApply)},
    {199, HANDLED(GuildCeremonyJoin)},
    {200, HANDLED(GuildCeremonyCallMonster)},
    {201, HANDLED(GuildCeremonyEnd)},
    {202, HANDLED(GuildLottery)},
    {203, IGNORED(GuildContribute)},
    {204, HANDLED(SynchGuildSavingContribution)},
    {205, HANDLED(SynchGuildClearTime)},
    {206, HANDLED(RobSoulFlushList)},
    {207, HANDLED(RobSoulFight)},
    {208, HANDLED(RobSoulFlushInfo)},
    {209, HANDLED(RobSoulAdd)},
    {210, HANDLED(RobSoulFightFail)},
    {211, HANDLED(RobSoulStart)},
    {212, HANDLED(RobSoulAward)},
    {213, HANDLED(FlushChallenge)},
    {214, HANDLED(FlushFight)},
    {215, HANDLED(RobSoulOtherFightInfo)},
    {216, HANDLED(RobSoulTopOne)},
    {218, HANDLED(RobSoulSyncFightChance)},
    {219, HANDLED(RobSoulNotice)},
    {221, HANDLED(GlobalBossStart)},
    {223, HANDLED(GlobalBossInfo)},
    {224, HANDLED(GlobalBossAdd)},
    {225, HANDLED(GlobalBossSelfAdd)},
    {226, HANDLED(GlobalBossAward)},
    {227, HANDLED(GlobalBossGuild)},
    {228, HANDLED(GlobalBossRevive)},
    {230, HANDLED(GlobalBossCircle)},
    {231, HANDLED(GlobalBossAddFail)},
    {232, HANDLED(GlobalBossHero)},
    {233, HANDLED(GlobalBossSelfHero)},
    {234, HANDLED(GlobalBossSelfGuild)},
    {235, HANDLED(SynchPlayerGuildName)},
    {239, HANDLED(MissionDaily_FlushAll)},
    {240, HANDLED(MissionDaily_FlushSingle)},
    {241, HANDLED(MissionDaily_FlushAward)},
    {242, HANDLED(PlayBattleDescript)},
    {243, HANDLED(PlayBattleRecord)},
    {244, HANDLED(Match1V1_Entered)},
    {245, HANDLED(Match1V1_Gold)},
    {246, HANDLED(Match1V1_QueryTeam)},
    {247, HANDLED(Match1V1_QueryRecord)},
    {248, HANDLED(Match1V1_AnteUp)},
    {249, HANDLED(Match1V1_StepChanged)},
    {250, HANDLED(GhostSoulLevelUpRt)},
    {251, HANDLED(GhostSoulRand)},
    {252, HANDLED(GhostSoulCoolDown)},
    {253, HANDLED(GhostSoulRefreshAll)},
    {254, HANDLED(GhostSoulActivityEnd)},
    {256, HANDLED(GhostSoul_SlotOpenRt)},
    {257, HANDLED(WalletReOrder)},
    {258, HANDLED(BackpackAdd)},
    {259, HANDLED(PlayWarRecord)},
    {260, HANDLED(GuildWar_Entered)},
    {261, HANDLED(GuildWar_Gold)},
    {262, HANDLED(GuildWar_TeamList)},
    {263, HANDLED(GuildWar_TeamDetail)},
    {264, HANDLED(GuildWar_KnockoutRecord)},
    {265, HANDLED(GuildWar_AnteUp)},
    {266, HANDLED(GuildWar_StepChanged)},
    {274, HANDLED(Server_SimpleInfo)},
    {275, HANDLED(StopLoadingLayer)},
    {276, HANDLED(Store_SyncVersion)},
    {279, HANDLED(Store_SyncStoreAll)},
    {280, HANDLED(Store_BuyGoods)},
    {281, HANDLED(MonthlyCard_RefreshAll)},
    {282, HANDLED(MonthlyCard_AddCard)},
    {283, HANDLED(MonthlyCard_GetDayGold)},
    {284, HANDLED(EnterGame)},
    {285, HANDLED(NewbieActivity_ChargeReturn)},
    {286, HANDLED(NewbieActivity_BuyGoods)},
    {287, HANDLED(NewbieActivity_TimeLastSecs)},
    {288, HANDLED(NewbieActivity_ChargeRecord)},
    {289, HANDLED(NewbieActivity_ChargeSingleRecord)},
    {290, HANDLED(DungeonOpenElite)},
    {291, IGNORED(FriendFacebookShare)},
    {292, HANDLED(AuthGoodsInfo)},
};

constexpr Row kServerListRows[] = {
    {8, HANDLED(ListServer)},
    {9, HANDLED(Error)},
};

/** The row of each packet id, counted from 1; 0 where there is none. */
template <const auto& rows>
constexpr auto kPlaces = [] {
    std::array<uint8_t, Iocp::kPacketIdEnd> places{};
    uint8_t place = 0;
    for (const Row& row : rows) places[row.id] = ++place;
    return places;
}();

template <const auto& rows>
void Dispatch(TcpClient* client, const void* packet, int length) {
    NetReadStream stream(packet, uint32_t(length));
    const uint16_t id = stream.header().id;
    const int place = id < Iocp::kPacketIdEnd ? kPlaces<rows>[id] : 0;
    if (place != 0) rows[place - 1].handle(client, stream);
}

} // namespace

void DispatchPacket(TcpClient* client, const void* packet, int length) {
    Dispatch<kGameRows>(client, packet, length);
}

void DispatchServerListPacket(TcpClient* client, const void* packet, int length) {
    Dispatch<kServerListRows>(client, packet, length);
}

} // namespace Hollowmere
