/*
 * Fills a cell of the store with goods, their prices, badges, remaining time and purchase limit,
 * and ties the look of the buy button to what the hero can pay. The order in `show` matters:
 * `showLimit` reads whether the label for a missing rank is visible, and marks the price after
 * `showPrices` has reset it. A click only reports the ID of the goods; whoever listens to
 * `Clicked` does the rest.
 */
#include "Classes/UI/GameControls/store_goods_info_ctl.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/GameControls/changed_money.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/UI/GameControls/ready_look.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/UI/GameControls/time_count_ctl.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/role_attributes.h"
#include "Classes/att/store_goods_attribute.h"
#include "Classes/rules/purchase_rules.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

const LayoutNeeds StoreGoodsInfoCtl::kNeeds =
    NeedsOf<StoreGoodsInfoCtl>("storeGoodsCtrl")
        .part(4, &StoreGoodsInfoCtl::icon_)
        .part(11800, &StoreGoodsInfoCtl::name_)
        .part(11801, &StoreGoodsInfoCtl::sale_)
        .part(11802, &StoreGoodsInfoCtl::limit_)
        .part(11803, &StoreGoodsInfoCtl::price_)
        .part(11804, &StoreGoodsInfoCtl::discountedPrice_)
        .part(11805, &StoreGoodsInfoCtl::badges_)
        .part(11806, &StoreGoodsInfoCtl::strike_)
        .part(11807, &StoreGoodsInfoCtl::hot_)
        .part(11808, &StoreGoodsInfoCtl::timeLimited_)
        .part(11809, &StoreGoodsInfoCtl::timeLeft_)
        .part(11812, &StoreGoodsInfoCtl::buy_)
        .part(11813, &StoreGoodsInfoCtl::vip_)
        .callback("storeItemClicked", &StoreGoodsInfoCtl::btnStoreGoodsClicked);

/** What the hero has to reach first. VIP levels come last: nobody should pay for one that doesn't
 *  suffice. */
static pyx_singlebyte::XString missingRank(QVHeroUnit& hero, const StoreGoodsAttribute& goods) {
    // Compared as 64-bit numbers, so that a signed level isn't converted to unsigned.
    if (int64_t(hero.get_Level()) < goods.buyPlayerLevel)
        return PYX::FormatTranslated("%u级起", goods.buyPlayerLevel);
    const ItemKey item(goods.gameItemID);
    const BuddyAttribute* buddy = item ? CalledBuddy(*item.get()) : nullptr;
    // Goods that call a buddy need a buddy rank of at least his quality. If the table has no row
    // to name that rank, the check goes on to the VIP level.
    if (buddy && uint32_t(hero.get_SingleValue(SingleValue_BuddyRank)) < buddy->Quality)
        if (const auto* rank = RowOrLast(theAtt.BuddyRanks, int(buddy->Quality)))
            return PYX::FormatTranslated("%s起", rank->Name.c_str());
    if (hero.get_SingleValue(SingleValue_VipLevel) < int(goods.buyVipLevel))
        return PYX::FormatTranslated("VIP%u起", goods.buyVipLevel);
    // An empty text means that nothing is missing; `show` then hides the label.
    return {};
}

void StoreGoodsInfoCtl::show(const StoreGoodsAttribute& goods, int64_t age) {
    goodsId_ = goods.goodsID;
    const auto thing = QVGoods::make(goods.gameItemID);
    if (icon_) {
        icon_->setItem(thing);
        icon_->setTouchFlags(0); // the whole cell is the button
    }
    SetText(name_, thing && thing->Attribute ? thing->Attribute->Name.c_str() : "");
    SetShown(badges_, goods.isHot || goods.isTimeLimit);
    SetShown(hot_, goods.isHot);
    SetShown(timeLimited_, goods.isTimeLimit);
    const auto hero = leadHero();
    // Without a hero nothing counts as missing.
    const auto missing = hero ? missingRank(*hero, goods) : pyx_singlebyte::XString();
    SetShown(vip_, !missing.IsEmpty());
    SetText(vip_, missing);
    showPrices(goods);
    showTimeLeft(goods, age);
    showLimit(goods);
}

void StoreGoodsInfoCtl::showPrices(const StoreGoodsAttribute& goods) {
    // A discounted price of 0 means that there is no discount. Otherwise both prices are visible,
    // the normal one struck through.
    const bool isCheaper = goods.discountedPrice != 0;
    if (price_) price_->setString(MoneyConvert(goods.price));
    // With a discount `showLimit` marks only the other price, so a mark left here by goods shown
    // earlier would stay.
    markPrice(price_.get(), true); // `showLimit` marks the price that counts
    if (discountedPrice_) discountedPrice_->setString(MoneyConvert(goods.discountedPrice));
    SetShown(discountedPrice_, isCheaper);
    SetShown(sale_, isCheaper);
    SetShown(strike_, isCheaper);
}

void StoreGoodsInfoCtl::showTimeLeft(const StoreGoodsAttribute& goods, int64_t age) {
    // The server's time is that of the moment when the goods were sent, so their age is subtracted
    // too. A start at 1000 with a duration of 600, a server time of 1200 and an age of 100 leave
    // 300 seconds.
    const int64_t left = goods.timeLimitStart + goods.limitLastTime - goods.serverTime - age;
    const bool ends = goods.isTimeLimit && left > 0;
    SetShown(timeLeft_, ends);
    // `ends` guarantees a positive number, and the limit keeps a very long time within the range
    // of the conversion.
    if (ends && timeLeft_)
        timeLeft_->setSecs(unsigned(std::min<int64_t>(left, INT32_MAX)), TimeCountCtl::kCountDown,
                           WaitFormat(left));
}

void StoreGoodsInfoCtl::showLimit(const StoreGoodsAttribute& goods) {
    const bool isLeft = !goods.isSoldOut();
    // Time-limited goods don't show their purchase limit, nor do goods whose highest number of
    // purchases is 0.
    SetShown(limit_, !goods.isTimeLimit && goods.mostPurchases());
    SetText(limit_, PYX::FormatTranslated(goods.buyCountPerDay ? "每日限购%u/%u" : "限购次数%u/%u",
                                          goods.purchases(), goods.mostPurchases()));
    if (limit_) limit_->setColor(isLeft ? text_colors::kGood : text_colors::kBad);
    if (!buy_) return;
    buy_->setString(isLeft ? TR("购买") : TR("售罄"));
    buy_->setEnabled(isLeft);
    const auto hero = leadHero();
    // Relies on `show` having updated the rank label already. Goods that are of no use to the hero
    // don't count as open either; without a hero this check is skipped.
    const bool isOpen = (!vip_ || !vip_->visible()) && (!hero || hero->IsUseful(goods.gameItemID));
    // The price that is really paid: the discounted one if there is one. The amount below is
    // chosen by the same condition, so the mark and the test belong to the same price.
    IconValueCtl* price = goods.discountedPrice ? discountedPrice_.get() : price_.get();
    watchPrice(
        *buy_,
        [amount = goods.discountedPrice ? goods.discountedPrice : goods.price] {
            return canPay(Money_Ingots, amount);
        },
        [buy = buy_.get(), isLeft, isOpen, price](bool payable) {
            markPrice(price, payable);
            // Sold-out goods have a disabled button, whose look must not be changed here. Goods
            // that are left but can't be paid or aren't open yet only look disabled; their button
            // stays enabled.
            if (isLeft) showReady(buy, payable && isOpen);
        });
}

} // namespace Hollowmere
