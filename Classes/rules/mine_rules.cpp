/*
 * Splits a bit number into page and place, and from these finds the miner's row, the yield factor
 * and the objection to a request. Nothing here changes the mine: clearing bits and counting
 * bombings is left to the caller.
 */
#include "Classes/rules/mine_rules.h"

#include "Classes/att/attribute_content.h"

namespace Hollowmere {

const MinerAttribute* MinerOf(unsigned bit) {
    const unsigned page = bit / HomeMine::kBitsOfPage, place = bit % HomeMine::kBitsOfPage;
    // Without the check of place, bit 7 would lead to row 1, a miner of the other page.
    if (bit >= HomeMine::kBits || place < Mine_Miners) return nullptr;
    // Bit 10 is place 3 on page 1, hence row 1 * 4 + 3 - 3 = 4.
    const size_t row = page * kMinersOfPage + place - Mine_Miners;
    return row < theAtt.MinerData.size() ? &theAtt.MinerData[row] : nullptr;
}

bool IsMinerForHire(unsigned bit, const VipCapability& vip) {
    const MinerAttribute* miner = MinerOf(bit);
    return miner && (miner->Price <= 0 ||
                     int(bit % HomeMine::kBitsOfPage - Mine_Miners) <= vip.HighestMiner);
}

int MineMultiplier(const HomeMine& mine, unsigned page) {
    const int marks = mine.Bits >> page * HomeMine::kBitsOfPage;
    // If both marks are set, the factor is 2.
    return marks >> Mine_Doubled & 1 ? 2 : marks >> Mine_Quadrupled & 1 ? 4 : 0;
}

const char* MineObjection(const HomeState& home, unsigned bit, bool hasRoomForCrystals,
                          const VipCapability* vip) {
    constexpr uint32_t kMostStones = 999'999;
    if (bit >= HomeMine::kBits) return "";
    const unsigned page = bit / HomeMine::kBitsOfPage, place = bit % HomeMine::kBitsOfPage;
    if (!home.GetHomeFuncData(page ? HomeFunc_Crystals : HomeFunc_ForgeStones))
        return "功能尚未开启";
    if ((page == 0 && home.Mine.ForgeStones > kMostStones) || !hasRoomForCrystals)
        return "矿物数量已达到最大";
    if (place == Mine_Picking)
        return home.Mine.Bits >> bit & 1 ? nullptr : "今天已经没有免费矿物可领取了";
    if (place < Mine_Miners) return nullptr;
    // Picking and marks have returned above, so only miners need the VIP row and bombings left.
    if (!vip || int64_t(home.Mine.BombingsOf(page)) >= vip->MineBombings)
        return "你的炸矿次数已用完";
    return MinerOf(bit) ? nullptr : "";
}

} // namespace Hollowmere
