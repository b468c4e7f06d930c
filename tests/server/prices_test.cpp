/*
 * Sends requests for forging and for paid pulls, and compares the money that the hero loses with
 * the expected price. Each test first creates a state in which less is possible than the request
 * asks for: two of five forging steps, five of ten pulls.
 */
#include "Classes/att/item_rules.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/rules/forging_rules.h"
#include "server/features/wallets.h"
#include "tests/server/at_home.h"

using namespace Hollowmere;
using namespace peers;

namespace {

// The server takes the price that the client has shown.

struct Prices : AtHome {
    int32_t money(MoneyClassify kind) { return hero().money(kind); }
};

TEST_F(Prices, ForgingFiveStepsCostsTheShownPrice) {
    constexpr int kSlot = 1;
    follow("done 一件趁手的兵器");
    ask(PacketId::BuyEquipment, NetPacket_IntInt(0, kSlot));
    Wallets& wallets = servers.world().get<Wallets>();
    const auto worn = [&] { return wallets.find(hero(), 0, Wallet_Worn)->slots[kSlot]; };
    ASSERT_TRUE(worn());
    Goods blade = worn();
    // The details are changed in a copy, which has to go back into the item and the item into its
    // slot.
    GoodsDetails details = blade.details();
    details.Forge = 8;
    blade.setDetails(details);
    wallets.put(hero(), 0, Wallet_Worn, kSlot, blade);

    // There are stones for the first step of the next item, but not for all three.
    const int32_t stones = theAtt.GetItemForgeData(blade.item()->Slot, 10)->Stones;
    ASSERT_GT(stones, 0);
    follow("stones " + std::to_string(stones));
    int64_t price = 0, needed = 0;
    EXPECT_EQ(PlanForging(*blade.item(), 8, 45, kForgeStepsAtOnce, stones, price, needed), 2u);
    const int32_t before = money(Money_Paper);
    const NetPacket_WalletUseGoods five(0, Wallet_Worn, NetPacket_WalletUseGoods::kForgeFiveTimes,
                                        kSlot);
    ask(PacketId::UseGoods, five);
    EXPECT_EQ(worn().details().Forge, 10u);
    EXPECT_EQ(before - money(Money_Paper), price);
    // Nothing is forged this time, so the item stays at the 10 that the two steps from 8 have
    // reached.
    ask(PacketId::UseGoods, five);
    EXPECT_EQ(worn().details().Forge, 10u) << "not enough stones for all steps";
}

TEST_F(Prices, TenPullsCostOnlyTheRemainingOnes) {
    constexpr int kTenForIngots = 2 | 4;
    follow("recharge 1000");
    // With five or fewer pulls the next line would not leave a positive number of used ones.
    ASSERT_GT(hero().vip()->LifeSoulPulls, 5);
    home().LifeSouls.PaidPulls = hero().vip()->LifeSoulPulls - 5;
    const int32_t before = money(Money_Ingots);
    act(Home_PullLifeSouls, kTenForIngots);
    EXPECT_EQ(before - money(Money_Ingots), 50);
    // The money is still compared with the amount before the first request, so 50 again means that
    // this one was free of charge.
    act(Home_PullLifeSouls, kTenForIngots);
    EXPECT_EQ(before - money(Money_Ingots), 50) << "none is left";
}

} // namespace
