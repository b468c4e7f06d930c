/*
 * Checks that an award is given as a whole or refused as a whole, and that items without room wait
 * until there is some. The awards are made directly in the server's world under its lock, while
 * the player's side is read through application. agree() finally compares both sides.
 */
#include "server/features/awards.h"
#include "server/records.h"
#include "tests/Classes/application/server_stage.h"

using namespace Hollowmere;

namespace {

class AwardsTest : public ServerStage {
protected:
    AwardsTest() { create(); }

    // Holds the world's mutex while the operation runs. The result is returned by value, so no
    // reference to it is left behind after unlocking.
    template <class Operation>
    auto onServer(Operation operation) {
        peers::World& world = servers.world();
        const std::lock_guard lock(world.mutex);
        return operation(world.get<peers::Awards>(), *world.findHero("无名"));
    }
    // Initialised before the constructor's body calls create(), so the record must be available by
    // then.
    const ItemAttribute* cake = peers::record<ItemAttribute>("灯花糕");
};

TEST_F(AwardsTest, AreGivenCompletelyOrNotAtAll) {
    const std::string before = serverState();
    const auto give = [this](const peers::Award& award) {
        return onServer([&](auto& awards, auto& hero) { return awards.give(hero, award); });
    };
    // Each award joins an impossible part with another one, so giving the parts one by one could
    // leave a trace in the state.
    const peers::Award impossible[] = {
        peers::Award().add(cake, 3).add(Money_Ingots, -1'000'000),
        peers::Award().add(cake, 100'000).add(Money_Paper, 5),
        peers::Award().add(cake, -100).add(Money_Paper, 5),
        peers::Award().add(static_cast<const ItemAttribute*>(nullptr)).add(Money_Paper, 5),
        peers::Award().add(Money_Paper, INT32_MAX).add(cake),
    };
    for (const peers::Award& award : impossible) {
        EXPECT_FALSE(give(award)) << award.describe();
        EXPECT_EQ(serverState(), before) << award.describe();
    }
    EXPECT_TRUE(give(peers::Award().add(cake, -2).add(Money_Paper, 500)));
    EXPECT_TRUE(agree()) << bothSides().difference();
}

TEST_F(AwardsTest, WaitUntilThereIsRoom) {
    const auto* blade = peers::record<ItemAttribute>("竹灯刀");
    const auto waiting = [this] {
        return onServer([](auto& awards, auto& hero) { return awards.waiting(hero).describe(); });
    };
    const auto tip = [this] {
        return application.get_LeadPlayer()->get_Tipinfo().FindTipinfo("ShowBackpack");
    };
    onServer([&](auto& awards, auto& hero) {
        // Fills the backpack until one more blade is objected to. The grant then leaves both
        // blades waiting, but not the money.
        while (awards.objection(hero, peers::Award().add(blade)).empty())
            awards.give(hero, peers::Award().add(blade));
        awards.grant(hero, peers::Award().add(blade, 2).add(Money_Paper, 70));
    });
    EXPECT_EQ(waiting(), "竹灯刀×2");
    ASSERT_TRUE(surface.until([&] { return tip() != 0; }));
    const int64_t first = tip();
    application.get_LeadPlayer()->get_Tipinfo().ExecuteTipinfo(first);
    EXPECT_TRUE(surface.until([&] { return tip() > first; })) << "it is still full";
    const auto missing = [&](const ItemAttribute* item) {
        return application.get_LeadPlayer()->Wallet_TestAddItem({{item->Guid, 2}});
    };
    EXPECT_EQ(missing(blade), 2);
    EXPECT_EQ(missing(cake), 0) << "there is a stack";
    EXPECT_EQ(missing(peers::record<ItemAttribute>("一捆纸钱")), 0) << "used at once";
    EXPECT_EQ(missing(peers::record<ItemAttribute>("强化石包")), 1) << "the mine is closed";

    for (const char* left : {"竹灯刀×1", ""}) {
        onServer(
            [&](auto& awards, auto& hero) { awards.give(hero, peers::Award().add(blade, -1)); });
        application.get_LeadPlayer()->get_Tipinfo().ExecuteTipinfo(tip());
        EXPECT_TRUE(surface.until([&] { return waiting() == left; })) << waiting();
        // After the first round a blade still waits, so another tip is expected. After the last
        // one none is due and the limit is 0.
        surface.until([&] { return tip() != 0; }, *left ? 5 : 0);
    }
    EXPECT_TRUE(agree()) << bothSides().difference();
}

} // namespace
