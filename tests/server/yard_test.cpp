/*
 * Tests what a hero does at home: digging in the mine, keeping a fire in the cemetery, learning
 * skills and training a companion. The fixture gives level, money, buildings and a companion, then
 * lets the clock run a second before a test begins. Its helpers send requests through ask(), after
 * which a test compares the home state and the hero's values with the rules and attribute tables.
 */
#include "Classes/att/role_attributes.h"
#include "Classes/netpkt/home_records.h"
#include "Classes/netpkt/society_records.h"
#include "Classes/rules/cemetery_rules.h"
#include "Classes/rules/friends_entry.h"
#include "Classes/rules/mine_rules.h"
#include "server/features/companions.h"
#include "server/features/fights.h"
#include "server/features/home.h"
#include "tests/server/on_server.h"

using namespace Hollowmere;
using namespace peers;

namespace {

struct YardOnServer : PlayerOnServer {
    YardOnServer() {
        for (const char* order : {"level 60", "money 0 1000000", "money 1 5000", "home 0 45",
                                  "home 4 20", "home 5 20", "companion 石敢当"})
            followAndTick(order);
        followAndTick("clock 1"); // applies the automatic changes
    }

    // Bits of page 1 start at HomeMine::kBitsOfPage; ~0u reaches the packet as -1.
    void mine(unsigned bit) { ask(PacketId::Home, NetPacket_IntInt(Home_Mine, int(bit))); }
    void cemetery(HomeFuncEvent what, const char* name = "") {
        ask(PacketId::Cemetery, NetPacket_IntString(what, name));
    }
    HomeState& home() { return servers.world().get<Home>().of(hero()); }
};

TEST_F(YardOnServer, TheMineIsFreeOnceADay) {
    mine(Mine_Picking);
    const uint32_t picked = home().Mine.ForgeStones;
    EXPECT_EQ(int(picked), RaisedYield(home().GetHomeFuncData(HomeFunc_ForgeStones),
                                       home().GetHomeFuncData(HomeFunc_MineRate)));
    mine(Mine_Picking);
    EXPECT_EQ(home().Mine.ForgeStones, picked);

    const VipCapability& vip = theAtt.VipCapabilities[0];
    const int32_t money = hero().money(Money_Paper);
    followAndTick("mine 0 2");
    // Asks twice more than allowed: with a limit of 2, four requests go out and two count. The
    // exact money below then shows that the surplus brought nothing.
    for (int i = 0; i < vip.MineBombings + 2; ++i) mine(Mine_Miners);
    EXPECT_EQ(int(home().Mine.BombingsOf(0)), vip.MineBombings);
    // The mask takes bits 3 to 6.
    EXPECT_EQ(home().Mine.Bits & 0x78, 0) << "no miner waits any more";
    EXPECT_EQ(hero().money(Money_Paper), money + vip.MineBombings * theAtt.MinerData[0].Price);
    EXPECT_GE(int(home().Mine.ForgeStones - picked),
              (3 + vip.MineBombings) * theAtt.MinerData[0].Yields[0]);

    const int32_t ingots = hero().money(Money_Ingots);
    mine(HomeMine::kBitsOfPage + Mine_Miners + 3); // too choosy
    // None of these bits may cost ingots or count as a bombing on page 1.
    for (const unsigned bit : {1u, 2u, 14u, ~0u}) mine(bit);
    EXPECT_EQ(hero().money(Money_Ingots), ingots);
    EXPECT_EQ(home().Mine.BombingsOf(1), 0u);
}

TEST_F(YardOnServer, TheFireGainsExperienceWithTime) {
    cemetery(Home_FireLives, "柳三更");
    EXPECT_TRUE(home().Cemetery.Host.IsEmpty()) << "is no friend";
    cemetery(Home_FireLives, "甲");
    const int32_t seconds = home().GetHomeFuncData(HomeFunc_FireTime);
    const auto whole = uint32_t(home().GetHomeFuncData(HomeFunc_FireExp));
    followAndTick("clock " + std::to_string(seconds / 2));
    // Half the time gives half the experience, give or take a hundredth and one: for 1000 that is
    // 500 within 11.
    EXPECT_NEAR(home().Cemetery.Saved, whole / 2, whole / 100 + 1);
    const uint32_t left = home().Cemetery.MinutesLeft;
    cemetery(Home_Phosphor);
    EXPECT_LT(home().Cemetery.MinutesLeft, left);
    // Together with the first half this is longer than the fire burns, so the saved experience
    // must stop at the whole.
    followAndTick("clock " + std::to_string(seconds));
    EXPECT_EQ(home().Cemetery.Saved, whole);
    cemetery(Home_FireEnds);
    // Ending twice must not pay the experience twice.
    cemetery(Home_FireEnds);
    // FireExp holds what is left after the level-ups, so the price of the levels passed is added
    // back. At level 3 these are the needs of levels 1 and 2.
    uint32_t learned = home().Cemetery.FireExp;
    for (uint32_t level = 1; level < home().Cemetery.FireLevel; ++level)
        learned += uint32_t(FireExperienceNeeded(level));
    EXPECT_EQ(learned, whole);
    EXPECT_EQ(hero().value(Value_SkillPoints),
              int(home().Cemetery.FireLevel - 1) * kSkillPointsOfFireLevel);
}

TEST_F(YardOnServer, AnExpelledFireKeepsItsExperience) {
    followAndTick("guest 柳三更");
    Hero& guest = *servers.world().findHero("柳三更");
    EXPECT_EQ(home().Cemetery.Guest, XString("柳三更"));
    followAndTick("clock 3600");
    cemetery(Home_ExpelGuest);
    cemetery(Home_ExpelGuest);
    EXPECT_TRUE(home().Cemetery.Guest.IsEmpty());
    const HomeCemetery& its = servers.world().get<Home>().of(guest).Cemetery;
    EXPECT_TRUE(its.Host.IsEmpty());
    // A fire at level 1 without experience gives a sum of 1; more shows that the guest took home
    // what was saved.
    EXPECT_GT(its.FireExp + its.FireLevel, 1u);
}

TEST_F(YardOnServer, TheFireCanTrainAtAFriend) {
    Hero& neighbour = *servers.world().findHero("叶落谁家");
    cemetery(Home_FireLives, "甲"); // it will move away from there
    // The fire of a resident leaves to make room.
    HomeCemetery& other = servers.world().get<Home>().of(hero("柳三更")).Cemetery;
    // The link is kept at both ends, the host with the fire's owner and the guest with the
    // neighbour, so the test must set both.
    other.Host = "叶落谁家";
    servers.world().get<Home>().of(neighbour).Cemetery.Guest = "柳三更";
    player.Ask(PacketId::AddFriend, NetPacket_String("叶落谁家"));
    EXPECT_TRUE(player.Expect<NetPacket_UpdateSociety>(PacketId::UpdateSociety).flags &
                SocietyAttribute::kCemeteryFree);
    cemetery(Home_FireLives, "叶落谁家");
    EXPECT_TRUE(other.Host.IsEmpty());
    EXPECT_EQ(servers.world().get<Home>().of(neighbour).Cemetery.Guest, XString("甲"));
    followAndTick("clock 3600");
    EXPECT_GT(home().Cemetery.Saved, 0u);
    cemetery(Home_FireEnds);
    EXPECT_TRUE(servers.world().get<Home>().of(neighbour).Cemetery.Guest.IsEmpty());
}

TEST_F(YardOnServer, LearnedSkillsChangeFights) {
    const auto skill = [this] {
        // Asks for the team anew, so that a call after learn() sees the changed skill.
        return servers.world().get<Fights>().teamOf(hero()).fighters[0].skill;
    };
    const auto learn = [this](int secret) {
        ask(PacketId::ChangeSkill, NetPacket_IntInt(1, secret));
    };
    followAndTick("value 27 30");
    const int32_t power = skill().effects.power;
    learn(0); // hits a row
    learn(6); // hits harder
    EXPECT_EQ(skill().targets, 2);
    EXPECT_GT(skill().effects.power, power);
    learn(12); // too few points are left
    EXPECT_EQ(hero().value(Value_SkillPoints), 0);
    // A first number of 1 learns a secret and 0 gives it up. Without secret 6 the power is back at
    // its start, though secret 0 was learned too.
    ask(PacketId::ChangeSkill, NetPacket_IntInt(0, 6));
    EXPECT_EQ(skill().effects.power, power);
}

TEST_F(YardOnServer, ACompanionIsTrainedForThePaidHours) {
    // The reference stays in use across the whole test, so the companion must remain hired.
    const Companion& buddy = servers.world().get<Companions>().hired(hero())[0];
    const int32_t money = hero().money(Money_Paper);
    const _GUID guid = buddy.record()->Guid;
    ask(PacketId::TrainBuddy, NetPacket_BuddyTrain(3, 0, guid)); // needs a VIP level
    ask(PacketId::TrainBuddy, NetPacket_BuddyTrain(200, 0, guid));
    home().Buildings[Home_Hall].Level = 24; // too low for a training
    ask(PacketId::TrainBuddy, NetPacket_BuddyTrain(0, 0, guid));
    home().Buildings[Home_Hall].Level = 45;
    EXPECT_EQ(hero().money(Money_Paper), money);
    ask(PacketId::TrainBuddy, NetPacket_BuddyTrain(0, 0, guid));
    ask(PacketId::TrainBuddy, NetPacket_BuddyTrain(1, 1, guid)); // one at a time
    EXPECT_EQ(hero().money(Money_Paper), money - 1000);
    followAndTick("clock 7201");
    EXPECT_GT(buddy.level, 1);
    EXPECT_FALSE(home().Training.Buddy);
    const int32_t level = buddy.level;
    // Started again and ended below without any time passing, so no level may be won.
    ask(PacketId::TrainBuddy, NetPacket_BuddyTrain(0, 0, guid));
    ask(PacketId::FireBuddy, NetPacket_Guid(guid)); // can't be dismissed during the training
    ASSERT_EQ(servers.world().get<Companions>().hired(hero()).size(), 1u);
    ask(PacketId::Home, NetPacket_IntInt(Home_TrainingEnded, 0));
    EXPECT_EQ(buddy.level, level);
}

} // namespace
