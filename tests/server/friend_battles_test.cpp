/*
 * Plays one battle beside guild members from the first list of allies to the refusal of a second
 * try. The player first has no guild, then joins one, sends three faulty requests and finally
 * fights for a doubled prize. Each step relies on the one before, and the sum of ingots at the end
 * covers all of them, so a refused battle that cost something would show there.
 */
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/event_records.h"
#include "server/features/fights.h"
#include "tests/server/giants.h"
#include "tests/server/player.h"
#include "tests/support/data_files.h"

using namespace Hollowmere;
using namespace peers;

namespace {

constexpr uint32_t kFirstEnemy = 0x80000001;

TEST(FriendBattles, CanBeWonOnceADayWithGuildMembers) {
    const DataFiles tables{"package/assets"};
    // The world does not advance by itself here, so the day cannot change between the two battles.
    Peers servers{{.ticks = false}};
    World& world = servers.world();
    Player player{servers};
    player.Enter("甲");
    Hero* hero = nullptr;
    std::string guild;
    {
        const std::lock_guard lock(world.mutex);
        hero = world.findHero("甲");
        hero->setLevel(90);
        world.addFeature("giants", std::make_unique<Giants>(world));
        hero->changeMoney(Money_Ingots, 100);
        // Keeps the guild of the last resident above level 60, which is sure to have a member
        // strong enough to be an ally.
        for (const auto& other : world.heroes())
            if (other->level() > 60 && !other->guildName.empty()) guild = other->guildName;
    }
    player.Ask(PacketId::FriendBattleFriends, NetPacket_Null());
    EXPECT_STREQ(player.Expect<NetPacket_FriendBattle_FlushFriends>(PacketId::FriendBattleFriends)
                     .friends[0]
                     .name,
                 "");
    {
        const std::lock_guard lock(world.mutex);
        hero->guildName = guild;
    }
    player.Ask(PacketId::FriendBattleFriends, NetPacket_Null());
    const auto allies =
        player.Expect<NetPacket_FriendBattle_FlushFriends>(PacketId::FriendBattleFriends).friends;
    ASSERT_FALSE(allies[0].name.IsEmpty());

    NetPacket_FriendBattle_StartBattle battle;
    battle.scene = "friend.scene";
    battle.unit = kFirstEnemy;
    battle.doubled = 1;
    // Each row spoils a single value of a valid battle: the scene, the unit, the formation.
    const struct {
        const char* scene;
        uint32_t unit, formation;
    } refused[] = {{"weidu.scene", kFirstEnemy, 0},
                   {"friend.scene", 77, 0},
                   {"friend.scene", kFirstEnemy, 99}};
    for (const auto& [scene, unit, formation] : refused) {
        NetPacket_FriendBattle_StartBattle wrong = battle;
        wrong.scene = scene;
        wrong.unit = unit;
        wrong.formation = formation;
        player.Ask(PacketId::FriendBattle, wrong);
        EXPECT_LT(player.Expect<NetPacket_IntString>(PacketId::Error).value, 0)
            << scene << unit << formation;
    }
    // Places in the list of allies sent above.
    battle.slots = {0, 1, 2, 3};
    {
        const std::lock_guard lock(world.mutex);
        // The ally leaves after the list was sent, so the server has to check membership again
        // when the battle starts.
        world.findHero(allies[0].name.c_str())->guildName.clear();
    }
    player.Ask(PacketId::FriendBattle, battle);
    const auto award = player.Expect<NetPacket_BattleAward>(PacketId::BattleAward);
    // The fight follows its award directly. Its raw bytes are searched for the names of those who
    // took part.
    const std::string fight = player.Next().bytes;
    EXPECT_EQ(fight.find(allies[0].name.c_str()), std::string::npos) << "has left the guild";
    EXPECT_NE(fight.find(allies[1].name.c_str()), std::string::npos);
    Fights::Encounter enemy = Fights::encounterAt("friend.scene", kFirstEnemy);
    EXPECT_GE(award.money, 2 * enemy.prize.amounts[Money_Paper])
        << "bundles of paper money are counted, too";
    const auto passed =
        player.Expect<NetPacket_FriendBattle_SynchPassed>(PacketId::FriendBattleSynch).passed;
    ASSERT_EQ(passed.size(), 1u);
    // The key is the unit as an unsigned decimal number, 0x80000001 = 2147483649, and the scene.
    EXPECT_STREQ(passed[0], "2147483649@friend.scene");
    player.Ask(PacketId::FriendBattle, battle);
    EXPECT_LT(player.Expect<NetPacket_IntString>(PacketId::Error).value, 0) << "once a day";
    constexpr int32_t kBefore = 100, kInPiece = 10;
    int32_t ingots = kBefore - enemy.doublePrice;
    // Won pieces count as 10 ingots each. With a price of 20 and three pieces, for instance, 100 -
    // 20 + 30 = 110 must remain.
    for (const auto& won : award.items)
        if (won.itemId == record<ItemAttribute>("碎元宝")->ID)
            ingots += kInPiece * int32_t(won.count);
    const std::lock_guard lock(world.mutex);
    EXPECT_EQ(hero->money(Money_Ingots), ingots);
    EXPECT_GT(hero->value(Value_Prestige), 0);
}

} // namespace
