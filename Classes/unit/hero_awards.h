#pragma once

#include "Classes/att/csv_rows.h"
#include "Classes/unit/Forward.h"

#include <memory>

namespace Hollowmere {

class ItemKey;

/** The part of the hero that receives awards and gifts and checks purchases. The `Test` functions
 *  tell the player why not; the others call them first and then send a request. */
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

    /** Whether the goods would be of use to the hero; if not, tells him why. */
    bool TestScroll(const ItemKey& item);
    /** The same without telling him. */
    bool IsUseful(const ItemKey& item) { return objectionTo(item).IsEmpty(); }
    /** A row of a shop or an exchange. */
    bool PopulaceFunction_TestBuyGoods(const ItemSaleAttribute& line);
    bool PopulaceFunction_TestBuyTreasureGoods(const std::shared_ptr<QVGoods>& goods);

protected:
    HeroAwards() = default;
    ~HeroAwards() = default;

private:
    QVHeroUnit& hero(); // the hero that contains this part
    XString objectionTo(const ItemKey& item);
    bool testGift(const ItemKey& gift);
    bool testMoney(MoneyClassify kind, int64_t price);
    bool testRoom(int missing);
};

} // namespace Hollowmere
