/*
 * Keeps the state of the hero's soul draws and turns the player's choice into a request. Rand
 * checks the kind, the free bag slots and the currency, asks before ten draws for ingots, and ends
 * in send. No draw is decided here: after loading, the stored values change when one of the notice
 * functions runs, and each of those raises GhostSoulChanged with its own event number.
 * IsGhostSoulActivityStart stands apart and reads the schedule from a file.
 */
#include "Classes/subject/ghost_souls_subject.h"

#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/att/setting_rows.h"
#include "Classes/att/xml_fields.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/netpkt/server_time.h"
#include "Classes/rules/ghost_souls_rules.h"
#include "Classes/unit/hero_unit.h"
#include "framework/data_file.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

int QVGhostSoulSubject::SerializeXml(XmlNode& node, int load) {
    static constexpr const char* kKept[] = {"LVFC", "LVFG", "LVFC1", "LVFG1"};
    XmlFields fields(node, load);
    fields("CoolDown", CoolDown);
    fields("Lucky", Luck);
    fields("UseNum", DrawsUsed);
    fields("HaveUse10", used_);
    for (size_t i = 0; i < kept_.size(); ++i) {
        fields(kKept[i], kept_[i]);
        // A document without the attribute sets the value to 100, even if another number was held
        // before.
        if (load && !node.FindAttrib(kKept[i])) kept_[i] = 100;
    }
    // The costs and the needed item are only read, so a saved document does not contain them.
    if (!load) return 1;
    fields("CopperCost", CopperCost);
    fields("GoldCost", GoldCost);
    fields("NeedItemGUID", needItem_);
    return 1;
}

bool QVGhostSoulSubject::TestBagFree(int kind) const {
    const auto bag = Owner ? Owner->get_Wallet(Wallet_GhostSouls) : nullptr;
    if (!bag) return false;
    const int needed = kind == kTenForMoney || kind == kTenForIngots ? 10 : 1;
    return bag->get_FreeSlots() >= needed || refuse(TR("魂魄背包空间不足"), 5);
}

void QVGhostSoulSubject::Rand(int kind) {
    // The range check lets the comparisons below work: 2 and 3 are the ten-draw kinds, so kind >=
    // kTenForMoney covers both.
    if (kind < kOneForMoney || kind > kTenForIngots || !TestBagFree(kind)) return;
    const int draws = kind >= kTenForMoney ? kPaidOfTenSouls : 1;
    if (kind == kOneForMoney || kind == kTenForMoney) {
        if (Owner->TestChgCurrency(Money_Paper, -int64_t(CopperCost) * draws, false))
            send(kind);
        else
            GamePayment::shared()->notifyGetCopper(TR("纸钱数量不足，是否前往望乡台获取?"));
        return;
    }
    // The product is formed in 64 bits and then capped, because the question and its price take a
    // 32-bit number.
    const int price = int(std::min<int64_t>(int64_t(GoldCost) * draws, INT32_MAX));
    if (!Owner->TestChgCurrency(Money_Ingots, -int64_t(price), false))
        GamePayment::shared()->notifyChargeGold(TR("元宝数量不足，是否前往充值？"));
    else if (kind == kOneForIngots)
        send(kind);
    else
        askToPay(get_Master(), PYX::FormatTranslated("要花费%d元宝进行十次聚魂吗?", price),
                 unsigned(price), {"GhostSoul/rand"}, [this, kind] { send(kind); },
                 {.yes = TR("确 定"),
                  .title = TR("十次聚魂"),
                  .picture = "ui/image/icon/item/soul4.png"});
}

void QVGhostSoulSubject::send(int kind) {
    if (!Request::DrawGhostSouls(kind)) return;
    GhostSoulChanged(this, kDrawAsked);
}

void QVGhostSoulSubject::FlushRand(const NetPacket_GhostSoul_RandSoulResult& packet) {
    // Maps kinds 0, 1, 2, 3 to bits 4, 8, 1, 2, the ones tested by HaveUseCopper, HaveUseGold,
    // HaveUse10Copper and HaveUse10Gold.
    constexpr int kBits[] = {4, 8, 1, 2}; // indexed by the kind of draw
    LastDraw = packet.value;
    // An unknown kind must not index kBits; it still becomes LastDraw, and listeners still hear of
    // it.
    if (LastDraw >= kOneForMoney && LastDraw <= kTenForIngots) used_ |= kBits[LastDraw];
    Result = packet;
    GhostSoulChanged(this, kDrawn);
}

void QVGhostSoulSubject::FlushCoolDown(uint64_t time) {
    CoolDown = time;
    GhostSoulChanged(this, kCooldownCame);
}

void QVGhostSoulSubject::RefreshAll(const NetPacket_GhostSoul_RefreshAll& packet) {
    Luck = packet.luck;
    Activity = packet.activity;
    CoolDown = packet.coolDown;
    DrawsUsed = packet.drawsUsed;
    GhostSoulChanged(this, kRefreshed);
}

void QVGhostSoulSubject::ActivityStart(int32_t running) {
    Activity = running;
    GhostSoulChanged(this, kActivityChanged);
}

void QVGhostSoulSubject::FlushEatEnd() {
    GhostSoulChanged(this, kEaten);
}

void QVGhostSoulSubject::OnSlotOpenRt(const NetPacket_Int& packet) {
    inform(packet.value ? TR("铸魂成功") : TR("铸魂失败"));
    SlotForged = packet.value;
    GhostSoulChanged(this, kSlotForged);
}

bool IsGhostSoulActivityStart() {
    pyx_singlebyte::XmlParse document;
    if (!LoadXmlFromFile(document, "db/plateform_config.xml", false, true)) return false;
    GhostSoulActivityAttribute activity;
    activity.SerializeXml(document);
    return IsSoulActivityOn(activity, uint64_t(ServerTime()));
}

} // namespace Hollowmere
