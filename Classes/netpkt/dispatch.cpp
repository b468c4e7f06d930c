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
#include "framework/log.h"

#include <array>
#include <type_traits>

namespace Hollowmere {

namespace {

struct Row {
    uint16_t id;
    void (*handle)(TcpClient*, NetReadStream&);
    const char* name;
    bool handled;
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

// A message is PENDING as long as its handler is not written: then it is decoded and dropped. One
// that is IGNORED has no effect on the client, or its result comes with another message.
#define HANDLED(name) ROW(name, ProcessPacket_##name, true)
#define IGNORED(name) ROW(name, Drop, true)
#define PENDING(name) ROW(name, Drop, false)
#define ROW(name, handler, handled)                                                                \
    Handle<decltype(RecordOf(ProcessPacket_##name)), handler>, #name, handled

constexpr Row kGameRows[] = {
    {1, HANDLED(MergedPacket)},
    {2, HANDLED(DownloadFile)},
    {5, HANDLED(QueryAuthInfo)},
    {6, HANDLED(VerifyVersion)},
    {9, HANDLED(Error)},
    {10, HANDLED(Ping)},
    {12, PENDING(UpdateAuthToken)},
    {13, PENDING(UpdatePaymentOrderId)},
    {14, PENDING(AppleInAppPurchase)},
    {15, PENDING(AppleInAppPurchase)},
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
    {89, PENDING(EatFoods)},
    {90, PENDING(HomeFuncLevup)},
    {91, PENDING(HomeFuncEvent)},
    {92, PENDING(FeedChicken)},
    {93, PENDING(HomeFarmland)},
    {94, PENDING(FoodMaterialChg)},
    {96, IGNORED(QueryFriendKitchenInfo)},
    {97, HANDLED(TimerSecsChg)},
    {99, PENDING(HomeCemeteryStr)},
    {100, PENDING(HomeCemeteryInt)},
    {101, HANDLED(SkillUpLev)},
    {102, PENDING(LifeSoulLevExp)},
    {103, PENDING(LifeSoulPushTimes)},
    {104, PENDING(BuddyTrain)},
    {105, PENDING(KitchenRobInfo)},
    {106, PENDING(KitchenRobUnitList)},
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
    {125, PENDING(DeleteSociety)},
    {127, PENDING(DeleteSociety)},
    {128, PENDING(UpdateSociety)},
    {129, PENDING(QueryRecommendFriends)},
    {132, PENDING(FlushDinner)},
    {135, PENDING(BuddyRankAward)},
    {137, PENDING(FlushHellroad)},
    {143, PENDING(SkylampSynchCard)},
    {144, PENDING(SkylampSynchLeftTime)},
    {145, PENDING(FriendBattleFlush)},
    {147, PENDING(FriendBattleSynch)},
    {148, PENDING(FriendBattleAssist)},
    {149, PENDING(YearnHometown)},
    {150, HANDLED(TipinfoAdd)},
    {151, HANDLED(TipinfoDel)},
    {152, PENDING(AccumulateExpGather)},
    {153, PENDING(AccumulateExpOdd)},
    {154, PENDING(AthleticsRecord)},
    {155, PENDING(AthleticsForward)},
    {159, PENDING(AthleticsHistory)},
    {160, HANDLED(AthleticsAward)},
    {162, HANDLED(RobKitchenAward)},
    {165, HANDLED(Notice)},
    {166, HANDLED(SynchHeroState)},
    {168, PENDING(TopList)},
    {170, PENDING(SynchGuildInfo)},
    {171, PENDING(SynchGuildList)},
    {172, PENDING(SynchApplicantList)},
    {173, PENDING(GuildMemberList)},
    {174, PENDING(GuildMemberLeave)},
    {176, PENDING(GuildMemberBeExpeled)},
    {177, PENDING(GuildDismiss)},
    {178, PENDING(GuildApply)},
    {179, PENDING(GuildApplicantAdded)},
    {180, PENDING(GuildCancelApply)},
    {181, PENDING(GuildApplicantCanceled)},
    {183, PENDING(GuildDenyApplicant)},
    {184, PENDING(GuildApplyDenied)},
    {185, PENDING(GuildMemberJoin)},
    {186, PENDING(SynchGuildLev)},
    {187, PENDING(SynchGuildExp)},
    {188, PENDING(SynchGuildRank)},
    {189, PENDING(GuildMemberLevChanged)},
    {190, PENDING(GuildMemberOnlineChanged)},
    {191, PENDING(GuildMemberContributionChange)},
    {192, PENDING(GuildMemberPositionChanged)},
    {193, PENDING(GuildMyConsumeContribution)},
    {194, PENDING(GuildMyBit)},
    {197, PENDING(GuildAnnouncement)},
    {198, PENDING(GuildForbidApply)},
    {199, PENDING(GuildCeremonyJoin)},
    {200, PENDING(GuildCeremonyCallMonster)},
    {201, PENDING(GuildCeremonyEnd)},
    {202, PENDING(GuildLottery)},
    {203, PENDING(GuildContribute)},
    {204, PENDING(SynchGuildSavingContribution)},
    {205, PENDING(SynchGuildClearTime)},
    {206, PENDING(RobSoulFlushList)},
    {207, HANDLED(RobSoulFight)},
    {208, PENDING(RobSoulFlushInfo)},
    {209, PENDING(RobSoulAdd)},
    {210, PENDING(RobSoulFightFail)},
    {211, PENDING(RobSoulStart)},
    {212, PENDING(RobSoulAward)},
    {213, PENDING(FlushChallenge)},
    {214, PENDING(FlushFight)},
    {215, PENDING(RobSoulOtherFightInfo)},
    {216, PENDING(RobSoulTopOne)},
    {218, PENDING(RobSoulSyncFightChance)},
    {219, PENDING(RobSoulNotice)},
    {221, PENDING(GlobalBossStart)},
    {223, PENDING(GlobalBossInfo)},
    {224, PENDING(GlobalBossAdd)},
    {225, PENDING(GlobalBossSelfAdd)},
    {226, PENDING(GlobalBossAward)},
    {227, PENDING(GlobalBossGuild)},
    {228, PENDING(GlobalBossRevive)},
    {230, PENDING(GlobalBossCircle)},
    {231, PENDING(GlobalBossAddFail)},
    {232, PENDING(GlobalBossHero)},
    {233, PENDING(GlobalBossSelfHero)},
    {234, PENDING(GlobalBossSelfGuild)},
    {235, HANDLED(SynchPlayerGuildName)},
    {239, PENDING(MissionDaily_FlushAll)},
    {240, PENDING(MissionDaily_FlushSingle)},
    {241, PENDING(MissionDaily_FlushAward)},
    {242, HANDLED(PlayBattleDescript)},
    {243, HANDLED(PlayBattleRecord)},
    {244, PENDING(Match1V1_Entered)},
    {245, PENDING(Match1V1_Gold)},
    {246, PENDING(Match1V1_QueryTeam)},
    {247, PENDING(Match1V1_QueryRecord)},
    {248, PENDING(Match1V1_AnteUp)},
    {249, PENDING(Match1V1_StepChanged)},
    {250, PENDING(GhostSoulLevelUpRt)},
    {251, PENDING(GhostSoulRand)},
    {252, PENDING(GhostSoulCoolDown)},
    {253, PENDING(GhostSoulRefreshAll)},
    {254, PENDING(GhostSoulActivityEnd)},
    {256, PENDING(GhostSoul_SlotOpenRt)},
    {257, HANDLED(WalletReOrder)},
    {258, HANDLED(BackpackAdd)},
    {259, HANDLED(PlayWarRecord)},
    {260, PENDING(GuildWar_Entered)},
    {261, PENDING(GuildWar_Gold)},
    {262, PENDING(GuildWar_TeamList)},
    {263, PENDING(GuildWar_TeamDetail)},
    {264, PENDING(GuildWar_KnockoutRecord)},
    {265, PENDING(GuildWar_AnteUp)},
    {266, PENDING(GuildWar_StepChanged)},
    {274, HANDLED(Server_SimpleInfo)},
    {275, HANDLED(StopLoadingLayer)},
    {276, PENDING(Store_SyncVersion)},
    {279, PENDING(Store_SyncStoreAll)},
    {280, PENDING(Store_BuyGoods)},
    {281, PENDING(MonthlyCard_RefreshAll)},
    {282, PENDING(MonthlyCard_AddCard)},
    {283, PENDING(MonthlyCard_GetDayGold)},
    {284, HANDLED(EnterGame)},
    {285, PENDING(NewbieActivity_ChargeReturn)},
    {286, PENDING(NewbieActivity_BuyGoods)},
    {287, PENDING(NewbieActivity_TimeLastSecs)},
    {288, PENDING(NewbieActivity_ChargeRecord)},
    {289, PENDING(NewbieActivity_ChargeSingleRecord)},
    {290, HANDLED(DungeonOpenElite)},
    {291, IGNORED(FriendFacebookShare)},
    {292, PENDING(AuthGoodsInfo)},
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
    if (place == 0) return;
    const Row& row = rows[place - 1];
    if (!row.handled) PYX::Log("Packet %d dropped: %s has no handler yet", id, row.name);
    row.handle(client, stream);
}

} // namespace

void DispatchPacket(TcpClient* client, const void* packet, int length) {
    Dispatch<kGameRows>(client, packet, length);
}

void DispatchServerListPacket(TcpClient* client, const void* packet, int length) {
    Dispatch<kServerListRows>(client, packet, length);
}

} // namespace Hollowmere
