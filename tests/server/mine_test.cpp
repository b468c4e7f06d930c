/*
 * Works in the mine of a prepared home and compares stones and money with the tables. Picking must
 * pay once a day, and the miners may be bombed only as often as the VIP level allows. Requests
 * beyond that, or with unsuitable numbers, must cost nothing.
 */
#include "Classes/rules/mine_rules.h"
#include "tests/server/at_home.h"

using namespace Hollowmere;
using namespace peers;

namespace {

struct MineOnServer : AtHome {
    MineOnServer() {
        for (const char* order : {"level 60", "money 1 4000", "home 0 45", "home 4 20"})
            followAndTick(order);
        followAndTick("clock 1"); // applies the automatic changes
    }

    // One number carries both page and bit: kBitsOfPage + Mine_Miners + 3 means the fourth miner
    // on page 1.
    void mine(unsigned bit) { act(Home_Mine, int(bit)); }
};

TEST_F(MineOnServer, TheMineIsFreeOnceADay) {
    mine(Mine_Picking);
    const uint32_t picked = home().Mine.ForgeStones;
    EXPECT_EQ(int(picked), RaisedYield(home().GetHomeFuncData(HomeFunc_ForgeStones),
                                       home().GetHomeFuncData(HomeFunc_MineRate)));
    mine(Mine_Picking);
    EXPECT_EQ(home().Mine.ForgeStones, picked);

    const VipCapability& vip = theAtt.VipCapabilities[0];
    const int32_t money = hero().money(Money_Paper);
    followAndTick("mine 0 2");
    // Two requests more than allowed. The price below is counted for the allowed ones only.
    for (int i = 0; i < vip.MineBombings + 2; ++i) mine(Mine_Miners);
    EXPECT_EQ(int(home().Mine.BombingsOf(0)), vip.MineBombings);
    EXPECT_EQ(home().Mine.Bits & 0x78, 0) << "no miner waits any more";
    EXPECT_EQ(hero().money(Money_Paper), money + vip.MineBombings * theAtt.MinerData[0].Price);
    // Only a lower bound, based on the first yield of the table.
    EXPECT_GE(int(home().Mine.ForgeStones - picked),
              (3 + vip.MineBombings) * theAtt.MinerData[0].Yields[0]);

    const int32_t ingots = hero().money(Money_Ingots);
    mine(HomeMine::kBitsOfPage + Mine_Miners + 3); // too choosy
    for (const unsigned bit : {1u, 2u, 14u, ~0u}) mine(bit);
    EXPECT_EQ(hero().money(Money_Ingots), ingots);
    EXPECT_EQ(home().Mine.BombingsOf(1), 0u);
}

} // namespace
