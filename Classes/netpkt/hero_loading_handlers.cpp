// Loading the player's hero, which arrives in pages after the login: the hero itself, its buddies,
// the wallets, the subjects. Each page says which one to request next.
//
// After a lost connection the server sends all pages at once, without requests. They update the
// existing hero, so that its listeners and the open dialogs stay valid.

#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/application/activity.h"
#include "Classes/application/connections.h"
#include "Classes/application/data_gather.h"
#include "Classes/application/later.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/scenes.h"
#include "Classes/application/world.h"
#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/named_wallets.h"
#include "Classes/netpkt/requests.h"
#include "Classes/unit/hero_unit.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <algorithm>
#include <set>

namespace Hollowmere {

namespace {

constexpr float kPatience = 30;        // seconds to wait for a page
constexpr float kUntilOnStage = 0.01f; // seconds until the next screen is on stage

/** Number of requests; an old timeout compares it to see whether loading has made progress. */
unsigned requests = 0;

void giveUp(const std::shared_ptr<QVHeroUnit>& hero) {
    TipInfoLayer::closeTip();
    tell(hero, TR("读取角色数据超时，请重新登录"),
         [] { GameScenes::shared()->SwitchTo_LoginScene(false); },
         {.title = TR("读取超时"), .isBadNews = true});
}

/** For a hero that the tables don't know, perhaps from a newer version of the game. */
void refuseHero() {
    GameScenes::shared()->SwitchTo_LoginScene(false);
    callLater(kUntilOnStage,
              [] { tell(TR("无法读取角色数据，请更新游戏后重新登录"), TR("版本过旧")); });
}

template <class Page, class... Values>
void askFor(const Page& page, const Values&... values) {
    page(values...);
    callLater(kPatience, [asked = ++requests] {
        const auto hero = leadHero();
        // Without a connection, the reconnection question handles the failure instead.
        if (hero && hero->get_Loading() && asked == requests &&
            GameConnections::shared()->get_Connected())
            giveUp(hero);
    });
}

void loadSubject(const std::shared_ptr<QVSubject>& subject, const XString& name,
                 const XString& text) {
    pyx_singlebyte::XmlParse document;
    if (!subject)
        PYX::Log("There is no subject %s", name.c_str());
    else if (document.Parse(text, uint32_t(text.GetLength())))
        subject->SerializeXml(document, 1);
    else
        PYX::Log("The document of %s can't be read", name.c_str());
}

/** Hires, dismisses or replaces a buddy. A buddy without a record in the tables becomes a
 *  placeholder, because the server counts it among the others. */
void applyBuddy(const std::shared_ptr<QVHeroUnit>& hero, const NetPacket_SynchBuddy& packet) {
    enum Mode { kReplaces = 2 };
    const bool fired = packet.flags & NetPacket_SynchBuddy::kFired;
    const int mode = packet.flags & ~NetPacket_SynchBuddy::kFired;

    BuddyAttribute* record = theAtt.Find<BuddyAttribute>(packet.buddyId);
    if (!record) {
        PYX::Log("There is no buddy %u", packet.buddyId);
    } else if (const auto known = hero->get_EquipableUnit(record->Guid)) {
        if (fired) {
            hero->Buddy_Fire(unsigned(known->RankId));
        } else { // called by a scroll, before the server could tell its level
            known->set_Level(int(packet.level));
            hero->SubjectDirtyMask |= 1;
        }
        return;
    } else if (hero->Buddy_FindFiredBuddy(record->Guid)) {
        if (!fired) hero->Buddy_Hire(record);
        return;
    }

    const auto buddy = QVBuddyUnit::make();
    if (!buddy->Initialize(hero, packet)) return;
    if (mode < kReplaces)
        hero->Buddy_Add__(buddy, fired);
    else
        hero->Buddy_Replace(packet.index, buddy);
}

std::shared_ptr<QVBuddyUnit> findBuddy(const HeroBuddies::Buddies& buddies,
                                       const BuddyAttribute* record) {
    const auto found = std::ranges::find(
        buddies, record, [](const auto& buddy) { return buddy->get_BuddyAttribute(); });
    return found == buddies.end() ? nullptr : *found;
}

/** How many hired buddies the server has sent since the hero's own data. */
size_t hiredBuddies = 0;

/** Handles one page. The server sends the hired buddies in their order, then the dismissed ones. */
void loadBuddy(const std::shared_ptr<QVHeroUnit>& hero, const NetPacket_SynchBuddy& packet) {
    BuddyAttribute* const record = QVBuddyUnit::FindRecord(packet.buddyId);
    const auto& hired = hero->get_Buddies();
    if (packet.flags & NetPacket_SynchBuddy::kFired) {
        if (const auto known = findBuddy(hired, record)) hero->Buddy_Fire(unsigned(known->RankId));
        // The server sends its equipment when it is hired again.
        if (const auto known = findBuddy(hero->get_FiredBuddies(), record))
            known->get_Wallet(Wallet_Worn)->DelAllItem();
    } else {
        hiredBuddies = std::max(hiredBuddies, size_t(packet.index));
        // Other buddies at this index were dismissed, or follow on a later page.
        while (packet.index > 0 && hired.size() >= packet.index &&
               hired[packet.index - 1u]->get_BuddyAttribute() != record)
            hero->Buddy_Fire(packet.index);
        if (hired.size() < packet.index && findBuddy(hero->get_FiredBuddies(), record))
            hero->Buddy_Hire(record);
    }
    auto known = findBuddy(hired, record);
    if (!known) known = findBuddy(hero->get_FiredBuddies(), record);
    if (!known) return applyBuddy(hero, packet);
    known->set_Level(int(packet.level));
    known->AddExp(packet.experience);
    known->SoulSlotLv = packet.soulSlotLevels;
}

/** The occupied slots of the wallet that is being received. */
std::set<size_t> filled;

/** Equal goods keep their object, because a dialog may have selected it. */
void placeGoods(QVWallet& wallet, const GoodsNetDefine& define) {
    const auto goods = QVGoods::make(define);
    if (!goods || !HasSlot(wallet, define.slot)) return;
    filled.insert(define.slot);
    const auto known = wallet[define.slot];
    if (!known || known->Attribute.get() != goods->Attribute.get() ||
        known->StackDurable != goods->StackDurable || !(known->get_Xml() == goods->get_Xml()))
        wallet.SwapItem(define.slot, goods, WalletSynch_Bulk);
}

void emptyOtherSlots(QVWallet& wallet) {
    for (size_t slot = 0; slot < size_t(wallet.get_SlotCount()); ++slot)
        if (wallet[slot] && !filled.contains(slot))
            wallet.SwapItem(slot, nullptr, WalletSynch_Bulk);
    filled.clear();
}

} // namespace

void ProcessPacket_LoadHero(TcpClient*, NetPacket_LoadHero& packet) {
    const int sex = packet.sex & ~NetPacket_LoadHero::kNoCompanionPull;
    filled.clear();
    hiredBuddies = 0;
    XString level;
    level.Format("%d", packet.level);
    if (!GameWorld::shared()->CreateLeadRole(packet)) return refuseHero();
    DataGather::PlayerSetSex(sex);
    DataGather::PlayerSetLevel(packet.level);
    Activity::shared().ReportRoleData(1, 0, packet.name, level);
    if (!(packet.sex & NetPacket_LoadHero::kNoCompanionPull)) askFor(Request::Buddies, 0);
}

void ProcessPacket_SynchBuddy(TcpClient*, NetPacket_SynchBuddy& packet) {
    const auto hero = leadHero();
    if (!hero) return;
    if (packet.buddyId == 0) return askFor(Request::Wallets);
    const bool isPage = (packet.flags & ~NetPacket_SynchBuddy::kFired) == 0;
    if (!hero->get_Loading()) return applyBuddy(hero, packet);
    loadBuddy(hero, packet);
    if (isPage) askFor(Request::Buddies, packet.index & ~0x80);
}

void ProcessPacket_WalletSynchClient(TcpClient*, NetPacket_WalletSynchClient& packet) {
    if (packet.unit == NetPacket_WalletSynchClient::kAllSent) return askFor(Request::Subjects, 0);
    if (packet.wallet & NetPacket_WalletSynchClient::kEndOfWallet) {
        // First all wallets of the hero, then the worn goods of each buddy.
        packet.wallet = uint8_t((packet.wallet & ~NetPacket_WalletSynchClient::kEndOfWallet) + 1);
        if (packet.unit != 0 || packet.wallet >= Wallet_None) {
            ++packet.unit;
            packet.wallet = Wallet_Worn;
        }
        return askFor(Request::Wallets, packet);
    }

    const auto wallet = FindWallet(packet.unit, packet.wallet);
    if (!wallet) return;
    for (const GoodsNetDefine& define : packet.goods) placeGoods(*wallet, define);
    if (!packet.goods.empty()) return;
    if (leadHero()->get_Loading()) emptyOtherSlots(*wallet);
    wallet->UpdateAllItems();
}

void ProcessPacket_SynchSubject(TcpClient*, NetPacket_SynchSubject& packet) {
    const auto hero = leadHero();
    if (!hero) return;
    if (packet.pageCount < 0 && packet.pageIndex < 0) {
        // A scroll hires at once, but its request may have been lost with the connection.
        hero->Buddy_KeepFirst(hiredBuddies);
        hero->FinishLoad();
        ++requests; // The time limit of this loading must not end a later one.
        Request::MoreTips();
        if (MainGameScene* scene = GameScenes::shared()->get_MainGameScene()) scene->showHeroAnew();
        return;
    }
    loadSubject(hero->EnableSubject(packet.name), packet.name, packet.document);
    if (packet.pageCount >= 0)
        askFor(Request::Subjects, (packet.pageIndex + 1) | (packet.pageCount << 16));
}

void ProcessPacket_EnableSubject(TcpClient*, NetPacket_EnableSubject& packet) {
    const auto hero = leadHero();
    if (!hero) return;
    auto subject = hero->EnableSubject(packet.name);
    if (subject && packet.minorIndex > 0) subject = subject->get_MinorSubject(packet.minorIndex);
    loadSubject(subject, packet.name, packet.document);
}

} // namespace Hollowmere
