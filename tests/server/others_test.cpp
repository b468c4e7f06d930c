/*
 * Tests how the state of heroes is kept, how residents fight, and how payments are credited. Most
 * tests start servers without automatic ticks and speak to them through a Player, then look at the
 * hero under the world's mutex. A payment takes two requests: one with an amount returns an order
 * number, and one with that number credits it. World files are written to a temporary folder.
 */
#include "Classes/att/role_attributes.h"
#include "Classes/netpkt/session_records.h"
#include "server/features/companions.h"
#include "server/features/fights.h"
#include "server/features/payments.h"
#include "server/features/tips.h"
#include "tests/server/player.h"
#include "tests/support/data_files.h"
#include "tests/support/temporary_folder.h"

using namespace Hollowmere;
using namespace peers;

namespace {

constexpr char kGround[] = "battle-weidu.scene";

struct Others : testing::Test {
    const DataFiles tables{"package/assets"};
    TemporaryFolder folder;
};

struct Counted {
    int32_t number = 0;
    // One function serves both directions: load tells whether the number is read from the node or
    // written to it.
    void SerializeXml(XmlNode& node, int load) { keep(node, load, "number", number); }
};
struct TwoThings : peers::Feature {
    using Feature::Feature;
    // Two states of the same type in one feature, so the saved data must tell them apart by more
    // than their type.
    OfEachHero<Counted> lamps{*this}, bowls{*this};
};

TEST(Feature, CanStoreSeveralStatesForEachHero) {
    World world;
    Hero hero;
    hero.unitId = 7;
    TwoThings before(world), after(world);
    before.lamps[hero].number = 3;
    before.bowls[hero].number = 5;
    pyx_singlebyte::XmlNode saved;
    // copy fixes the values and save writes that copy. A change between the two steps must not
    // reach the file, so 3 is loaded and not 4.
    for (peers::KeptState* kept : before.kept()) kept->copy();
    before.lamps[hero].number = 4; // too late
    for (peers::KeptState* kept : before.kept()) kept->save(saved);
    for (peers::KeptState* kept : after.kept()) kept->load(saved);
    EXPECT_EQ(after.lamps[hero].number, 3);
    EXPECT_EQ(after.bowls[hero].number, 5);
}

TEST_F(Others, ResidentsExistInEveryWorldAndFight) {
    const std::string file = folder / "world.xml";
    size_t living = 0;
    {
        World world;
        ASSERT_TRUE(world.open(file));
        theAtt.initGlobalDatabase();
        world.begin();
        living = world.heroes().size();
        EXPECT_GE(living, 50u);
        Fights& fights = world.get<Fights>();
        for (const auto& hero : world.heroes()) {
            EXPECT_FALSE(hero->online());
            const Team team = fights.teamOf(*hero);
            const auto companions = world.get<Companions>().hired(*hero).size();
            // A team consists of the hero and the hired companions, so a resident with two
            // companions has three fighters.
            EXPECT_EQ(team.fighters.size(), companions + 1) << hero->name;
        }
        // They are sorted approximately by strength.
        for (size_t i = 0; i + 10 < living; i += 7) {
            // Compares residents ten places apart, because neighbours may be about equal. The
            // bound is written as i + 10 < living, since living - 10 would wrap around for a short
            // list.
            const Team stronger = fights.teamOf(*world.heroes()[i + 10]);
            // Fights may end differently each time, so 8 defeats out of 10 are enough.
            int lost = 0;
            for (int time = 0; time < 10; ++time)
                lost += !fights.fightFor(*world.heroes()[i], kGround, stronger).won;
            EXPECT_GE(lost, 8) << world.heroes()[i]->name;
        }
        world.noteChange();
        ASSERT_TRUE(world.save());
    }
    // The first world is gone before its file is opened again. An equal count shows that the
    // stored residents are not created a second time.
    World world;
    ASSERT_TRUE(world.open(file));
    world.begin();
    EXPECT_EQ(world.heroes().size(), living);
}

TEST_F(Others, FightsAgainstResidentsCanBeWatchedLater) {
    Peers servers{{.ticks = false}};
    Player player(servers);
    player.Enter("甲");
    _GUID number;
    {
        const std::lock_guard lock(servers.world().mutex);
        Hero& hero = *servers.world().findHero("甲");
        Fights& fights = servers.world().get<Fights>();
        const Team others = fights.teamOf(*servers.world().heroes()[0]);
        const Battle battle = fights.fightFor(hero, kGround, others);
        NetPacket_AthleticsAward award;
        // A recognisable number, by which the award is identified when it arrives.
        award.prestige = 7;
        fights.show(hero, award, battle);
        number = fights.remember(battle, "甲来过");
    }
    // The packets are read in the order in which they were sent: the award first, then the battle
    // itself.
    EXPECT_EQ(player.Expect<NetPacket_AthleticsAward>(PacketId::AthleticsAward).prestige, 7u);
    const std::string seen = player.Next().bytes;
    player.Ask(PacketId::OldBattle, NetPacket_Guid(number));
    EXPECT_STREQ(player.Expect<NetPacket_String>(PacketId::PlayBattleDescript).text, "甲来过");
    const std::string later = player.Next().bytes;
    // The size and the last 100 bytes are compared, not the beginning.
    EXPECT_EQ(later.substr(later.size() - 100), seen.substr(seen.size() - 100));
    EXPECT_EQ(later.size(), seen.size());
    // An empty number belongs to no battle. The client must still be told to stop its loading
    // display, and the result is -1.
    player.Ask(PacketId::OldBattle, NetPacket_Guid());
    player.Expect<NetPacket_Null>(PacketId::StopLoadingLayer);
    EXPECT_EQ(player.Result(), -1);
}

TEST_F(Others, AnOrderIsCreditedOnceWithTheServersAmount) {
    Peers servers{{.ticks = false}};
    Player player(servers);
    player.Enter("甲");
    // An empty text asks for a new order of this amount, and the answer carries its number.
    const auto order = [&](int32_t hundredths) {
        player.Ask(PacketId::Payment, NetPacket_IntString(hundredths, ""));
        return std::string(
            player.Expect<NetPacket_PaymentOrderId>(PacketId::UpdatePaymentOrderId).texts[0]);
    };
    // All orders exist before the first is paid, so the bonus for a first payment depends on the
    // crediting and not on the ordering.
    const std::string first = order(600), second = order(600), third = order(2400),
                      fourth = order(1800);
    // The ingots are running totals. The first order was made for 600 hundredths, worth 60 ingots,
    // and is reported with 64800: it still gives 60 + 60 + 6 = 126. Reporting it again leaves 126.
    // Unknown orders and impossible amounts give nothing.
    const struct {
        std::string order;
        int32_t hundredths, ingots, vip;
    } steps[] = {
        {"made up", 64800, 0, 0},
        {"", -600, 0, 0},
        {"", INT32_MAX, 0, 0},
        {first, 64800, 60 + 60 + 6, 1}, // doubled as the first, plus a bonus
        {first, 600, 126, 1},
        {second, 600, 126 + 60 + 6, 1},
        {third, 2400, 192 + 240 + 6, 2},
        {fourth, 1800, 438 + 180 + 180 + 6, 2}, // doubled as the first of an offered amount
    };
    for (const auto& [number, hundredths, ingots, vip] : steps) {
        player.Ask(PacketId::Payment, NetPacket_IntString(hundredths, number.c_str()));
        player.Settle();
        const std::lock_guard lock(servers.world().mutex);
        const Hero& hero = *servers.world().findHero("甲");
        EXPECT_EQ(hero.money(Money_Ingots), ingots) << number;
        EXPECT_EQ(hero.vipLevel(), vip) << number;
    }
}

TEST_F(Others, AnotherAccountOfTheDeviceMayReportAPayment) {
    Peers servers{{.ticks = false}};
    Player other(servers);
    other.Enter("乙");
    // The same record is used twice: with an empty text it asks for the order, then it carries the
    // number that the other player reports.
    NetPacket_IntString report(600, "");
    {
        Player payer(servers);
        payer.Enter("甲");
        payer.Ask(PacketId::Payment, report);
        report.text =
            payer.Expect<NetPacket_PaymentOrderId>(PacketId::UpdatePaymentOrderId).texts[0];
    }
    // The payer's connection ends with the block above, but the hero goes offline a little later.
    // The report must arrive while that hero is away.
    while (servers.world().findHero("甲")->online())
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    // Reported twice, but credited once to the hero who made the order: 126 ingots, not 252.
    for (int times = 0; times < 2; ++times) {
        other.Ask(PacketId::Payment, report);
        for (const Player::Packet& packet : other.Settle())
            EXPECT_NE(packet.id, PacketId::SynchChargeRecord) << "that is another hero";
    }
    const std::lock_guard lock(servers.world().mutex);
    const Hero& hero = *servers.world().findHero("甲");
    EXPECT_EQ(hero.money(Money_Ingots), 126);
    // The tip is kept for the absent hero and names 6 yuan, which are the 600 hundredths of the
    // order.
    EXPECT_EQ(servers.world().get<Tips>().find(hero, "SystemAward")->text,
              "充值6元到账，得到126元宝");
}

TEST_F(Others, AMonthlyCardIsValidForCalendarDays) {
    Peers servers{{.ticks = false}};
    Player player(servers);
    player.Enter("甲");
    constexpr int32_t kPrice = 3000;
    // If the server answers with an order number, it is confirmed at once. The amount 0 in this
    // second request does no harm, because the order has its own. A refused purchase returns no
    // number and skips this step. The result is the number of days that the card is still valid.
    const auto buy = [&](const char* what, int32_t hundredths) {
        player.Ask(PacketId::Payment, NetPacket_IntString(hundredths, what));
        for (const Player::Packet& packet : player.Settle())
            if (packet.id == PacketId::UpdatePaymentOrderId)
                player.Ask(PacketId::Payment,
                           NetPacket_IntString(
                               0, Player::Read<NetPacket_PaymentOrderId>(packet).texts[0]));
        player.Ask(PacketId::MonthlyCard, NetPacket_Null());
        return player.Expect<NetPacket_IntInt>(PacketId::MonthlyCard).first;
    };
    const auto pass = [&](const char* time) {
        const std::lock_guard lock(servers.world().mutex);
        EXPECT_TRUE(servers.world().follow(time));
    };
    EXPECT_EQ(buy("", kPrice), 0) << "a freely chosen amount";
    // The card needs its exact price: 2900 hundredths leave 0 days.
    EXPECT_EQ(buy("monthcard", kPrice - 100), 0);
    EXPECT_EQ(buy("monthcard", kPrice), 30);
    EXPECT_EQ(buy("monthcard", kPrice), 30) << "too early for another one";
    // One minute after midnight is already a new calendar day, which leaves 29. The two days after
    // it leave 27.
    pass("clock 00:01");
    pass("clock 172800"); // as if the server had been off
    player.Settle();
    player.Ask(PacketId::MonthlyCard, NetPacket_Null());
    EXPECT_EQ(player.Expect<NetPacket_IntInt>(PacketId::MonthlyCard).first, 27);

    const auto ingots = [&servers] {
        const std::lock_guard lock(servers.world().mutex);
        return servers.world().findHero("甲")->money(Money_Ingots);
    };
    const int32_t before = ingots();
    player.Ask(PacketId::MonthlyCardGold, NetPacket_Null());
    player.Settle();
    // The day of purchase counts as well, so three midnights later four daily amounts are due.
    EXPECT_EQ(ingots() - before, 4 * theAtt.MonthlyCards.front().DailyIngots) << "also missed days";
    player.Ask(PacketId::MonthlyCardGold, NetPacket_Null());
    player.Settle();
    EXPECT_EQ(ingots() - before, 4 * theAtt.MonthlyCards.front().DailyIngots) << "only once";
}

} // namespace
