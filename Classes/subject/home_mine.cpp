// The mine: forge stones and ghost crystals

#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/refuse.h"
#include "Classes/unit/vip.h"
#include "framework/translation.h"

namespace Hollowmere {

bool QVHomeSubject::GetMineFieldBit(unsigned bit) const {
    return bit < HomeMine::kBits && (Mine.Bits >> bit & 1);
}

bool QVHomeSubject::TestSetMineFieldBit(unsigned bit, bool strict) const {
    enum { kPicking = 0, kFirstMiner = 3, kMiners = 4 }; // on each page
    constexpr uint32_t kMostStones = 999'999;
    if (!Owner || bit >= HomeMine::kBits) return false;
    const unsigned page = bit / HomeMine::kBitsOfPage, place = bit % HomeMine::kBitsOfPage;
    if (!GetHomeFuncData(page ? HomeFunc_Crystals : HomeFunc_ForgeStones))
        return refuse(TR("功能尚未开启"));
    if ((page == 0 && Mine.ForgeStones > kMostStones) ||
        !Owner->TestChgCurrency(Money_GhostCrystals, 1, false))
        return refuse(TR("矿物数量已达到最大"));
    if (place == kPicking)
        return GetMineFieldBit(bit) || refuse(TR("今天已经没有免费矿物可领取了"));
    if (place < kFirstMiner) return true;

    const VipCapability* vip = VipOf(Owner);
    if (!vip || Mine.BombingsOf(page) >= uint32_t(vip->MineBombings))
        return refuse(TR("你的炸矿次数已用完"));
    const size_t row = page * kMiners + place - kFirstMiner;
    if (row >= theAtt.MinerData.size()) return false;
    const int64_t price = theAtt.MinerData[row].Price;
    const bool ingots = price > 0;
    return Owner->TestChgCurrency(ingots ? Money_Ingots : Money_Paper, ingots ? -price : price,
                                  true) ||
           (ingots && !strict) || refuse(TR("你的货币不足"));
}

bool QVHomeSubject::SetMineFieldBit(unsigned bit) {
    return TestSetMineFieldBit(bit, true) && Request::Home(Home_Mine, int(bit));
}

} // namespace Hollowmere
