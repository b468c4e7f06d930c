#pragma once

#include "Classes/att/Forward.h"
#include "Classes/unit/Forward.h"

#include <memory>

namespace Hollowmere {

struct ChargeReturnAtt;

/** The part of the hero that takes awards and gifts and checks purchases. `Test` operations show
 *  the player why not; the others ask them and send a request. */
class HeroAwards {
public:
    void TakeLoginAward();
    bool TestAwardVipGift(unsigned level);
    bool AwardVipGift(unsigned level);
    bool TestAwardLevelGift(unsigned row);
    bool AwardLevelGift(unsigned row);
    bool TestAwardTotalLoginGift(unsigned row);
    bool AwardTotalLoginGift(unsigned row);
    bool SubmitRedeemCode(const XString& code);

    void NewbieActivity_QueryReward();
    bool NewbieActivity_ReturnCharge(unsigned step);

    bool PopulaceFunction_TestBuyGoods(const ItemSaleAttribute& line);
    bool PopulaceFunction_TestBuyTreasureGoods(const std::shared_ptr<QVGoods>& goods);

protected:
    ~HeroAwards() = default;

private:
    QVHeroUnit& hero(); // every HeroAwards is part of one
    bool testGift(ItemAttribute* gift);
};

/** What a recharge of so many ingots brings on top. */
void _ChargeReturnGold(unsigned amount, ChargeReturnAtt& out);

} // namespace Hollowmere
