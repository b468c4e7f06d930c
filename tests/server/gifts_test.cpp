/*
 * Checks what a hero gets from daily awards and login gifts, and which goods the server refuses to
 * sell because the hero has no use for them. The tests send packets or follow text orders such as
 * "level 40", then read the hero's values straight from the world. Level, VIP, home and clock
 * build up within a test, so the sequence of its steps matters.
 */
#include "server/features/awards.h"
#include "server/features/gifts.h"
#include "server/features/home.h"
#include "server/features/skills.h"
#include "server/features/wallets.h"
#include "server/records.h"
#include "tests/server/on_server.h"

using namespace Hollowmere;
using namespace peers;

namespace {

TEST_F(PlayerOnServer, ADayWhoseAwardWasNotTakenIsOfferedAgain) {
    const struct {
        bool takes;
        int32_t tomorrow; // the day that is offered
    } days[] = {{false, 1}, {true, 2}, {false, 2}, {false, 2}, {true, 3}};
    for (const auto& [takes, tomorrow] : days) {
        if (takes) ask(PacketId::LoginAward, NetPacket_Null());
        followAndTick("clock 0:30");
        // The value is twice the number of the day on offer. The first midnight passes without a
        // claim, so it is still 2; the claim in the second row moves it to 4.
        EXPECT_EQ(hero().value(Value_DailyLogin), 2 * tomorrow);
    }
}

TEST_F(PlayerOnServer, ThePhoneHearsOfTheNextDaysAward) {
    const auto waits = [this] {
        // This second connection doesn't enter the game. It identifies itself with the hero's name
        // and award token.
        Player phone(servers);
        phone.Ask(PacketId::AwardNotifyToken,
                  NetPacket_StringString("甲", _Guid2StringA(hero().awardToken)));
        return phone.Expect<NetPacket_IntStringString>(PacketId::AwardNotifyToken).value != 0;
    };
    EXPECT_TRUE(waits()) << "a hidden game is still connected";
    ask(PacketId::LoginAward, NetPacket_Null());
    ask(PacketId::TotalLoginGift, NetPacket_Int(0));
    follow("clock 1");
    EXPECT_FALSE(waits());
    // The loop waits until the server has marked the hero as offline, so that the next day begins
    // without a connected game.
    player.Close();
    while (hero().online()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    follow("clock 00:01");
    EXPECT_TRUE(waits());
}

TEST_F(PlayerOnServer, GiftsContainWhatTheirPageShows) {
    const auto* cake = record<ItemAttribute>("灯花糕");
    const auto owned = [&] {
        return std::pair(servers.world().get<Wallets>().count(hero(), *cake),
                         hero().money(Money_Ingots));
    };
    auto [cakes, ingots] = owned();
    ask(PacketId::LoginAward, NetPacket_Null());
    EXPECT_EQ(owned(), std::pair(cakes + 3, ingots + 3 * 10));

    // The first day's box contains no ingots; those of later ones are doubled from VIP5 on.
    ask(PacketId::TotalLoginGift, NetPacket_Int(0));
    EXPECT_EQ(hero().longValue(kTotalLoginGifts), 1);
    follow("level 40");
    follow("recharge 500");
    hero().setValue(Value_LoginDays, 14);
    // Read again after the recharge, so that the difference below comes from the gift alone: 20 *
    // 10 = 200 ingots, doubled to 400.
    ingots = hero().money(Money_Ingots);
    ask(PacketId::TotalLoginGift, NetPacket_Int(2));
    EXPECT_EQ(hero().money(Money_Ingots) - ingots, 2 * 20 * 10);
}

TEST_F(PlayerOnServer, TheLastLevelFillsTheBar) {
    follow("level 99");
    const std::lock_guard lock(servers.world().mutex);
    // This is one point more than row 99 asks for. The bar must then show the full amount of the
    // last row and not the single point left over.
    servers.world().get<Awards>().grant(
        hero(), Award().add(Value_Experience, theAtt.HeroLevels[99].Exp + 1));
    EXPECT_EQ(hero().level(), 100);
    EXPECT_EQ(hero().value(Value_Experience), theAtt.HeroLevels.back().Exp);
}

TEST_F(PlayerOnServer, NobodySellsWhatHasNoUse) {
    // An empty objection means that the scroll may be sold.
    const auto refuses = [&](const char* scroll) {
        Awards& awards = servers.world().get<Awards>();
        return !awards.objectionToScroll(hero(), *record<ItemAttribute>(scroll)).empty();
    };
    EXPECT_FALSE(refuses("灯花糕"));
    EXPECT_TRUE(refuses("唤灯帖")) << "its companion wants a higher rank";
    follow("value 25 7");
    EXPECT_FALSE(refuses("唤灯帖"));
    follow("companion 湖灯客");
    EXPECT_TRUE(refuses("唤灯帖"));
    EXPECT_TRUE(refuses("无头帖")) << "its companion wants VIP3";
    follow("recharge 100");
    EXPECT_FALSE(refuses("无头帖"));
    EXPECT_FALSE(refuses("守灯诀残页"));
    servers.world().get<Skills>().unlock(hero(), 5);
    EXPECT_TRUE(refuses("守灯诀残页"));
    EXPECT_TRUE(refuses("碎萤石"));
    follow("level 31");
    EXPECT_FALSE(refuses("碎萤石"));
    for (const char* stored : {"天魂瓶", "地魂瓶", "命魂瓶", "磷粉", "强化石包"})
        EXPECT_TRUE(refuses(stored)) << stored;
    follow("home 0 20");
    follow("home 3 20");
    for (const char* stored : {"天魂瓶", "地魂瓶", "命魂瓶", "磷粉", "强化石包"})
        EXPECT_FALSE(refuses(stored)) << stored;
    // This is a reference into the world, so the writes below count for the next refusal at once.
    HomeSouls& souls = servers.world().get<Home>().of(hero()).Souls;
    souls.SkySoulBit = UINT64_MAX;
    // One level is still to be raised here. The increment further down reaches the size of the
    // table, where nothing is left.
    souls.EarthSoulLevel = uint32_t(theAtt.EarthSoulBDs.size()) - 1;
    EXPECT_FALSE(refuses("天魂瓶")) << "the second set of stars is left";
    EXPECT_FALSE(refuses("地魂瓶"));
    souls.SkySoul2Bit = UINT64_MAX;
    ++souls.EarthSoulLevel;
    EXPECT_TRUE(refuses("天魂瓶"));
    EXPECT_TRUE(refuses("地魂瓶"));
}

} // namespace
