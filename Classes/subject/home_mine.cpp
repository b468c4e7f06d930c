// The mine: forge stones and ghost crystals.

#include "Classes/application/messages.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/mine_rules.h"
#include "Classes/rules/purchase_rules.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/vip.h"
#include "framework/translation.h"

namespace Hollowmere {

// Tells which bits of the mine are set, and checks and requests the setting of another. An index
// outside the range reads as not set, and is rejected before the shift. TestSetMineFieldBit joins
// the objections of the rules with the price of a miner, and SetMineFieldBit asks it strictly
// before sending.
bool QVHomeSubject::GetMineFieldBit(unsigned bit) const {
    return bit < HomeMine::kBits && (Mine.Bits >> bit & 1);
}

bool QVHomeSubject::TestSetMineFieldBit(unsigned bit, bool strict) const {
    if (!Owner) return false;
    const bool hasRoom = Owner->TestChgCurrency(Money_GhostCrystals, 1, false);
    if (const char* reason = MineObjection(*this, bit, hasRoom, VipOf(Owner)))
        return *reason && refuse(TR(reason));
    const MinerAttribute* miner = MinerOf(bit);
    if (!miner) return true;
    const int64_t price = miner->Price;
    // The sign chooses the money: 20 costs 20 ingots, -500 costs 500 paper money. Either way the
    // change that is tested is negative.
    const bool ingots = price > 0;
    // If not strict, missing ingots are let through, but missing paper money is still refused.
    return Owner->TestChgCurrency(ingots ? Money_Ingots : Money_Paper, ingots ? -price : price,
                                  true) ||
           (ingots && !strict) || refuse(TR(ShortageOf(ingots ? Money_Ingots : Money_Paper)));
}

bool QVHomeSubject::SetMineFieldBit(unsigned bit) {
    return TestSetMineFieldBit(bit, true) && Request::Home(Home_Mine, int(bit));
}

} // namespace Hollowmere
