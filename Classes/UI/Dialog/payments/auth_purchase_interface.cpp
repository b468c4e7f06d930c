/*
 * Keeps a list of goods sorted by price number and starts the platform's payment for the one
 * picked by its index. Both getGoods and buyGoods count in the sorted order, so an index taken
 * from one is valid for the other. A purchase passes the monthly card check first and is then
 * handed to Activity.
 */
#include "Classes/UI/Dialog/payments/auth_purchase_interface.h"

#include "Classes/application/activity.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/login.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/rules/recharge_rules.h"
#include "Classes/subject/monthly_card_subject.h"
#include "framework/translation.h"

#include <algorithm>
#include <cstdlib>

namespace Hollowmere {

AuthPurchaseInterface::AuthPurchaseInterface(std::vector<IAPSaleAttribute> goods)
    : goods_(std::move(goods)) {
    // Titles are compared as numbers, so "6" comes before "30", which a comparison of text would
    // reverse. A title without a leading number counts as 0, and equal ones keep their given
    // order.
    std::ranges::stable_sort(goods_, {}, [](const auto& one) { return atoi(one.title); });
}

bool AuthPurchaseInterface::getGoods(unsigned index, IAPSaleAttribute& line) const {
    if (index < goods_.size()) line = goods_[index];
    return index < goods_.size();
}

bool AuthPurchaseInterface::buyGoods(unsigned index) const {
    const auto hero = leadHero();
    if (!hero || index >= goods_.size()) return false;
    const IAPSaleAttribute& goods = goods_[index];
    if (IsMonthlyCard(goods.productId.view())) {
        const auto card = heroSubject<QVMonthlyCardSubject>();
        if (!card) return false;
        // A card that cannot be renewed yet ends the purchase here, before any payment starts.
        if (!card->CanAddCard()) {
            const int days =
                theAtt.MonthlyCards.empty() ? 0 : theAtt.MonthlyCards.front().RenewDays;
            return refuse(PYX::FormatTranslated(
                "当前已购买月卡，还有%d天到期，可以提前%d天再次购买", int(card->DaysLeft), days));
        }
    }
    Activity::shared().PaymentAuthEx({.hero = hero->get_Name(),
                                      .account = GameLogin::shared()->get_PlatformAccountKey(),
                                      .yuan = goods.amount,
                                      .first = "",
                                      .second = "",
                                      .third = ""},
                                     goods.productId);
    return true;
}

} // namespace Hollowmere
