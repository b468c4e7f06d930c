/*
 * Plays the life of a hero's home: fields, fishing, raids on kitchens, building, visits to friends
 * and goods that fill the stores. Requests are often repeated to show that they count once, with
 * money and stores compared before and after. home() is the live state in the world, so tests also
 * write to it to skip long preparations. The last test stops a server and checks that a second
 * one, started from the same file, has the same home.
 */
#include "Classes/netpkt/battle_records.h"
#include "Classes/subject/timers_subject.h"
#include "framework/xml_document.h"
#include "server/features/awards.h"
#include "server/features/timers.h"
#include "server/features/wallets.h"
#include "tests/server/at_home.h"
#include "tests/server/giants.h"
#include "tests/support/temporary_folder.h"

using namespace Hollowmere;
using namespace peers;

namespace {

struct HomeOnServer : AtHome {
    // The meaning of value depends on the event: for Home_Plant it is the row of the plant, while
    // the harvests here pass 0.
    void farm(HomeFuncEvent what, unsigned field, uint32_t value) {
        ask(PacketId::Farmland, NetPacket_HomeFarmland(what, field, value));
    }
};

TEST_F(HomeOnServer, FieldsAreSownOnceAndHarvestedOnce) {
    farm(Home_Plant, 0, 1);
    // Read after the first sowing, so that only the repeated sowing and the early harvest are
    // measured. Neither may cost or bring money.
    const int32_t money = hero().money(Money_Paper);
    farm(Home_Plant, 0, 1);
    farm(Home_Harvest, 0, 0);
    EXPECT_EQ(hero().money(Money_Paper), money);
    EXPECT_EQ(home().Farm.Fields[0].State, FarmFieldUnit::kGrowing);
    follow("clock 7300");
    EXPECT_EQ(home().Farm.Fields[0].State, FarmFieldUnit::kRipe);
    farm(Home_Harvest, 0, 0);
    farm(Home_Harvest, 0, 0);
    EXPECT_EQ(int(home().Kitchen.Materials[Food_Rice]), theAtt.FarmPlantData[1].Harvest);
    // First a field and then a plant that don't exist. Field 0 has just been harvested and must
    // stay empty.
    farm(Home_Plant, 200, 0);
    farm(Home_Plant, 0, 200);
    EXPECT_EQ(home().Farm.Fields[0].State, FarmFieldUnit::kEmpty);
}

TEST_F(HomeOnServer, EachNetBeyondTheFreeOnesCostsMoreThanTheLast) {
    follow("recharge 100");
    player.Settle();
    const int32_t ingots = hero().money(Money_Ingots);
    const auto free = uint32_t(home().GetHomeFuncData(HomeFunc_Fishing));
    const VipCapability* vip = RowOrLast(theAtt.VipCapabilities, hero().vipLevel());
    ASSERT_GT(vip->FishCatches, 0);
    // With three paid catches the total would be 10 * 3 * 4 / 2 = 60 ingots, that is 10 + 20 + 30.
    // The loop asks three times more than allowed, and these requests must neither use a net nor
    // cost anything.
    const uint32_t all = free + uint32_t(vip->FishCatches);
    for (uint32_t i = 0; i < all + 3; ++i) ask(PacketId::Home, NetPacket_IntInt(Home_Fish, 0));
    EXPECT_EQ(home().Farm.NetsUsed, all);
    // The first paid catch costs 10 ingots, the second one 20, and so on.
    EXPECT_EQ(hero().money(Money_Ingots),
              ingots - 10 * vip->FishCatches * (vip->FishCatches + 1) / 2);
    follow("clock 00:01");
    EXPECT_EQ(home().Farm.NetsUsed, 0u);
}

/** The player "甲" wins all fights, and "乙" loses them. */
struct KitchensOnServer : HomeOnServer {
    KitchensOnServer() {
        servers.world().addFeature("favourite", std::make_unique<Favourite>(servers.world()));
        other.Enter("乙");
        for (const char* order : {"level 45", "money 0 1000000", "home 0 40", "home 1 40"})
            follow(order);
        // Equal stocks of 500 make the food that a raid moves easy to read: 50 leave one kitchen
        // and arrive in the other.
        for (const char* name : {"甲", "乙"}) foodOf(name) = 500;
    }

    uint32_t& foodOf(const char* name) {
        return servers.world().get<Home>().of(hero(name)).Kitchen.Materials[Food_Rice];
    }
    // With others set, the server draws new neighbours; without it, the present list is shown
    // again.
    std::vector<KitchenRobUnitInfo> targetsOf(Player& raider, bool others) {
        // Drops older lists, so that Expect can't return one that no longer matches the server's
        // rows.
        raider.Settle();
        raider.Ask(PacketId::Home, NetPacket_IntInt(Home_RaidTargets, others));
        return raider.Expect<NetPacket_KitchenRobUnitList>(PacketId::KitchenRobUnitList).targets;
    }
    /** Raids the kitchen of that hero, who may have to be drawn first. */
    NetPacket_RobKitchenAward raid(Player& raider, const char* name) {
        // The first round looks at the present list, and later rounds draw new ones until the name
        // turns up.
        for (int drawn = 0; drawn < 90; ++drawn) {
            const auto targets = targetsOf(raider, drawn > 0);
            const auto row = std::ranges::find(targets, XString(name), &KitchenRobUnitInfo::name);
            if (row == targets.end()) continue;
            // The request carries a row and not a name, so it must refer to the list that was
            // received last.
            raider.Ask(PacketId::RobKitchen, NetPacket_Int(int32_t(row - targets.begin())));
            return raider.Expect<NetPacket_RobKitchenAward>(PacketId::RobKitchenAward);
        }
        // An ASSERT macro can't be used in a function that returns a value, so the failure is
        // recorded here and an empty award is returned.
        ADD_FAILURE() << name << " was not drawn";
        return {};
    }

    Player other{servers};
};

TEST_F(KitchensOnServer, AWonRaidMovesFoodFromOneKitchenToTheOther) {
    EXPECT_TRUE(raid(player, "乙").won);
    // The raided player is told who came and how much was taken.
    const auto told = other.Expect<NetPacket_IntIntString>(PacketId::KitchenRobInfo);
    EXPECT_STREQ(told.text, "甲");
    EXPECT_EQ(told.second, 50);
    EXPECT_EQ(foodOf("乙"), 450u);
    EXPECT_EQ(foodOf("甲"), 550u);
    const auto targets = targetsOf(player, false);
    const auto closed = std::ranges::find(targets, XString("乙"), &KitchenRobUnitInfo::name);
    ASSERT_NE(closed, targets.end());
    // The kitchen that was just raided and two rows outside the list are tried. None of them may
    // use up a raid, so exactly one is gone.
    for (const int32_t row : {int32_t(closed - targets.begin()), -1, 99})
        ask(PacketId::RobKitchen, NetPacket_Int(row));
    EXPECT_EQ(home().Kitchen.RaidsLeft, HomeKitchen::kRaids - 1);
}

TEST_F(KitchensOnServer, ALostRaidBringsNothingButIsUsedUp) {
    EXPECT_FALSE(raid(other, "甲").won);
    other.Settle();
    EXPECT_EQ(foodOf("甲"), 500u);
    EXPECT_EQ(servers.world().get<Home>().of(hero("乙")).Kitchen.RaidsLeft,
              HomeKitchen::kRaids - 1);
}

TEST_F(KitchensOnServer, NeighboursThatCanBeRaidedComeFirst) {
    // Uses up all raids of the day, with newly drawn neighbours each time. Until the last raid,
    // the lists must contain no marked kitchen.
    for (uint32_t left = HomeKitchen::kRaids; left > 0; --left) {
        const auto targets = targetsOf(player, true);
        for (const KitchenRobUnitInfo& target : targets) EXPECT_FALSE(target.markA || target.markB);
        ask(PacketId::RobKitchen, NetPacket_Int(0));
    }
    const auto before = targetsOf(player, false);
    follow("clock 00:01");
    player.Settle();
    const auto after = targetsOf(player, false);
    ASSERT_EQ(after.size(), before.size());
    // The residents' kitchens must be filled again on the new day. "乙" is left out because it
    // belongs to a player.
    for (const KitchenRobUnitInfo& target : after)
        if (target.name != "乙") EXPECT_GE(target.materialAmount, 15 + target.level) << "is full";
}

TEST_F(KitchensOnServer, PlayersWhoHaveLeftAreNoNeighbours) {
    {
        const std::lock_guard lock(servers.world().mutex);
        for (int i = 0; i < 16; ++i) {
            Hero& gone = *servers.world().addHero("走了" + std::to_string(i));
            gone.setLevel(45);
            // These heroes have no connection that would let them arrive, so the test calls this
            // step itself for each one.
            static_cast<peers::Feature&>(servers.world().get<Home>()).arriving(gone);
        }
    }
    for (const KitchenRobUnitInfo& target : targetsOf(player, true))
        EXPECT_GT(target.materialAmount, 0) << target.name.c_str();
}

TEST_F(KitchensOnServer, ResidentsRaidWhoeverLeavesHisDoorOpen) {
    foodOf("乙") = 50000; // more than the harvest of these days
    follow("clock 1");
    for (int day = 0; day < 2; ++day) follow("clock 129600");
    // Only the kitchen of the weaker player loses food. "甲" wins its fights, so raids on it bring
    // nothing.
    EXPECT_LT(foodOf("乙"), 50000u);
    EXPECT_GE(foodOf("甲"), 500u) << "wins";
}

TEST_F(HomeOnServer, BuildingsCanBeRaisedUntilTheQueueIsFull) {
    follow("level 13");
    ask(PacketId::RaiseBuilding, NetPacket_Int(Home_Hall));
    EXPECT_EQ(home().Buildings[Home_Hall].Level, 40u) << "a quest or level 14 opens the home";
    follow("level 45");
    const uint32_t level = home().Buildings[Home_Farm].Level;
    // Of fifty requests only two succeed, from level 40 to 42. After that the queue is busy, and
    // this blocks the farm as well.
    for (int i = 0; i < 50; ++i) ask(PacketId::RaiseBuilding, NetPacket_Int(Home_Hall));
    EXPECT_EQ(home().Buildings[Home_Hall].Level, 42u);
    EXPECT_TRUE(home().Queues.Busy);
    ask(PacketId::RaiseBuilding, NetPacket_Int(Home_Farm));
    EXPECT_EQ(home().Buildings[Home_Farm].Level, level);
    follow("clock 86400");
    EXPECT_FALSE(home().Queues.Busy);
    ask(PacketId::RaiseBuilding, NetPacket_Int(Home_Farm));
    EXPECT_EQ(home().Buildings[Home_Farm].Level, level + 1);
}

TEST_F(HomeOnServer, OnlyFriendsCanBeVisited) {
    const std::string friendly = servers.world().heroes()[5]->name;
    const NetPacket_String name(friendly.c_str());
    const int32_t money = hero().money(Money_Paper);
    // The hero is not a friend yet, so feeding brings no thanks. The same request pays after
    // AddFriend, but only once.
    ask(PacketId::FeedChicken, name);
    EXPECT_EQ(hero().money(Money_Paper), money);
    ask(PacketId::AddFriend, name);
    {
        // A resident has no player, so it takes the egg automatically.
        const std::lock_guard lock(servers.world().mutex);
        servers.world().get<Home>().of(hero(friendly.c_str())).Farm.ChickenState =
            HomeFarm::kEggReady;
        // The tick lets the resident take the egg, after which the chicken can be fed again.
        servers.world().tick();
    }
    ask(PacketId::FeedChicken, name);
    const int32_t thanked = hero().money(Money_Paper);
    EXPECT_GT(thanked, money);
    ask(PacketId::FeedChicken, name);
    EXPECT_EQ(hero().money(Money_Paper), thanked);
    player.Ask(PacketId::FriendKitchen, name);
    EXPECT_EQ(player.Expect<NetPacket_FriendKitchenInfo>(PacketId::FriendKitchen).second,
              servers.world().findHero(friendly)->level());
}

TEST_F(HomeOnServer, TheChickenLaysItsEggAfterSomeTime) {
    // One feeding is missing, so a single request brings the chicken to hatching.
    home().Farm.FeedCount = HomeFarm::kFeedings - 1;
    ask(PacketId::FeedChicken, NetPacket_String("甲"));
    EXPECT_EQ(home().Farm.ChickenState, HomeFarm::kHatching);
    follow("recharge 100");
    // This timer can't be shortened, even by a hero who has recharged. The state must stay as it
    // is until the clock has moved on.
    ask(PacketId::SpeedUpTimer, NetPacket_Int(TimePool_GoldenEgg));
    EXPECT_EQ(home().Farm.ChickenState, HomeFarm::kHatching);
    follow("clock 86400");
    const int32_t ingots = hero().money(Money_Ingots);
    ask(PacketId::FeedChicken, NetPacket_String("甲"));
    // The egg is gone after the first request, so the second must not bring its ingots again.
    ask(PacketId::FeedChicken, NetPacket_String("甲"));
    EXPECT_EQ(hero().money(Money_Ingots), ingots + home().GetHomeFuncData(HomeFunc_ChickenGold));
}

TEST_F(HomeOnServer, ABagOfRiceStaysClosedWithoutRoomInTheStore) {
    // A reference, so it shows the store after every later step.
    const uint32_t& rice = home().Kitchen.Materials[Food_Rice];
    const auto useAll = [this] {
        for (uint32_t slot = 0; slot < 20; ++slot)
            ask(PacketId::UseGoods,
                NetPacket_WalletUseGoods(0, Wallet_Backpack, NetPacket_WalletUseGoods::kUse, slot));
    };
    follow("goods 一袋夜米 1");
    useAll();
    EXPECT_EQ(rice, 20u);
    // The order fills the store beyond its room, from 20 to 50020, so the second bag has to stay
    // closed and remain in the backpack.
    follow("food 1 50000");
    follow("goods 一袋夜米 1");
    useAll();
    EXPECT_EQ(rice, 50020u);
    // The store is empty again, and the bag that was kept now gives its 20. The last attempt
    // changes nothing, as no bag is left.
    follow("food 1 -50020");
    useAll();
    EXPECT_EQ(rice, 20u);
    useAll();
    EXPECT_EQ(rice, 20u);
}

TEST_F(HomeOnServer, SomeGoodsAreUsedAsSoonAsTheyArrive) {
    const int32_t money = hero().money(Money_Paper);
    const std::lock_guard lock(servers.world().mutex);
    const auto& tea = *record<ItemAttribute>("三更茶");
    servers.world().get<Awards>().grant(
        hero(), Award().add(record<ItemAttribute>("一捆纸钱"), 3).add(&tea, 2));
    // The three bundles turn into 2000 each, 6000 together, while the tea from the same award
    // stays in the bag.
    EXPECT_EQ(hero().money(Money_Paper), money + 3 * 2000);
    EXPECT_EQ(servers.world().get<Wallets>().count(hero(), tea), 2);
}

TEST_F(HomeOnServer, PhosphorWaitsInTheBagForTheNextDay) {
    followAndTick("home 5 20");
    follow("goods 磷粉 3");
    // Neither the arrival nor the change of day may use up the phosphor, so all three are still
    // counted.
    followAndTick("clock 00:01");
    const auto& phosphor = *record<ItemAttribute>("磷粉");
    EXPECT_EQ(servers.world().get<Wallets>().count(hero(), phosphor), 3);
}

TEST(Homes, AreSavedWithTheWorld) {
    // This test has no fixture, so it loads the tables itself. They are declared before both
    // servers and so outlive them.
    const DataFiles tables{"package/assets"};
    const TemporaryFolder folder;
    const std::string file = folder / "world.xml";
    struct Seen {
        XString home;
        int32_t growth = 0;
    };
    const auto look = [](Peers& servers) {
        const std::lock_guard lock(servers.world().mutex);
        servers.world().tick(); // applies the automatic changes
        const Hero& hero = *servers.world().findHero("甲");
        pyx_singlebyte::XmlParse document;
        document.set_Name("home");
        servers.world().get<Home>().of(hero).SerializeState(document, 0);
        Seen seen;
        document.ToString(seen.home);
        seen.growth = servers.world().get<Timers>().left(hero, TimePool_Field1);
        return seen;
    };
    Seen before;
    {
        // The servers run without their own ticks, so the home changes only through this test's
        // requests and the tick in look.
        Peers servers{{.worldFile = file, .ticks = false}};
        Player player(servers);
        player.Enter("甲");
        {
            const std::lock_guard lock(servers.world().mutex);
            for (const char* order :
                 {"level 45", "money 0 9000", "home 0 40", "home 1 40", "done 修修老屋"})
                EXPECT_TRUE(servers.world().follow(order));
        }
        player.Ask(PacketId::Home, NetPacket_IntInt(Home_Fish, 0));
        player.Ask(PacketId::RaiseBuilding, NetPacket_Int(Home_Kitchen));
        player.Ask(PacketId::Farmland, NetPacket_HomeFarmland(Home_Plant, 0, 2));
        // Waits for the answer to the last request before the state is recorded. At the end of the
        // block the player is destroyed before the servers, and the file is then ready for the
        // second start.
        player.Expect<NetPacket_HomeFarmland>(PacketId::Farmland);
        before = look(servers);
    }
    Peers servers{{.worldFile = file, .ticks = false}};
    const Seen after = look(servers);
    EXPECT_STREQ(after.home, before.home);
    // Without this check, two timers that are not running would pass as equal. The tolerance of 60
    // below allows for the time between the two looks.
    EXPECT_GT(before.growth, 0);
    EXPECT_NEAR(after.growth, before.growth, 60);
}

} // namespace
