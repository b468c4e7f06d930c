/*
 * Fills one cell of a shop with goods from one of four sources: a sale line, an in-app purchase,
 * goods to buy back or treasure goods. The filling functions write the icon, name and price. For
 * goods paid with game money or swapped things they also start a watch on the price, whose
 * callback keeps ready_ and the look of the button up to date. setSaleButtonData starts from that
 * same ready_, and markWanted chooses between the wanted mark and the note.
 */
#include "Classes/UI/GameControls/item_icon_ctl_for_sell.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/GameControls/changed_money.h"
#include "Classes/UI/GameControls/goods_actions.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/UI/GameControls/ready_look.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/iap_sale_attribute.h"
#include "Classes/att/item_sets.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/wallet.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

const LayoutNeeds ItemIconCtlForSell::kNeeds = NeedsOf<ItemIconCtlForSell>("shop_item_icon")
                                                   .part(1, &ItemIconCtlForSell::icon_)
                                                   .part(2, &ItemIconCtlForSell::name_)
                                                   .part(3, &ItemIconCtlForSell::price_)
                                                   .part(4, &ItemIconCtlForSell::button_)
                                                   .part(5, &ItemIconCtlForSell::fullPrice_)
                                                   .part(6, &ItemIconCtlForSell::discountMark_)
                                                   .part(7, &ItemIconCtlForSell::discountText_)
                                                   .part(8, &ItemIconCtlForSell::note_)
                                                   .part(9, &ItemIconCtlForSell::wantedMark_);

/** What the item adds to a statistic, or nothing. */
static pyx_singlebyte::XString gainOf(const ItemAttribute& item) {
    // Index 0 means that the item has no statistic to show; the text is then empty.
    const int kind = item.getValidValueIndex();
    return kind ? StatisticText(kind, item.getValueByIndex(uint32_t(kind)))
                : pyx_singlebyte::XString();
}

/** Prices are written in full: a shortened one would be lower than what is taken. */
static void showMoney(IconValueCtl* price, ValueIconShow kind, int64_t amount) {
    if (!price) return;
    price->initData(kind, 0);
    // Only the display is capped: 3,000,000,000 appears as 2,147,483,647 instead of wrapping to a
    // negative number. The checks for payment get the uncapped amount.
    price->setValue(int(std::min<int64_t>(amount, INT32_MAX)));
}

/** Whether the shop would sell it to the hero. */
static bool isUseful(const ItemKey& item) {
    // Without a hero everything counts as useful.
    const auto hero = leadHero();
    return !hero || hero->IsUseful(item);
}

/** Whether the hero has as many of the things as the shop takes for its goods. */
static bool canSwap(const ItemSaleAttribute& line) {
    const auto hero = leadHero();
    const ItemKey item(line.Swap);
    const auto wallet = hero && item ? hero->get_Wallet(item->Wallet) : nullptr;
    // With NSwap 5, four things are too few and five are enough. Without a hero, a known item or a
    // wallet there is nothing to count, and the answer is true.
    return !wallet || wallet->NumOfItem(item) >= line.NSwap;
}

// The price is marked by payable alone, while the button also needs useful: goods that the hero
// can pay for but not use have a normal price and a button that isn't ready. useful keeps its
// value from the time of this call.
void ItemIconCtlForSell::watch(const std::function<bool()>& canPay, bool useful) {
    watchPrice(*this, canPay, [this, useful](bool payable) {
        ready_ = payable && useful;
        markPrice(price_.get(), payable);
        if (button_ && button_->enabled()) showReady(button_.get(), ready_);
    });
}

void ItemIconCtlForSell::showDiscount(bool shown) {
    for (pane::Node* part : {static_cast<pane::Node*>(fullPrice_.get()), discountMark_.get(),
                             static_cast<pane::Node*>(discountText_.get())})
        if (part) part->setVisible(shown);
}

// An unknown item returns false before any part is touched, so the cell keeps its old contents.
// The note isn't written here; markWanted does that.
bool ItemIconCtlForSell::setShopGoods(const ItemSaleAttribute& line, pane::Node* popupParent) {
    auto* item = theAtt.Find<ItemAttribute>(line.Item);
    if (!item) return false;
    if (icon_) {
        icon_->setItemAtt(item, 0);
        // setItemAtt keeps the present count when given 0, so the count is set separately. A
        // single piece shows no number, five show 5.
        icon_->setItemCount(line.NItem > 1 ? unsigned(line.NItem) : 0);
        icon_->setDescLayerParent(popupParent);
    }
    SetText(name_, item->Name);
    if (price_) {
        if (!line.Swap)
            showMoney(price_, ValueIconShow(line.MoneyT), line.Money);
        else if (auto* swapped = theAtt.Find<ItemAttribute>(line.Swap))
            price_->initData(swapped, line.NSwap, nullptr);
        // The line is captured by value because the callback can outlive the caller's reference.
        watch([line] { return line.Swap ? canSwap(line) : canPay(line.MoneyT, line.Money); },
              isUseful(item));
    }
    showDiscount(false);
    return true;
}

void ItemIconCtlForSell::markWanted(const ItemAttribute& item, int missing) {
    // A quest that still lacks pieces goes first, and the team is then not asked: missing 3 gives
    // "任务还差3".
    const TeamNeed need = missing > 0 ? TeamNeed() : TeamNeedOf(item);
    pyx_singlebyte::XString wanted;
    if (missing > 0)
        wanted = PYX::FormatTranslated("任务还差%d", missing);
    else if (need.wearer)
        wanted = need.wearer == leadHero()
                     ? pyx_singlebyte::XString(TR("你还缺"))
                     : PYX::FormatTranslated("%s还缺", need.wearer->get_Name().c_str());
    SetText(wantedMark_, wanted);
    SetShown(wantedMark_, !wanted.IsEmpty());
    // The note and the mark exclude each other; the note gets its text even while it is hidden.
    SetShown(note_, wanted.IsEmpty());
    if (need.isMet)
        SetText(note_, TR(need.isPromised ? "任务会送" : "都有了"));
    else
        SetText(note_, gainOf(item));
}

void ItemIconCtlForSell::setShopGoods(const IAPSaleAttribute& goods) {
    if (icon_) {
        icon_->setItemIcon(goods.icon);
        icon_->setIconClassify(ItemIcon_None);
    }
    SetText(name_, goods.title);
    if (price_) {
        // The price arrives as finished text, so it is shown as it is and no watch is started.
        price_->initData(ValueIcon_TextOnly, 0);
        price_->setString(goods.price);
    }
    showDiscount(false);
    SetText(note_, "");
}

// Empty goods are allowed: the icon shows an empty slot, and name and price are hidden until the
// cell is filled again.
void ItemIconCtlForSell::setBuyBackItem(const std::shared_ptr<QVGoods>& goods,
                                        pane::Node* popupParent) {
    if (icon_) {
        icon_->setItem(goods);
        icon_->setDescLayerParent(popupParent);
    }
    if (name_) {
        name_->setVisible(bool(goods));
        if (goods) name_->setText(goods->Attribute->Name);
    }
    if (price_) price_->setVisible(bool(goods));
    if (goods) {
        // The price is for the whole stack: 40 pieces at 25 cost 1000. Widening before the
        // multiplication keeps large stacks from overflowing an int.
        const int64_t price = int64_t(goods->Attribute->SellPrice) * goods->get_Stack();
        showMoney(price_, ValueIcon_PaperMoney, price);
        watch([price] { return canPay(Money_Paper, price); });
    }
    showDiscount(false);
    SetText(note_, "");
}

bool ItemIconCtlForSell::setTreasureGoods(const std::shared_ptr<QVGoods>& goods,
                                          pane::Node* popupParent) {
    if (!goods) return false;
    if (icon_) {
        icon_->setItem(goods);
        icon_->setDescLayerParent(popupParent);
    }
    SetText(name_, goods->Attribute->Name);
    const auto money = ValueIconShow(goods->MoneyT);
    showMoney(price_, money, goods->Money);
    // Goods with InBuy set pass both tests, whatever the hero's money. The callback shares
    // ownership of the goods and reads InBuy afresh on each call.
    watch([goods] { return goods->InBuy || canPay(goods->MoneyT, goods->Money); },
          goods->InBuy || isUseful(goods->Attribute));
    showMoney(fullPrice_, money, goods->MoneyO);
    // 80 instead of 100 shows the discount parts; equal prices hide them.
    showDiscount(goods->Money < goods->MoneyO);
    return true;
}

void ItemIconCtlForSell::setSaleButtonData(pane::Link<pane::Object*> callback, const char* text,
                                           bool enabled) {
    if (!button_) return;
    button_->setString(text);
    button_->setEnabled(enabled);
    if (enabled) showReady(button_.get(), ready_);
    button_->setCallback(callback);
    // The button copies the cell's tag as it is now, so the cell needs its tag before this call.
    button_->setTag(tag());
}

unsigned ItemIconCtlForSell::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event,
                                                  pane::Touch* touch) {
    // A click on the cell acts like one on its icon; the base class still gets the event and
    // decides the result.
    if (event == kTouchClick && icon_) icon_->openItemDesc();
    return CommonLayer::qkOnNativeTouchEvent(point, event, touch);
}

} // namespace Hollowmere
