/*
 * Keeps hired and dismissed buddies in two lists and moves them between the two. A hire starts in
 * DoEmployBuddy, which checks room and money, asks the player if there is a price, and sends the
 * request; Buddy_Hire puts the buddy into the list, and TellHired reports it once the answers are
 * in. A rank is the index in hired_ plus 1, so adding, dismissing and replacing renumber the list
 * before BuddyChanged fires, and listeners see valid ranks.
 */
#include "Classes/unit/hero_buddies.h"

#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/application/screen_marks.h"
#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/inheritance_rules.h"
#include "Classes/rules/purchase_rules.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

// Returns a shared pointer of its own, so the buddy stays alive even if the caller then removes it
// from the list.
std::shared_ptr<QVBuddyUnit> find(const HeroBuddies::Buddies& buddies, const _GUID& guid) {
    for (const auto& buddy : buddies)
        if (buddy->GetBuddyIdentify() == guid) return buddy;
    return {};
}

// A missing wallet counts as full.
int freeSlots(const QVHeroUnit& hero, WalletClassify kind) {
    const auto wallet = hero.get_Wallet(kind);
    return wallet ? wallet->get_FreeSlots() : 0;
}

} // namespace

const QVHeroUnit& HeroBuddies::hero() const {
    return static_cast<const QVHeroUnit&>(*this);
}

QVHeroUnit& HeroBuddies::hero() {
    return static_cast<QVHeroUnit&>(*this);
}

std::shared_ptr<QVEquipableUnit> HeroBuddies::get_EquipableUnit(unsigned rankId) const {
    // Zero must be handled first, because rankId - 1 would wrap around. With two hired buddies,
    // rank 2 gives index 1 and rank 3 gives nothing.
    if (rankId == 0) return hero().get_Master();
    return rankId <= hired_.size() ? hired_[rankId - 1] : nullptr;
}

std::shared_ptr<QVEquipableUnit> HeroBuddies::get_EquipableUnit(const _GUID& guid) const {
    return guid ? std::shared_ptr<QVEquipableUnit>(find(hired_, guid)) : hero().get_Master();
}

bool HeroBuddies::IsBuddyEmployed(const _GUID& guid) const {
    return find(hired_, guid) != nullptr;
}

std::shared_ptr<QVBuddyUnit> HeroBuddies::Buddy_FindFiredBuddy(const _GUID& guid) const {
    return find(fired_, guid);
}

// Sorts a copy: the order of hired_ defines the ranks and must not change.
HeroBuddies::Buddies HeroBuddies::get_RankedBuddies() const {
    Buddies ranked = hired_;
    std::stable_sort(ranked.begin(), ranked.end(), [](const auto& left, const auto& right) {
        return left->get_BuddyAttribute()->ID < right->get_BuddyAttribute()->ID;
    });
    return ranked;
}

// Takes a RankId, not a record ID. If the ranks 1, 2, 3 have the record IDs 30, 10, 20, rank 1 is
// at position 3 and rank 2 at position 1.
unsigned HeroBuddies::Buddy_GetRankIdByBuddyId(unsigned rankId) const {
    const Buddies ranked = get_RankedBuddies();
    for (size_t i = 0; i < ranked.size(); ++i)
        if (unsigned(ranked[i]->RankId) == rankId) return unsigned(i) + 1;
    return 0;
}

bool HeroBuddies::Buddy_TestHire(const BuddyAttribute* record) const {
    if (!record) return false;
    if (hired_.size() >= kMostBuddies) return refuse(TR("鬼仆数量达到上限"));
    // A rank or VIP level that is too low, or a hero without missions, fails without a message.
    if (record->Quality > uint32_t(hero().get_SingleValue(SingleValue_BuddyRank)) ||
        record->Vip > uint32_t(hero().get_SingleValue(SingleValue_VipLevel)) ||
        !hero().get_Mission())
        return false;
    for (const uint32_t mission : record->CompleteMission)
        if (!hero().IsMissionCompleted(mission)) return refuse(TR("需求任务未完成，无法招募"));
    // The item must merely be present; nothing is taken from the wallet here.
    if (record->NeedItem) {
        const ItemKey item(record->NeedItem);
        const auto wallet = item ? hero().get_Wallet(item->Wallet) : nullptr;
        if (!wallet) return false;
        if (wallet->FindFirstSlot(item) < 0) return refuse(TR("需求物品不存在，无法招募"));
    }
    return !IsBuddyEmployed(record->Guid) || refuse(TR("已经招募了"));
}

bool HeroBuddies::Buddy_TestPay(const BuddyAttribute& buddy) const {
    // Goods that call no buddy give null and are passed over.
    for (const auto& goods : hero().get_AllGoods(Wallet_Backpack))
        if (const auto* called = CalledBuddy(*goods->Attribute); called && called->ID == buddy.ID)
            return refuse(PYX::FormatTranslated("背包里的「%s」就能请他来，不花纸钱",
                                                goods->Attribute->Name.c_str()));
    return true;
}

void HeroBuddies::TellHired(const BuddyAttribute& buddy) const {
    if (IsBuddyEmployed(buddy.Guid))
        inform(PYX::FormatTranslated("招募鬼仆%s", buddy.Name.c_str()));
}

/** The player is told when the buddy arrives, because the server may refuse. */
static void hire(const BuddyAttribute& buddy) {
    if (!Request::HireBuddy(buddy.Guid)) return;
    // The lambda keeps a reference and runs later, so the record must outlive the answer.
    // DoEmployBuddy passes one from theAtt, not a temporary.
    WhenAllIsAnswered([&buddy] {
        if (const auto hero = leadHero()) hero->TellHired(buddy);
    });
}

// True means that the hire was reported or attempted, or else it is the result of ask; it doesn't
// mean that the server has agreed.
bool HeroBuddies::DoEmployBuddy(const _GUID& guid) {
    // The buddy of a gift has arrived already, so it needs neither room nor money.
    const bool hasArrived = IsBuddyEmployed(guid);
    if (!hasArrived && hired_.size() >= kMostBuddies) return refuse(TR("鬼仆数量达到上限"));
    const BuddyAttribute* record = theAtt.Find<BuddyAttribute>(guid);
    if (!record) return false;
    if (hasArrived) {
        TellHired(*record);
        return true;
    }
    if (!Buddy_TestPay(*record)) return false;
    if (record->Cost == 0) {
        hire(*record);
        return true;
    }
    // With too little paper money the player is offered a way to get more, and no request is sent.
    if (hero().get_Currency(Money_Paper) < int64_t(record->Cost)) {
        GamePayment::shared()->notifyGetCopper(TR("纸钱数量不足，是否前往望乡台获取?"));
        return false;
    }
    return ask(Asker::always(),
               PYX::FormatTranslated("招募%s要花费%d纸钱，是否招募?", record->Name.c_str(),
                                     int(record->Cost)),
               [record] { hire(*record); },
               {.yes = TR("招募"), .title = TR("招募鬼仆"), .picture = record->HeadIcon});
}

// A wrong rank fails silently. Without a home no ceremony can hold the buddy back.
bool HeroBuddies::Buddy_TestFire(unsigned rankId) const {
    if (rankId == 0 || rankId > hired_.size()) return false;
    const auto& home = hero().get_Home();
    return !home || home->get_TrainedBuddy() != hired_[rankId - 1]->GetBuddyIdentify() ||
           refuse(TR("正在接受供奉仪式的鬼仆不能被解雇"));
}

void HeroBuddies::Buddy_AskToFire(unsigned rankId) const {
    if (!Purchase::MayBegin() || !Buddy_TestFire(rankId)) return;
    const auto& buddy = hired_[rankId - 1];
    // The lambda keeps the GUID instead of the rank: while the question is open, another change of
    // the list could give that rank to a different buddy.
    ask(buddy, PYX::FormatTranslated("确定要解雇 %s 吗？", buddy->get_Name().c_str()),
        [guid = buddy->GetBuddyIdentify()] { Request::FireBuddy(guid); },
        {.yes = TR("解  雇"),
         .title = TR("解雇鬼仆"),
         .picture = buddy->get_BattleAttribute()->HeadIcon,
         .discards = true,
         .isBadNews = true});
}

// InheritancePrice takes the giver's level first, the reverse of the order here.
int HeroBuddies::get_InheritPrice(const QVEquipableUnit& receiver, const QVEquipableUnit& giver) {
    return InheritancePrice(giver.get_Level(), receiver.get_Level());
}

bool HeroBuddies::Buddy_TestInherit(const std::shared_ptr<QVEquipableUnit>& receiver,
                                    const std::shared_ptr<QVEquipableUnit>& giver, bool perfect,
                                    bool checkMoney) const {
    const auto heir = unit_cast<QVBuddyUnit>(receiver);
    if (!heir || !unit_cast<QVBuddyUnit>(giver)) return false;
    // The heir's former goods return to the bags.
    const SlotStates own = heir->wornStates();
    // Counts, for each bag, the heir's goods that would be displaced. If two inherited slots hold
    // backpack goods and a third holds a ghost soul, the backpack needs 2 free slots and the soul
    // bag 1. Slots that the heir has empty need no room.
    std::array<int, Wallet_None> returned{};
    for (const size_t slot : InheritedSlots(*heir->get_BuddyAttribute(), own, giver->wornStates()))
        if (own[slot].item) ++returned[size_t(BagOfEquipment(EquipSlotClassify(slot)))];
    for (const auto bag : {Wallet_Backpack, Wallet_MagicEquipment, Wallet_GhostSouls})
        if (freeSlots(hero(), bag) < returned[size_t(bag)])
            return refuse(PYX::FormatTranslated("背包空间不足,此次传承需要背包空间%d格，"
                                                "鬼器背包空间%d格，魂魄背包空间%d格",
                                                returned[Wallet_Backpack],
                                                returned[Wallet_MagicEquipment],
                                                returned[Wallet_GhostSouls]),
                          5);
    // Money matters just for a perfect inheritance, and the caller can skip that test with
    // checkMoney. The price is negated because TestChgCurrency takes a change.
    return !perfect || !checkMoney ||
           hero().TestChgCurrency(Money_Ingots, -get_InheritPrice(*receiver, *giver), false) ||
           refuse(TR("你的元宝不足"));
}

bool HeroBuddies::Buddy_Inherit(const std::shared_ptr<QVEquipableUnit>& receiver,
                                const std::shared_ptr<QVEquipableUnit>& giver, bool perfect) {
    if (!Buddy_TestInherit(receiver, giver, perfect, true)) return false;
    NetPacket_BuddyInherit request;
    // In this packet the source is the receiver and the target is the giver; keep this assignment.
    request.source = receiver->GetBuddyIdentify();
    request.target = giver->GetBuddyIdentify();
    request.flag = perfect;
    return Request::InheritBuddy(request);
}

bool HeroBuddies::Buddy_Hire(BuddyAttribute* record) {
    // Room is checked before anything is moved. Otherwise a dismissed buddy would leave fired_, be
    // refused by Buddy_Add__ and be lost with its goods.
    if (!record || hired_.size() >= kMostBuddies) return false;
    // A returning buddy skips Buddy_TestHire and keeps its level. It leaves fired_ first, so that
    // it is never in both lists.
    if (const auto known = Buddy_FindFiredBuddy(record->Guid)) {
        std::erase(fired_, known);
        return Buddy_Add__(known, false);
    }
    if (!Buddy_TestHire(record)) return false;
    const auto buddy = QVBuddyUnit::make();
    if (!buddy->Initialize(hero().get_Master(), record)) return false;
    // A record with level 0 still starts at level 1.
    buddy->set_Level(std::max(record->Level, 1)); // the server's answer comes later
    return Buddy_Add__(buddy, false);
}

// With fired set, the buddy goes straight to the dismissed list: it gets rank -1, no event is
// sent, and the limit of hired buddies doesn't apply.
bool HeroBuddies::Buddy_Add__(const std::shared_ptr<QVBuddyUnit>& buddy, bool fired) {
    if (!buddy || !buddy->get_BuddyAttribute()) return false;
    if (fired) {
        buddy->RankId = -1;
        fired_.push_back(buddy);
        return true;
    }
    if (hired_.size() >= kMostBuddies) return false;
    hired_.push_back(buddy);
    renumber();
    hero().SubjectDirtyMask |= 1;
    BuddyChanged(buddy, Buddy_Added, int(hired_.size()) - 1);
    return true;
}

bool HeroBuddies::Buddy_Fire(unsigned rankId) {
    if (rankId == 0 || rankId > hired_.size()) return false;
    // This copy keeps the buddy alive while it is erased from one list and added to the other.
    const auto buddy = hired_[rankId - 1];
    hired_.erase(hired_.begin() + ptrdiff_t(rankId) - 1);
    fired_.push_back(buddy);
    renumber();
    // The shown unit must stay the same after the ranks move. If 3 is shown, dismissing 2 makes it
    // 2, dismissing 3 returns to the hero at 0, and dismissing 4 changes nothing.
    unsigned& shown = hero().curEquipUnitIndex;
    if (shown == rankId)
        shown = 0;
    else if (shown > rankId)
        --shown;
    BuddyChanged(buddy, Buddy_Fired, int(rankId) - 1);
    return true;
}

// Works from the end, so the ranks that remain never move: with 4 hired and a count of 2, ranks 4
// and 3 go. Listeners get the usual event, but the buddy is then taken out of fired_ too, so that
// Buddy_Hire can't restore it.
void HeroBuddies::Buddy_KeepFirst(size_t count) {
    while (hired_.size() > count) {
        const auto unknown = hired_.back();
        Buddy_Fire(unsigned(hired_.size()));
        std::erase(fired_, unknown);
    }
}

// The former buddy goes into neither list. Renumbering gives the new one its rank before the
// event.
bool HeroBuddies::Buddy_Replace(unsigned rankId, const std::shared_ptr<QVBuddyUnit>& buddy) {
    if (rankId == 0 || rankId > hired_.size() || !buddy || !buddy->get_BuddyAttribute())
        return false;
    hired_[rankId - 1] = buddy;
    renumber();
    hero().SubjectDirtyMask |= 1;
    return Buddy_Modify(rankId);
}

bool HeroBuddies::Buddy_Modify(unsigned rankId) {
    if (rankId == 0 || rankId > hired_.size()) return false;
    // Passes a copy of the pointer, because a listener might change hired_ and leave a reference
    // into it dangling.
    BuddyChanged(std::shared_ptr(hired_[rankId - 1]), Buddy_Modified, int(rankId) - 1);
    return true;
}

void HeroBuddies::Buddy_Inherited(const std::shared_ptr<QVEquipableUnit>& receiver,
                                  const std::shared_ptr<QVEquipableUnit>& giver) {
    if (!receiver || !giver || receiver == giver) return;
    const auto heir = unit_cast<QVBuddyUnit>(receiver), from = unit_cast<QVBuddyUnit>(giver);
    if (heir && from) ShowInheritance(heir, *from);
    // The subjects adapt to the inheritance first; the flush then adds up their new battle data.
    for (const auto& subject : hero().get_Subjects()) subject->BuddyInherit(receiver, giver);
    hero().FlushSubject();
    inform(TR("鬼仆传承成功"));
}

void HeroBuddies::renumber() {
    for (size_t i = 0; i < hired_.size(); ++i) hired_[i]->RankId = int(i) + 1;
}

void HeroBuddies::dropBuddies() {
    // Listeners go first, so that no event reaches them while the buddies are destroyed.
    BuddyChanged.clear();
    for (Buddies* buddies : {&hired_, &fired_})
        for (const auto& buddy : std::exchange(*buddies, {})) {
            buddy->Destroy();
            buddy->update(0);
        }
}

} // namespace Hollowmere
