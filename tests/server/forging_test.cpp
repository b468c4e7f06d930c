/*
 * Checks what happens to forging, gems and souls when a player changes equipment. The fixture
 * dresses a hero in a belt forged to 33 and puts a better, unforged one in his backpack. Tests
 * edit the wallets directly through references, send the request a player would send, and compare
 * the result with a Piece. Items belong to chains in which the forging level decides the item, so
 * a belt can change its name when its level moves; the last test checks this for the tables
 * themselves.
 */
#include "Classes/att/attribute_content.h"
#include "Classes/rules/forging_rules.h"
#include "server/features/forging.h"
#include "server/features/wallets.h"
#include "tests/server/on_server.h"

using namespace Hollowmere;
using namespace peers;

namespace {

/** A player with a forged belt, who has won a better one. */
struct BetterBelt : PlayerOnServer {
    using Request = NetPacket_WalletUseGoods;
    static constexpr size_t kBelt = 4;

    BetterBelt() {
        for (const char* order :
             {"level 45", "dressed 33", "money 0 1000", "goods 船钱腰带", "clock 1"})
            followAndTick(order);
    }

    Wallet& bag() { return servers.world().get<Wallets>().of(hero(), Wallet_Backpack); }
    Goods& belt() { return servers.world().get<Wallets>().of(hero(), Wallet_Worn).slots[kBelt]; }
    // The item must be in the backpack; otherwise the result is one past the last slot. A swap can
    // turn the item into another of its chain, so tests that look at the slot afterwards remember
    // its number.
    uint32_t slotOf(const char* item) {
        const auto& slots = bag().slots;
        return uint32_t(std::ranges::find(slots, record<ItemAttribute>(item)->ID, &Goods::itemId) -
                        slots.begin());
    }
    void putOn(const char* item) {
        ask(PacketId::UseGoods, Request(0, Wallet_Backpack, Request::kWear, slotOf(item)));
    }
};

/** What a piece is: its item, its level and its gems. */
struct Piece {
    const char* item;
    uint32_t forged;
    // An empty GUID stands for a free hole, so the length of the list is the number of holes.
    std::vector<_GUID> gems;

    bool operator==(const Goods& goods) const {
        const GoodsDetails details = goods.details();
        // A piece without a list of gems counts as one with an empty list.
        return goods.item() == record<ItemAttribute>(item) && details.Forge == forged &&
               details.Gems.value_or(std::vector<_GUID>()) == gems;
    }
};

TEST_F(BetterBelt, TakesOverTheForgingAndGivesItBack) {
    const _GUID gem = record<ItemAttribute>("碎萤石")->Guid, free{};
    GoodsDetails details = belt().details();
    details.Gems = {gem, free};
    belt().setDetails(details);
    const Goods worn = belt(), won = bag().slots[slotOf("船钱腰带")];
    // The extra parentheses keep the macro from splitting its arguments at the commas inside the
    // braces.
    ASSERT_EQ((Piece{"青铁腰带", 33, {gem, free}}), worn);

    const uint32_t slot = slotOf("船钱腰带");
    // Repeated, because a swap that lost or doubled something would show in the next round.
    for (int time = 0; time < 3; ++time) {
        putOn("船钱腰带");
        // The new belt takes over level 33 and both holes. The old one falls back to level 0,
        // where its chain has another item, and keeps one free hole.
        EXPECT_EQ((Piece{"船钱青铁腰带", 33, {gem, free}}), belt());
        EXPECT_EQ((Piece{"竹腰带", 0, {free}}), bag().slots[slot]) << "sold as what it is now";
        // Putting the plain belt back on reverses the exchange completely.
        putOn("竹腰带");
        EXPECT_EQ((Piece{"青铁腰带", 33, {gem, free}}), belt());
        EXPECT_EQ((Piece{"船钱腰带", 0, {free}}), bag().slots[slot]);
    }
}

TEST_F(BetterBelt, KeepsItsOwnForgingWhenItIsForgedMore) {
    // A belt at level 0 meets one at level 7. The higher level is on the incoming belt, so nothing
    // moves between them.
    belt() = Goods(*record<ItemAttribute>("竹腰带"));
    GoodsDetails details;
    details.Forge = 7;
    Goods& won = bag().slots[slotOf("船钱腰带")];
    won.setDetails(details);
    const uint32_t slot = slotOf("船钱腰带");
    putOn("船钱腰带");
    EXPECT_EQ(belt().details().Forge, 7u);
    EXPECT_EQ(bag().slots[slot].details().Forge, 0u);
}

TEST_F(PlayerOnServer, ANewSoulReplacesTheWeakestOfItsGroup) {
    using Request = NetPacket_WalletUseGoods;
    follow("level 45");
    follow("goods 长明魂 2");
    (*servers.world().get<Forging>().soulSlotLevels(hero(), 0))[0] = 1; // two holes
    auto& worn = servers.world().get<Wallets>().of(hero(), Wallet_Worn).slots;
    const uint32_t strong = record<ItemAttribute>("长明魂")->ID;
    // The stronger soul sits in the first hole and the weaker in the second, so simply taking the
    // first hole would leave the weak soul in place.
    for (const size_t hole : {0, 1})
        worn[EquipSlot_GhostSoul + hole] =
            Goods(*record<ItemAttribute>(hole == 0 ? "长明魂" : "游魂"));
    Request request(0, Wallet_GhostSouls, Request::kWear, 0);
    request.soulGroup = 0;
    ask(PacketId::UseGoods, request);
    EXPECT_EQ(worn[EquipSlot_GhostSoul].itemId, strong);
    EXPECT_EQ(worn[EquipSlot_GhostSoul + 1].itemId, strong);
}

TEST_F(BetterBelt, ReturnsItsGemsWhenItGoes) {
    const auto* gem = record<ItemAttribute>("碎萤石");
    Wallets& wallets = servers.world().get<Wallets>();
    for (const uint8_t way : {Request::kThrowAway, Request::kSell}) {
        follow("goods 船钱腰带");
        GoodsDetails details;
        // One gem and one free hole: exactly one gem may come back.
        details.Gems = {gem->Guid, {}};
        bag().slots[slotOf("船钱腰带")].setDetails(details);
        const int32_t before = wallets.count(hero(), *gem);
        ask(PacketId::UseGoods, Request(0, Wallet_Backpack, way, slotOf("船钱腰带")));
        EXPECT_EQ(wallets.count(hero(), *gem), before + 1);
    }
    // The sold belt waits for its owner with two free holes. With the gem still in it, buying it
    // back would double the gem.
    EXPECT_EQ((Piece{"船钱腰带", 0, {{}, {}}}), wallets.of(hero(), Wallet_BuyBack).slots[0]);
}

TEST_F(BetterBelt, GivesBackAGemThatIsTakenOut) {
    const auto* gem = record<ItemAttribute>("碎萤石");
    GoodsDetails details = belt().details();
    details.Gems = {gem->Guid};
    belt().setDetails(details);
    NetPacket_InalyGem request;
    request.wornSlot = kBelt;
    request.inlay = false;
    // The count stays at 1 both times, so an empty hole yields nothing.
    for (int time = 0; time < 2; ++time) { // the second time, the hole is empty
        ask(PacketId::InlayGem, request);
        EXPECT_EQ(servers.world().get<Wallets>().count(hero(), *gem), 1);
    }
    EXPECT_EQ((Piece{"青铁腰带", 33, {{}}}), belt());
}

TEST_F(OnServer, EachItemOfAChainCanChangeIntoTheOthers) {
    for (const auto& item : theAtt.List<ItemAttribute>().Records()) {
        if (item->Slot < EquipSlot_FirstOrdinary || item->Slot > EquipSlot_LastOrdinary) continue;
        // Levels 0 and 100 give the two ends of the item's chain.
        const auto *first = ItemForgedTo(*item, 0), *last = ItemForgedTo(*item, 100);
        ASSERT_TRUE(first && last) << item->Name;
        // Compares pointers: from either end, the item's own level must lead back to this very
        // record. Swapping belts back and forth depends on it.
        EXPECT_EQ(ItemForgedTo(*first, item->ForgeLev), item.get()) << item->Name;
        EXPECT_EQ(ItemForgedTo(*last, item->ForgeLev), item.get()) << item->Name;
    }
}

} // namespace
