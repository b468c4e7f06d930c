/*
 * Plays a hero with a full bag against a running server and compares what the client and the
 * server make of each operation on goods. A request goes out, settle() waits until the server has
 * dealt with it, and bothSides() or agree() then compares the two states. The first test does this
 * with random operations; the others cover drawing souls, shops, invalid requests, gifts and the
 * list of gains. Without settle() between a request and a comparison, the two sides could be
 * caught at different moments.
 */
#include "Classes/UI/Dialog/main_screen/belongings.h"
#include "Classes/UI/Dialog/shops/buy_from_store.h"
#include "Classes/UI/GameControls/goods_actions.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/goods_statistics.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/populace_functions.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/ghost_souls_rules.h"
#include "Classes/subject/buddy_rank_subject.h"
#include "Classes/subject/ghost_souls_subject.h"
#include "Classes/unit/populace_unit.h"
#include "framework/xml_document.h"
#include "server/features/forging.h"
#include "server/records.h"
#include "tests/Classes/application/server_stage.h"

#include <random>
#include <set>

using namespace Hollowmere;

namespace {

/** A hero with a full bag and money, as the client and the server see it. */
class ItemOperations : public ServerStage {
protected:
    using Request = NetPacket_WalletUseGoods;

    // Equips the hero through orders to the server, with enough of everything that the random
    // operations rarely fail for want of money or goods. The hero is fetched only after settle(),
    // when the results of the orders have arrived.
    ItemOperations() {
        create();
        for (const char* words :
             {"level 45",           "money 0 900000",   "money 1 90000",  "money 2 500",
              "value 26 100000",    "value 25 9",       "goods 竹灯刀",   "goods 铜灯刀",
              "goods 竹斗笠 2",     "goods 竹灯衣",     "goods 竹指环",   "goods 碎萤石 40",
              "goods 碎赤烛石 23",  "goods 碎狐眼石 9", "goods 怨之铃 4", "goods 怨之镜 3",
              "goods 哀之铃",       "goods 游魂 9",     "goods 灯下魂 2", "goods 开槽灵砂 30",
              "goods 灯花糕 150",   "companion 石敢当", "companion 纸童", "goods 初雪气力丹 9",
              "goods 春分生命丹 9", "stones 300",       "value 24 5000"})
            order(words);
        order("done 一件趁手的兵器"); // opens the forge and the gems
        settle();
        hero = application.get_LeadPlayer();
        // The arena gives newcomers a place within a second.
        surface.until([&] { return hero->get_SingleValue(SingleValue_ArenaRank) != 0; });
        theAtt.ItemForgeData[1][10].Stones = 0; // lets the blade be forged further
    }

    /** Waits until the server has answered all earlier requests. */
    void settle() {
        // Uses the application's hero, because the constructor calls this before the member is
        // set.
        const auto player = application.get_LeadPlayer();
        // Serves as a marker: the answer to the request below overwrites it, and a changed value
        // shows that the answer is here. Answers come in the order of the requests, so the earlier
        // ones are done too.
        player->WalletUpdateSecs = UINT32_MAX;
        application.netSend(PacketId::TreasureTime, NetPacket_Int(0));
        // A failed assertion leaves only this function. A caller that must stop as well has to
        // check for it.
        ASSERT_TRUE(surface.until([&] { return player->WalletUpdateSecs != UINT32_MAX; }));
    }
    // Sends the request as it is, without the checks of the client; those are up to the caller.
    void ask(uint8_t unit, WalletClassify wallet, Request::Operation operation, size_t slot,
             unsigned soulGroup = 0) {
        Request request(unit, wallet, operation, uint32_t(slot));
        request.soulGroup = uint8_t(soulGroup);
        application.netSend(PacketId::UseGoods, request);
    }
    void standAt(pane::Vec2 place) {
        // The server works on its world in its own time, so its lock is needed to change the
        // hero's position there.
        const std::lock_guard lock(servers.world().mutex);
        peers::Hero& known = *servers.world().findHero("无名");
        known.x = int32_t(place.x);
        known.y = int32_t(place.y);
    }
    // Returns a number from 0 to count - 1; count must not be 0. Conditions such as "any(4) ||"
    // let an operation through only one time in four.
    size_t any(size_t count) { return random() % count; }
    /** A random occupied slot of the wallet, or the first slot. */
    unsigned anyGoods(const QVEquipableUnit& unit, WalletClassify kind) {
        const auto wallet = unit.get_Wallet(kind);
        // Starts at a random slot and goes round once: with five slots and a start at 3 the order
        // is 3, 4, 0, 1, 2. This favours no slot at the front of the bag.
        const size_t first = any(size_t(wallet->get_SlotCount()));
        for (size_t i = 0; i < size_t(wallet->get_SlotCount()); ++i) {
            const size_t slot = (first + i) % size_t(wallet->get_SlotCount());
            if ((*wallet)[slot]) return unsigned(slot);
        }
        // Slot 0 may be empty here, so callers have to check the goods before they rely on them.
        return 0;
    }

    // The fixed seed repeats the same choices as long as the operations succeed in the same way.
    std::mt19937 random{7};
    std::shared_ptr<QVHeroUnit> hero;
};

TEST_F(ItemOperations, HaveTheSameResultOnBothSides) {
    constexpr WalletClassify kBags[] = {Wallet_Backpack, Wallet_Gems, Wallet_MagicEquipment,
                                        Wallet_GhostSouls};
    const auto bag = [&] { return kBags[any(std::size(kBags))]; };
    // Each sends a request that the client allows; returns false when it is not allowed.
    const std::pair<const char*, std::function<bool(QVEquipableUnit&)>> operations[] = {
        {"wear",
         [&](auto& unit) {
             const auto from = bag();
             const unsigned slot = anyGoods(unit, from);
             if (!unit.Wallet_TestEquipGoods(unit.get_Goods(from, slot))) return false;
             // The soul group is drawn from 0 to 2 whatever the goods are, while the rank says who
             // puts them on.
             ask(uint8_t(unit.RankId), from, Request::kWear, slot, unsigned(any(3)));
             return true;
         }},
        {"take off",
         [&](auto& unit) {
             const unsigned slot = anyGoods(unit, Wallet_Worn);
             // Held back to one time in four, so that enough equipment stays on for forging and
             // inlaying. Wearing something from the worn wallet means taking it off.
             if (any(4) || !unit.Wallet_TestDismountGoods(slot)) return false;
             ask(uint8_t(unit.RankId), Wallet_Worn, Request::kWear, slot);
             return true;
         }},
        {"throw away",
         [&](auto& unit) {
             const unsigned slot = anyGoods(unit, Wallet_Gems);
             if (any(4) || !unit.Wallet_TestAbandonGoods(slot, Wallet_Gems)) return false;
             // Bags belong to the hero, so the request names unit 0 even when a companion was
             // drawn.
             ask(0, Wallet_Gems, Request::kThrowAway, slot);
             return true;
         }},
        {"sell",
         [&](auto& unit) {
             const unsigned slot = anyGoods(unit, Wallet_Backpack);
             if (any(4) || !QVGoods::isSellAvailable(unit.get_Goods(Wallet_Backpack, slot)))
                 return false;
             ask(0, Wallet_Backpack, Request::kSell, slot);
             return true;
         }},
        {"buy back",
         [&](auto& unit) {
             const unsigned slot = anyGoods(unit, Wallet_BuyBack);
             // The wallet is empty until something has been sold, so this can succeed only after a
             // sale.
             if (!unit.get_Goods(Wallet_BuyBack, slot)) return false;
             ask(0, Wallet_BuyBack, Request::kBuyBack, slot);
             return true;
         }},
        {"buy an offer",
         [&](auto& unit) {
             const unsigned slot = anyGoods(unit, Wallet_TreasureOffer);
             if (!hero->PopulaceFunction_TestBuyTreasureGoods(
                     unit.get_Goods(Wallet_TreasureOffer, slot)))
                 return false;
             ask(0, Wallet_TreasureOffer, Request::kBuyOffer, slot);
             return true;
         }},
        {"sort",
         [&](auto&) {
             application.netSend(PacketId::SortWallet, NetPacket_Int(bag()));
             return true;
         }},
        {"forge",
         [&](auto& unit) {
             const unsigned slot = anyGoods(unit, Wallet_Worn);
             // The check comes first and the request is sent only if it passes; the && keeps a
             // refused attempt from reaching the server.
             return unit.Wallet_TestForgeGoods(slot) == Forge_Allowed &&
                    unit.Wallet_ForgeGoods_Client(slot, 0);
         }},
        {"forge five times",
         [&](auto& unit) {
             // Filled by the check with the plan for the five steps; only the verdict matters
             // here.
             ForgePlan plan;
             const unsigned slot = anyGoods(unit, Wallet_Worn);
             return unit.Wallet_TestForge5TimesGoods(slot, plan) == Forge_Allowed &&
                    unit.Wallet_ForgeGoods5Times(slot);
         }},
        {"dig", [&](auto& unit) { return unit.Wallet_DigHole(1 + unsigned(any(2))); }},
        {"inlay",
         [&](auto& unit) {
             return unit.Wallet_InlayGem(anyGoods(unit, Wallet_Worn), anyGoods(unit, Wallet_Gems));
         }},
        {"take a gem out",
         [&](auto& unit) {
             return unit.Wallet_DismountGem(anyGoods(unit, Wallet_Worn), unsigned(any(2)));
         }},
        {"compose",
         [&](auto& unit) {
             const auto gem = unit.get_Goods(Wallet_Gems, anyGoods(unit, Wallet_Gems));
             // The two -1 mean that the gem lies in the bag and not in a piece of equipment.
             return gem && unit.Wallet_ComposeGems(gem->Attribute->ID, -1, -1);
         }},
        {"compose an inlaid one",
         [&](auto& unit) {
             // Looks for the first worn piece whose first hole has a gem that can still become a
             // better one. The gem's partner is ordered from the server, and settle() brings it
             // into the client's bag before composing.
             for (unsigned slot = 1; slot <= EquipSlot_LastOrdinary; ++slot) {
                 const auto worn = unit.get_Goods(Wallet_Worn, slot);
                 const auto gem = worn && !worn->Gems.empty() ? worn->Gems[0] : nullptr;
                 if (!gem || !gem->GuidForge) continue;
                 order(("goods " + std::string(gem->Name)).c_str()); // a second one
                 settle();
                 return unit.Wallet_ComposeGems(gem->ID, int(slot), 0);
             }
             return false;
         }},
        {"compose all",
         [&](auto& unit) {
             const auto gem = unit.get_Goods(Wallet_Gems, anyGoods(unit, Wallet_Gems));
             return gem && unit.Wallet_AKeyComposeGems(gem->Attribute->ID, -1, -1);
         }},
        {"raise magic equipment",
         [&](auto& unit) {
             // The four slots for magic equipment follow directly after the ordinary ones.
             const auto slot = unsigned(EquipSlot_LastOrdinary + 1 + any(4));
             return unit.Wallet_ForgeMagicEquip(slot, any(2), any(2));
         }},
        {"open soul slots",
         [&](auto& unit) { return unit.GhostSoulSlotLevelUp(unsigned(any(3))); }},
        {"feed a soul",
         [&](auto& unit) {
             const unsigned slot = anyGoods(unit, Wallet_GhostSouls);
             const unsigned eaten = anyGoods(unit, Wallet_GhostSouls);
             const auto soul = unit.get_Goods(Wallet_GhostSouls, slot);
             const auto food = unit.get_Goods(Wallet_GhostSouls, eaten);
             // Both draws can hit the same slot, above all with few souls, and a soul can't eat
             // itself.
             if (slot == eaten || !soul || !food || !MayDevour(*soul->Attribute, *food->Attribute))
                 return false;
             NetPacket_GhostSoulLevelUp request;
             request.unit = request.kInBag;
             request.slot = slot;
             request.eatenSlots = {eaten};
             // The full name is needed, because Request alone means the type declared in the
             // fixture.
             return Hollowmere::Request::RaiseGhostSoul(request);
         }},
        {"raise a soul by three others",
         [&](auto& unit) {
             // The first place is the soul to be raised and the other three are its food.
             std::array<int32_t, 4> places;
             for (int32_t& place : places) place = int32_t(anyGoods(unit, Wallet_GhostSouls));
             const auto soul = unit.get_Goods(Wallet_GhostSouls, unsigned(places[0]));
             // A set drops duplicates, so fewer than four entries mean that a soul was drawn
             // twice.
             const std::set<int32_t> different(places.begin(), places.end());
             if (!soul || soul->GhostSoulLv >= kHighestGhostSoul ||
                 different.size() < places.size())
                 return false;
             // Includes the first place, so the soul also has to pass the check against itself.
             for (const int32_t place : places) {
                 const auto food = unit.get_Goods(Wallet_GhostSouls, unsigned(place));
                 if (!food || !MayDevour(*soul->Attribute, *food->Attribute)) return false;
             }
             return Hollowmere::Request::RaiseGhostSoulForMoney(places);
         }},
        {"call a soul",
         [&](auto&) {
             const auto souls = heroSubject<QVGhostSoulSubject>();
             const int kind = int(any(2));
             // Checked beforehand, since a soul that finds no room would be refused.
             if (!souls->TestBagFree(kind)) return false;
             souls->Rand(kind);
             return true;
         }},
        {"dismiss a companion and hire it again",
         [&](auto& unit) {
             const _GUID& buddy = unit.GetBuddyIdentify();
             // The hero has an empty identifier and is passed over. For companions both requests
             // leave without waiting between them, so the server has to handle the second on top
             // of the first.
             if (!buddy || any(4)) return false;
             application.netSend(PacketId::FireBuddy, NetPacket_Guid(buddy));
             application.netSend(PacketId::HireBuddy, NetPacket_Guid(buddy));
             return true;
         }},
        {"eat",
         [&](auto& unit) {
             const auto backpack = hero->get_Wallet(Wallet_Backpack);
             const int slot = backpack->FindFirstSlot(
                 peers::record<ItemAttribute>(any(2) ? "初雪气力丹" : "春分生命丹"));
             // A negative slot means that the hero has run out of these pills. One that wouldn't
             // strengthen the unit is not eaten.
             if (slot < 0 || !Strengthens(unit, *(*backpack)[size_t(slot)])) return false;
             ask(uint8_t(unit.RankId), Wallet_Backpack, Request::kUse, size_t(slot));
             return true;
         }},
        {"inherit",
         [&](auto& unit) {
             // There are two companions, and 3 minus the rank gives the other one: 1 becomes 2,
             // and 2 becomes 1. For the hero, with rank 0, the condition below stops before the
             // pair is used.
             const auto heir = hero->get_EquipableUnit(unsigned(3 - unit.RankId));
             const auto giver = hero->get_EquipableUnit(unsigned(unit.RankId));
             return any(3) == 0 && unit.RankId && hero->Buddy_Inherit(heir, giver, any(2));
         }},
        {"buy equipment for an empty slot",
         [&](auto& unit) {
             const unsigned slot = 1 + unsigned(any(EquipSlot_LastOrdinary));
             // Only slots that are empty, because this purchase puts the piece straight on the
             // unit.
             if (unit.get_Goods(Wallet_Worn, slot)) return false;
             application.netSend(PacketId::BuyEquipment, NetPacket_IntInt(unit.RankId, int(slot)));
             return true;
         }},
        {"take the salary",
         [&](auto&) {
             const auto rank = heroSubject<QVBuddyRankSubject>();
             // The salary can be taken once, so this entry succeeds a single time at most.
             if (rank->SalaryTaken) return false;
             rank->DoAward();
             return true;
         }},
        {"buy room",
         [&](auto& unit) {
             unit.SendBackPackAdd(1);
             return true;
         }},
    };

    // Only programs that link the library ask this.
    EXPECT_TRUE(heroSubject<QVBuddyRankSubject>()->TestAwardRankGift(1));
    EXPECT_FALSE(heroSubject<QVBuddyRankSubject>()->TestAwardRankGift(100));

    std::map<std::string, int> done;
    constexpr int kEnough = 400, kMost = 3000; // shops and chance differ each time
    // Makes at least 400 attempts, refused ones included, and goes on until each operation has
    // succeeded once. The upper bound ends the test if one never does.
    for (int tries = 0; tries < kEnough || (done.size() < std::size(operations) && tries < kMost);
         ++tries) {
        // Operations that have not succeeded yet are tried twice as often.
        size_t next = any(std::size(operations));
        if (done.contains(operations[next].first)) next = any(std::size(operations));
        const auto& [name, operation] = operations[next];
        // The draws 0, 1, 2 and 3 become the units 0, 0, 1 and 2: the hero half of the time, each
        // companion a quarter.
        const auto unit =
            hero->get_EquipableUnit(std::max(unsigned(any(4)), 1u) - 1); // often the hero
        if (!operation(*unit)) continue;
        ++done[name];
        // Stops the test if the server doesn't answer; comparing after that would only report a
        // difference that follows from the wait.
        ASSERT_NO_FATAL_FAILURE(settle());
        surface.frames(2);
        // Compared after every single operation, so that a failure names the one that caused it
        // and not a later one.
        ASSERT_EQ(bothSides().difference(), "") << name << " by unit " << unit->RankId;
        ASSERT_EQ(question(), nullptr) << name << " was refused: " << answer();
    }
    int sum = 0;
    for (const auto& [name, times] : done) sum += times;
    // Guards against a run in which the checks refuse nearly everything and little gets compared.
    EXPECT_GE(sum, 100);
    EXPECT_EQ(done.size(), std::size(operations)) << testing::PrintToString(done);

    // What the client built up change by change must equal what a fresh login delivers; otherwise
    // something was applied on the client and not stored on the server.
    const std::string before = clientState();
    account(PacketId::Login);
    // The member still holds the old hero, so its address can't be reused and a different pointer
    // surely means the new one.
    ASSERT_TRUE(surface.until([&] { return application.get_LeadPlayer() != hero; }));
    ASSERT_TRUE(waitForHero());
    skipScreens();
    EXPECT_TRUE(agree()) << bothSides().difference();
    EXPECT_EQ(clientState(), before) << "after a new login";
}

TEST_F(ItemOperations, DrawSoulsWithTheSameResultOnBothSides) {
    const auto souls = heroSubject<QVGhostSoulSubject>();
    // Ten souls are drawn twice in a row, so the second time starts with a bag that has already
    // been filled.
    for (const auto kind : {QVGhostSoulSubject::kOneForMoney, QVGhostSoulSubject::kOneForIngots,
                            QVGhostSoulSubject::kTenForMoney, QVGhostSoulSubject::kTenForMoney}) {
        const int before = hero->get_Wallet(Wallet_GhostSouls)->get_NumItemSlot();
        souls->Rand(kind);
        settle();
        surface.frames(2);
        // The count on the client has to grow by exactly the number drawn, 10 or 1. Equal states
        // alone would also pass if nothing had been drawn.
        EXPECT_EQ(hero->get_Wallet(Wallet_GhostSouls)->get_NumItemSlot() - before,
                  kind == QVGhostSoulSubject::kTenForMoney ? 10 : 1);
        EXPECT_TRUE(agree()) << bothSides().difference();
    }
}

TEST_F(ItemOperations, BuyGoodsOfCharacters) {
    int bought = 0;
    // Goes through the people of the map and tries each line of each shop they keep, one purchase
    // at a time.
    for (const auto& [id, person] : application.get_Map()->get_Populace()) {
        const auto* record = dynamic_cast<PopulaceAttribute*>(person->get_Attribute());
        // Puts the hero beside the character on the server directly, which saves walking there.
        standAt(person->GetActionShape()->get_Location());
        for (const auto& function : record->Effectors) {
            // Gives null for functions that are no shops. Then there is no store, and the checks
            // below pass over it.
            const auto* shop = dynamic_cast<PopulaceFunction_Shop_Effector*>(function.get());
            const pane::Own<BuyFromStore> store = BuyFromStore::create(shop, id, record->Guid);
            if (store && person->GetActionShape()) {
                const pane::Vec2 place = person->GetActionShape()->get_Location();
                NetPacket_Client_MoveTo target; // characters only sell to heroes beside them
                target.x = int32_t(place.x);
                target.y = int32_t(place.y);
                application.netSend(PacketId::WalkTo, target);
            }
            for (unsigned line = 0; store && line < store->getCount(); ++line) {
                const std::string before = serverState();
                // Goods that the client refuses, for example for their price, are skipped and
                // don't count.
                if (!store->buyGoods(line)) continue;
                ++bought;
                settle();
                surface.frames(2);
                // A purchase that changes nothing on the server would still leave both sides
                // equal, so the change itself is checked first.
                EXPECT_NE(serverState(), before) << answer();
                EXPECT_TRUE(agree()) << bothSides().difference();
            }
            // The number of lines is the first index past the end and must be refused.
            EXPECT_FALSE(store && store->buyGoods(store->getCount()));
        }
    }
    // Makes sure that the loops above really bought something and didn't skip everything.
    EXPECT_GT(bought, 10);
}

// Sends requests that the client would hold back itself: wrong wallets, slots, units, amounts and
// operations. The server has to check them on its own.
TEST_F(ItemOperations, TheServerRefusesInvalidRequests) {
    // The cakes were ordered in the constructor. They can be eaten but not worn, which the list
    // below makes use of.
    const uint32_t tea = uint32_t(
        hero->get_Wallet(Wallet_Backpack)->FindFirstSlot(peers::record<ItemAttribute>("灯花糕")));
    Request wrongGroup(0, Wallet_GhostSouls, Request::kWear, 0);
    // The groups are 0, 1 and 2, so 3 is the first one past the end.
    wrongGroup.soulGroup = 3;
    const auto* shop = peers::record<PopulaceAttribute>("阿灯");
    int32_t seller = 0;
    // Shop requests need the ID of the character on the map, not that of its record. With a real
    // seller, the requests below fail for their goods and not already for an unknown character.
    for (const auto& [id, person] : application.get_Map()->get_Populace())
        if (person->get_Attribute() == shop) seller = int32_t(id);
    // The references keep the packets written in the list alive as long as the array, and they let
    // packets of different types stand in one table.
    const struct {
        PacketId id;
        const NetPacket& request;
    } cheats[] = {
        {PacketId::SortWallet, NetPacket_Int(Wallet_Worn)},
        {PacketId::SortWallet, NetPacket_Int(-1)},
        {PacketId::UseGoods, Request(0, Wallet_Backpack, Request::kSell, UINT32_MAX)},
        {PacketId::UseGoods, Request(0, 200, Request::kSell, 0)},
        {PacketId::UseGoods, Request(9, Wallet_Worn, Request::kWear, 1)},
        {PacketId::UseGoods, Request(9, Wallet_Backpack, Request::kWear, 0)},
        {PacketId::UseGoods, Request(0, Wallet_Backpack, Request::kWear, tea)},
        {PacketId::UseGoods, wrongGroup},
        {PacketId::UseGoods, Request(0, Wallet_TreasureOffer, Request::kWear, 0)},
        {PacketId::UseGoods, Request(0, Wallet_TreasureOffer, Request::kSell, 0)},
        {PacketId::UseGoods, Request(0, Wallet_TreasureOffer, Request::kThrowAway, 0)},
        {PacketId::UseGoods, Request(0, Wallet_Backpack, Request::kBuyBack, 0)},
        {PacketId::UseGoods, Request(0, Wallet_Backpack, Request::kBuyOffer, 0)},
        {PacketId::UseGoods, Request(0, Wallet_Backpack, Request::kForge, 0)},
        {PacketId::UseGoods, Request(0, Wallet_Backpack, 99, 0)},
        {PacketId::BuyGoods, NetPacket_IntIntGuid(0, 0)},
        {PacketId::BuyGoods, NetPacket_IntIntGuid(seller, 0)},
        {PacketId::BuyGoods, NetPacket_IntIntGuid(seller, 99 << 16, shop->Guid)},
        {PacketId::BuyGoods, NetPacket_IntIntGuid(seller, 99, shop->Guid)},
        {PacketId::ComposeGems, NetPacket_ComposeGems(0, 0, -1, -1)},
        {PacketId::ComposeGems, NetPacket_ComposeGems(0, 3001, 1, -1)},
        {PacketId::ComposeGems, NetPacket_ComposeGems(0, 3001, 1, 99)},
        {PacketId::ComposeAllGems, NetPacket_ComposeGems(0, 5001, -1, -1)},
        {PacketId::InlayGem, NetPacket_InalyGem(0, true, 99, 0)},
        {PacketId::InlayGem, NetPacket_InalyGem(0, true, 1, 99)},
        {PacketId::InlayGem, NetPacket_InalyGem(0, false, 1, 99)},
        {PacketId::ForgeMagicEquipment, NetPacket_ForgeMagicEquip()},
        {PacketId::DigHole, NetPacket_IntInt(-1, -1)},
        {PacketId::RaiseGhostSoul, NetPacket_GhostSoulLevelUp()},
        {PacketId::RaiseGhostSoul, NetPacket_4Int({1, 1, 2, 3})},
        {PacketId::RaiseGhostSoul, NetPacket_4Int({0, 2, 2, 3})},
        {PacketId::RaiseGhostSoul, NetPacket_4Int({-1, 1, 2, 99})},
        {PacketId::DrawGhostSouls, NetPacket_Int(4)},
        {PacketId::DrawGhostSouls, NetPacket_Int(-1)},
        {PacketId::RaiseSoulSlots, NetPacket_IntInt(0, 3)},
        {PacketId::RaiseSoulSlots, NetPacket_IntInt(-1, 0)},
        {PacketId::BuyBackpackSlots, NetPacket_Int(41)},
        {PacketId::BuyBackpackSlots, NetPacket_Int(-3)},
        {PacketId::LevelGift, NetPacket_Int(-1)},
        {PacketId::LevelGift, NetPacket_Int(99)},
        {PacketId::TotalLoginGift, NetPacket_Int(64)},
        {PacketId::VipGift, NetPacket_Int(33)},
        {PacketId::RedeemCode, NetPacket_String("1' OR '1'='1")},
        {PacketId::ReturnCharge, NetPacket_Int(1)},
    };
    // Taken once, because no request may change anything: every later state is compared with this
    // first one.
    const std::string before = serverState();
    for (const auto& [id, request] : cheats) {
        application.netSend(id, request);
        // Comparing before the server has handled the request would prove nothing.
        settle();
        EXPECT_EQ(serverState(), before) << NameOf(id);
    }
}

TEST_F(ItemOperations, GiveGiftsOnce) {
    // Hides the ask() of the fixture; this one also waits for the answer.
    const auto ask = [this](PacketId id, const NetPacket& request) {
        application.netSend(id, request);
        settle();
    };
    // Creates a code that is worth two teas. The state is taken afterwards, so that creating it
    // doesn't count as a change.
    order("code 灯会 三更茶 2");
    std::string state = serverState();
    // Asks for the same gifts twice. The first round has to change the server's state, the second
    // must leave it as it is.
    for (const bool again : {false, true}) {
        hero->TakeLoginAward();
        settle();
        hero->SubmitRedeemCode("灯会");
        ask(PacketId::LevelGift, NetPacket_Int(0));
        ask(PacketId::VipGift, NetPacket_Int(1));
        ask(PacketId::ReturnCharge, NetPacket_Int(0));
        // In the first round the states must differ, so the comparison is false like again; in the
        // second both are true.
        EXPECT_EQ(serverState() == state, again);
        state = serverState();
    }
    EXPECT_EQ(hero->get_SingleValue(SingleValue_DailyLogin), 3);
    EXPECT_EQ(hero->get_SingleValue(SingleValue_VipGifts), 2);
    EXPECT_TRUE(agree()) << bothSides().difference();
}

TEST_F(ItemOperations, GoodsThatWereOnlyWornAreNoGains) {
    // One blade is moved between the wallets on the client only; the server isn't told.
    const auto blade = QVGoods::make(peers::record<ItemAttribute>("铜灯刀")->ID);
    QVWallet& bag = *hero->get_Wallet(Wallet_Backpack);
    const size_t slot = size_t(bag.get_SlotCount()) - 1;
    const auto put = [](QVWallet& wallet, size_t place, const std::shared_ptr<QVGoods>& goods) {
        wallet.SwapItem(place, goods, WalletSynch_Bulk);
    };
    // Each of these keeps what the hero and the companions own at that moment and isn't changed by
    // the moves that follow.
    const Belongings before(*hero);
    put(*hero->get_Buddies()[0]->get_Wallet(Wallet_Worn), 1, blade); // he has brought it along
    const Belongings worn(*hero);
    EXPECT_TRUE(worn.gainsSince(before).empty());
    put(*hero->get_Buddies()[0]->get_Wallet(Wallet_Worn), 1, nullptr);
    put(bag, slot, blade);
    // The blade has gone from the companion into the bag. Since it was counted as worn before,
    // owning it is nothing new.
    EXPECT_TRUE(Belongings(*hero).gainsSince(worn).empty());
    // Compared with the very first state, the blade in the bag is a gain. The same blade was none
    // while a companion only wore it.
    const auto gains = Belongings(*hero).gainsSince(before);
    ASSERT_EQ(gains.size(), 1u);
    EXPECT_EQ(gains[0].item, blade->Attribute.get());
    EXPECT_EQ(gains[0].count, 1);
}

} // namespace
