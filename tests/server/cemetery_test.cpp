/*
 * Checks how a fire gains experience in a cemetery, by setting up homes with orders, sending
 * cemetery requests and moving the clock. The stay is recorded twice, as the host in the home of
 * the fire's owner and as the guest in the home where it burns, and the tests compare both sides
 * after a fire moves, ends or is expelled.
 */
#include "Classes/netpkt/society_records.h"
#include "Classes/rules/cemetery_rules.h"
#include "Classes/rules/friends_entry.h"
#include "server/features/cemetery.h"
#include "tests/server/at_home.h"

using namespace Hollowmere;
using namespace peers;

namespace {

struct CemeteryOnServer : AtHome {
    CemeteryOnServer() {
        for (const char* order : {"level 60", "home 0 45", "home 5 20"}) followAndTick(order);
        followAndTick("clock 1"); // applies the automatic changes
    }

    void cemetery(HomeFuncEvent what, const char* name = "") {
        ask(PacketId::Cemetery, NetPacket_IntString(what, name));
    }
};

TEST_F(CemeteryOnServer, TheFireGainsExperienceWithTime) {
    cemetery(Home_FireLives, "柳三更");
    EXPECT_TRUE(home().Cemetery.Host.IsEmpty()) << "is no friend";
    cemetery(Home_FireLives, "甲");
    const int32_t seconds = home().GetHomeFuncData(HomeFunc_FireTime);
    const auto whole = uint32_t(home().GetHomeFuncData(HomeFunc_FireExp));
    // Half the time must bring about half the experience, with a tolerance of one percent plus one
    // for rounding.
    followAndTick("clock " + std::to_string(seconds / 2));
    EXPECT_NEAR(home().Cemetery.Saved, whole / 2, whole / 100 + 1);
    const uint32_t left = home().Cemetery.MinutesLeft;
    cemetery(Home_Phosphor);
    EXPECT_LT(home().Cemetery.MinutesLeft, left);
    // Together with the first half this is more than the full time, yet the saved experience stops
    // at the whole amount.
    followAndTick("clock " + std::to_string(seconds));
    EXPECT_EQ(home().Cemetery.Saved, whole);
    cemetery(Home_FireEnds);
    // Ending the fire twice must not pay out twice; the sum below would exceed the whole amount.
    cemetery(Home_FireEnds);
    // The experience counter holds only the progress within the current level, so the cost of the
    // levels already passed is added. At level 3 these are the costs of levels 1 and 2.
    uint32_t learned = home().Cemetery.FireExp;
    for (uint32_t level = 1; level < home().Cemetery.FireLevel; ++level)
        learned += uint32_t(FireExperienceNeeded(level));
    EXPECT_EQ(learned, whole);
    EXPECT_EQ(hero().value(Value_SkillPoints),
              kSkillPointsOfLevel * (hero().level() - 1) +
                  kSkillPointsOfFireLevel * int(home().Cemetery.FireLevel - 1));
}

TEST_F(CemeteryOnServer, TheFireGainsWhatTheRaisedCemeteryOffers) {
    cemetery(Home_FireLives, "甲");
    followAndTick("home 5 30");
    // Read after the building was raised while the fire was already burning, so the fire has to
    // reach the new amount and not that of its start.
    const auto whole = uint32_t(home().GetHomeFuncData(HomeFunc_FireExp));
    followAndTick("clock " + std::to_string(home().GetHomeFuncData(HomeFunc_FireTime)));
    EXPECT_EQ(home().Cemetery.Saved, whole);
}

TEST_F(CemeteryOnServer, AnExpelledFireKeepsItsExperience) {
    followAndTick("guest 柳三更");
    Hero& guest = *servers.world().findHero("柳三更");
    EXPECT_EQ(home().Cemetery.Guest, XString("柳三更"));
    followAndTick("clock 3600");
    cemetery(Home_ExpelGuest);
    cemetery(Home_ExpelGuest);
    followAndTick("clock 600");
    EXPECT_TRUE(home().Cemetery.Guest.IsEmpty()) << "nobody takes its place at once";
    const HomeCemetery& its = servers.world().get<Home>().of(guest).Cemetery;
    EXPECT_TRUE(its.Host.IsEmpty());
    // A fire without any training has level 1 and experience 0, a sum of 1. Either a gained level
    // or leftover experience makes it larger.
    EXPECT_GT(its.FireExp + its.FireLevel, 1u);
}

TEST_F(CemeteryOnServer, TheFireCanTrainAtAFriend) {
    Hero& neighbour = *servers.world().findHero("叶落谁家");
    cemetery(Home_FireLives, "甲"); // it will move away from there
    // The fire of a resident leaves to make room.
    HomeCemetery& other = servers.world().get<Home>().of(hero("柳三更")).Cemetery;
    // Host and guest are set as a pair, as if the resident's fire had moved in.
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

TEST_F(CemeteryOnServer, AFireLeftBehindMakesRoomAtAResidentsHome) {
    std::optional<Player> other(servers);
    other->Enter("乙");
    const auto hasRoom = [&] {
        const std::lock_guard lock(servers.world().mutex);
        return servers.world().get<Cemetery>().hasRoom(hero("叶落谁家"));
    };
    {
        const std::lock_guard lock(servers.world().mutex);
        Home& homes = servers.world().get<Home>();
        homes.of(hero("叶落谁家")).Cemetery.Guest = "乙";
        homes.of(hero("乙")).Cemetery.Host = "叶落谁家";
    }
    // The same guest blocks the place while its owner is online and gives it up once the owner has
    // left.
    EXPECT_FALSE(hasRoom()) << "its owner is playing";
    // Leaving is noticed by the server a little later, so the loop waits until the hero counts as
    // offline.
    other.reset();
    while (hero("乙").online()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_TRUE(hasRoom());
}

} // namespace
