/*
 * Acts as the client's copy of the hero's arena progress. The methods that challenge, buy or end
 * the wait check the local values first, so that hopeless requests never leave the client, and
 * then only ask the server. The counters don't change at that point; they change when the server's
 * record arrives in FlushRecord. Each Flush method stores its packet before it calls
 * AthleticsChanged, so listeners can read the new state from the subject.
 */
#include "Classes/subject/arena_subject.h"

#include "Classes/application/hold_player.h"
#include "Classes/application/messages.h"
#include "Classes/att/vip_capability.h"
#include "Classes/att/xml_fields.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/netpkt/server_time.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/vip.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

constexpr unsigned kTipSeconds = 5;

} // namespace

QVAthleticsSubject::QVAthleticsSubject() = default;
QVAthleticsSubject::~QVAthleticsSubject() = default;

int QVAthleticsSubject::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("CC", Used);
    fields("AC", Bought);
    fields("CD", CooldownEnd);
    fields("ST", RewardTime);
    fields("AR", Rank);
    return 1;
}

void QVAthleticsSubject::FinishSerializeXml() {
    // The hero's own value replaces the rank read from "AR". Without an owner the loaded rank
    // stays.
    if (Owner) Rank = uint32_t(Owner->get_SingleValue(SingleValue_ArenaRank));
}

bool QVAthleticsSubject::Challenge(unsigned opponent) {
    if (!Owner || opponent < 1 || opponent > Opponents.size()) return false;
    // Bought plays no part in this limit, so a purchase helps only once the server sends a lower
    // Used.
    if (Used >= kArenaChallenges) return refuse(TR("挑战次数已经使用完毕"), kTipSeconds);
    // The wait is over in the second CooldownEnd itself: with an end of 1000, the time 999 is
    // refused and 1000 passes.
    if (ServerTime() < int64_t(CooldownEnd))
        return refuse(TR("你之前挑战失败，请稍等"), kTipSeconds);
    return holdPlayer(Request::ArenaChallenge(int(opponent)));
}

bool QVAthleticsSubject::AddChallengeCount() {
    if (!Owner) return false;
    if (Used == 0) return refuse(TR("无须购买挑战次数"), kTipSeconds);
    const VipCapability* vip = VipOf(Owner);
    if (!vip || Bought >= uint32_t(vip->ArenaPurchases))
        return refuse(TR("购买挑战次数达到上限"), kTipSeconds);
    if (Owner->get_Currency(Money_Ingots) < kArenaChallengePrice)
        return refuse(TR("元宝数量不足"), kTipSeconds);
    // The request is in the callback, and Used and Bought keep their values until FlushRecord
    // brings new ones.
    return askToPay(
        get_Master(), PYX::FormatTranslated("要花费%d元宝购买挑战次数吗?", kArenaChallengePrice),
        kArenaChallengePrice, {"athletics/buynum"}, [] { Request::BuyArenaChallenge(); },
        {.yes = TR("确 定"), .title = TR("再来一场"), .picture = "ui/image/icon/matter/drum.png"});
}

bool QVAthleticsSubject::HasCoolDown() const {
    const VipCapability* vip = Owner ? VipOf(Owner) : nullptr;
    return vip && vip->ArenaCooldown;
}

bool QVAthleticsSubject::MayCoolDown() const {
    if (HasCoolDown()) return true;
    // A level of 0 means that there is none to name, so the player gets the general text. With 5
    // he reads "VIP5可以免休整".
    const int needed = VipLevelWith(&VipCapability::ArenaCooldown);
    return refuse(needed ? PYX::FormatTranslated("VIP%d可以免休整", needed)
                         : XString(TR("vip级别过低,无法冷却时间")),
                  kTipSeconds);
}

bool QVAthleticsSubject::ResetCoolDown() {
    if (!Owner || !MayCoolDown()) return false;
    const int64_t minutes = ArenaCooldownPrice(CooldownEnd, ServerTime());
    // The minutes are also the price in ingots. With nothing left to end, the call succeeds
    // without a request, so true doesn't prove that one was sent.
    if (minutes <= 0) return true;
    if (minutes > Owner->get_Currency(Money_Ingots)) return refuse(TR("元宝数量不足"), kTipSeconds);
    return Request::EndArenaCooldown();
}

void QVAthleticsSubject::QueryForward() {
    // An empty name alone marks a slot as vacant; the other fields stay until FlushForward fills
    // the slots again.
    for (Opponent& known : Opponents) known.Name.Empty();
    Request::ArenaOpponents();
}

void QVAthleticsSubject::QueryHistory() {
    Request::ArenaHistory();
}

void QVAthleticsSubject::FlushRecord(const NetPacket_AthleticsRecord& packet) {
    Used = packet.challengesUsed;
    Bought = packet.challengesBought;
    CooldownEnd = packet.coolDownEnd;
    RewardTime = packet.secondTime;
    // std::exchange stores the new rank and returns the old one. If Rank was 12 and the packet
    // says 9, it compares 12 with 9 and reports kNewRank.
    const bool isNew = std::exchange(Rank, packet.rank) != packet.rank;
    AthleticsChanged(this, isNew ? kNewRank : kSameRank);
}

void QVAthleticsSubject::FlushForward(const NetPacket_AthleticsForward& packet) {
    // Runs over the slots and not over the packet: a short packet leaves the remaining slots
    // vacant, and surplus opponents are ignored.
    for (size_t i = 0; i < Opponents.size(); ++i) {
        if (i >= packet.opponents.size()) {
            Opponents[i].Name.Empty();
            continue;
        }
        const auto& from = packet.opponents[i];
        // The values are matched by position, so their order must follow the fields of Opponent.
        Opponents[i] = {from.name,       from.value, uint16_t(from.rank), uint16_t(from.level),
                        from.shownValue, from.look};
    }
    AthleticsChanged(this, kOpponentsCame);
}

void QVAthleticsSubject::FlushHistory(const NetPacket_AthleticsHistory& packet) {
    History = packet.fights;
    AthleticsChanged(this, kHistoryCame);
}

} // namespace Hollowmere
