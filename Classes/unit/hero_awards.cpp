/*
 * Checks awards, gifts and purchases against the hero's values and the attribute tables, and sends
 * a request once nothing stands in the way. The gift tests find a row, compare the hero's level or
 * days, look up the bit of a gift already taken and end in testGift. The purchase tests send
 * nothing: they check usefulness first, then the price, then the room. No gift is marked as taken
 * here, since this code just reads those bits.
 */
#include "Classes/unit/hero_awards.h"

#include "Classes/application/connections.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_sets.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/purchase_rules.h"
#include "Classes/subject/home_subject.h"
#include "Classes/subject/skills_subject.h"
#include "Classes/unit/hero_unit.h"
#include "framework/bits.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

// The number is unsigned, so one comparison covers the whole range. The result points into the
// table and is null for a missing row.
template <class Rows>
const auto* findRow(const Rows& rows, unsigned number) {
    return number < rows.size() ? &rows[number] : nullptr;
}

} // namespace

// The cast holds because this class is a base of QVHeroUnit; the protected constructor and
// destructor keep it from being created alone.
QVHeroUnit& HeroAwards::hero() {
    return static_cast<QVHeroUnit&>(*this);
}

/** A gift is received by using its item, so the check is that of the use. */
bool HeroAwards::testGift(const ItemKey& gift) {
    return gift ? hero().Wallet_TestUseGoods(QVGoods::make(gift)) : refuse(TR("未找到礼包数据"));
}

void HeroAwards::TakeLoginAward() {
    const uint32_t login =
        uint32_t(hero().get_SingleValue(SingleValue_DailyLogin)); // days * 2, + 1 if taken today
    // A value of 7 means day 3 with the award already taken, 6 means day 3 with the award still
    // open. Both use row index 2.
    const uint32_t days = login >> 1;
    // Without a day the last row is used.
    const auto* award = RowOrLast(theAtt.LoginAwards, days ? int(days - 1) : INT32_MAX);
    if (!award) return;
    if (login & 1) {
        refuse(TR("今天的奖励已领取过了"));
    } else if (hero().Wallet_TestAddItem(award->Items) != 0) {
        refuse(TR("背包空间不足"));
    } else {
        Request::LoginAward();
    }
}

// The level is both the row in VipCapabilities and the bit in the VipGifts value. GetVIPGiftIndex
// then selects one gift of that row; an index beyond the list fails without a message.
bool HeroAwards::TestAwardVipGift(unsigned level) {
    const auto* vip = findRow(theAtt.VipCapabilities, level);
    if (!vip) return false;
    if (hero().get_SingleValue(SingleValue_VipLevel) < int(level))
        return refuse(PYX::FormatTranslated("需要达到VIP%d级才可领取该礼包", int(level)), 5);
    if (PYX::HasBit(hero().get_SingleValue(SingleValue_VipGifts), level))
        return refuse(TR("你已经领过该VIP礼包了"));
    const unsigned index = hero().GetVIPGiftIndex();
    return index < vip->Gifts.size() && testGift(vip->Gifts[index]);
}

bool HeroAwards::AwardVipGift(unsigned level) {
    if (!TestAwardVipGift(level)) return false;
    return Request::VipGift(int(level));
}

// The row, and not the level it requires, is the bit in the LevelGifts value. A missing row or a
// level that is too low fails silently.
bool HeroAwards::TestAwardLevelGift(unsigned row) {
    const auto* gift = findRow(theAtt.LevelGifts, row);
    if (!gift || hero().get_Level() < gift->Level) return false;
    if (PYX::HasBit(hero().get_SingleValue(SingleValue_LevelGifts), row))
        return refuse(TR("你已经领过这个等级的奖励了"));
    return testGift(gift->Item);
}

bool HeroAwards::AwardLevelGift(unsigned row) {
    if (!TestAwardLevelGift(row)) return false;
    return Request::LevelGift(int(row));
}

bool HeroAwards::TestAwardTotalLoginGift(unsigned row) {
    // The taken gifts are bits of a 64-bit value, so rows from 64 on have no bit and count as
    // missing.
    const auto* gift = row < 64 ? findRow(theAtt.TotalLoginGifts, row) : nullptr;
    if (!gift || hero().get_SingleValue(SingleValue_TotalLoginDays) < gift->Days) return false;
    if (PYX::HasBit(hero().get_SingleValueUint64(Uint64Value_TotalLoginGifts), row))
        return refuse(TR("你已经领过这个奖励了"));
    // A row without a valid item gets testGift's message about missing data, before the limit of
    // buddies is considered.
    if (!ItemKey(gift->Item)) return testGift(gift->Item);
    if (gift->Buddy && hero().get_Buddies().size() >= QVHeroUnit::kMostBuddies)
        return refuse(TR("鬼仆数量达到上限"));
    return testGift(gift->Item);
}

bool HeroAwards::AwardTotalLoginGift(unsigned row) {
    if (!TestAwardTotalLoginGift(row) || !Request::TotalLoginGift(int(row))) return false;
    // The test has proved that the row exists, so it can be indexed directly. The lambda copies
    // the row and the GUID, because it runs after this function has returned; for the same reason
    // it asks for the lead hero again.
    if (const _GUID& buddy = theAtt.TotalLoginGifts[row].Buddy)
        WhenAllIsAnswered([row, buddy] { // a refused gift brings no buddy
            const auto taker = leadHero();
            if (taker &&
                PYX::HasBit(taker->get_SingleValueUint64(Uint64Value_TotalLoginGifts), row))
                taker->DoEmployBuddy(buddy);
        });
    return true;
}

bool HeroAwards::SubmitRedeemCode(const XString& code) {
    if (code.IsEmpty()) return false;
    return Request::RedeemCode(code);
}

void HeroAwards::NewbieActivity_QueryReward() {
    Request::NewbieReward();
}

// The steps are taken in order: just the step equal to NewbieCharge is accepted. Gold is widened
// before the minus sign, so that an unsigned amount can't wrap around.
bool HeroAwards::NewbieActivity_ReturnCharge(unsigned step) {
    const auto* needed = findRow(theAtt.NewbieReturnCharge, step);
    if (!needed) return false;
    if (step != hero().NewbieCharge) return refuse(TR("需要先完成前一档的反馈"));
    if (!hero().TestChgCurrency(Money_Ingots, -int64_t(needed->Gold), true)) return false;
    return Request::ReturnCharge(int(step));
}

// Purchases

bool HeroAwards::testMoney(MoneyClassify kind, int64_t price) {
    // A balance equal to the price is enough: 100 pays for 100.
    if (hero().get_Currency(kind) >= price) return true;
    XString text = TR("您的货币不足");
    if (kind == Money_GhostCrystals) text += TR("，鬼灵晶要去矿场炸矿");
    return refuse(text, 2);
}

// An empty key raises no objection, so TestScroll and IsUseful accept it. The text is returned
// untranslated. The lambdas and the home pointer refer to locals of this function, so
// ObjectionToScroll must not keep them.
XString HeroAwards::objectionTo(const ItemKey& item) {
    if (!item) return {};
    const auto skills = hero().QuerySubject<QVSkillSubject>("Skill");
    const auto home = hero().QuerySubject<QVHomeSubject>("Home");
    return ObjectionToScroll(
        *item.get(), {hero().get_Level(), hero().get_SingleValue(SingleValue_VipLevel),
                      hero().get_SingleValue(SingleValue_BuddyRank), home.get(),
                      [&](uint8_t skill) { return skills && skills->IsActive(skill); },
                      [this](const _GUID& buddy) { return hero().IsBuddyEmployed(buddy); }});
}

bool HeroAwards::TestScroll(const ItemKey& item) {
    const XString reason = objectionTo(item);
    return reason.IsEmpty() || refuse(TR(reason));
}

bool HeroAwards::testRoom(int missing) {
    return missing == 0 || refuse(TR("您的背包已满"), 2);
}

// The price is either NSwap pieces of the item Swap or an amount of money, never both. With NSwap
// 5, holding 4 pieces is refused and 5 pass.
bool HeroAwards::PopulaceFunction_TestBuyGoods(const ItemSaleAttribute& line) {
    const ItemKey item(line.Item);
    if (line.NItem == 0 || !TestScroll(item)) return false;
    if (line.Swap) {
        const ItemKey price(line.Swap);
        const auto wallet = price ? hero().get_Wallet(price->Wallet) : nullptr;
        if (!wallet) return false;
        if (wallet->NumOfItem(price) < line.NSwap)
            return refuse(PYX::FormatTranslated("您的[%s]不足", price->Name.c_str()), 2);
        // Payment and purchase share a wallet here, so the slots given up by the payment can take
        // the goods. The room test would look at the wallet before payment and might refuse.
        if (item && item->Wallet == price->Wallet && wallet->SlotsOf(price, line.NSwap) > 0)
            return true;
    } else if (!testMoney(line.MoneyT, line.Money)) {
        return false;
    }
    return testRoom(hero().Wallet_TestMergeItem(item, line.NItem));
}

bool HeroAwards::PopulaceFunction_TestBuyTreasureGoods(const std::shared_ptr<QVGoods>& goods) {
    // Goods with a price of 0 are not for sale here.
    if (!goods || goods->Money == 0 || !hero().get_Wallet(Wallet_TreasureOffer)) return false;
    if (goods->InBuy) return refuse(TR("不可重复购买"), 2);
    // The chain stops at the first failure, so the player reads one reason and not several.
    return TestScroll(goods->Attribute) && testMoney(goods->MoneyT, goods->Money) &&
           testRoom(hero().Wallet_TestMergeItem(goods));
}

} // namespace Hollowmere
