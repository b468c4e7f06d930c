/*
 * Runs a shop screen with two tabs over one list: goods for sale, and goods that the hero can buy
 * back. setShopAtt stores the goods and reopens the current tab, whose callback fills the list. In
 * the first tab the tag of a cell is an index into goods_, in the second a slot of sold_, so tab_
 * decides how a tag may be read. Purchases go out as requests, and subscriptions to the hero's
 * money, missions and wallets keep the screen up to date. Both tabs keep their wallet subscription
 * in ofWallet_.
 */
#include "Classes/UI/Dialog/shops/shop_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/tab_bars.h"
#include "Classes/UI/Dialog/equipment/kitbag_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/shops/purchase_interface.h"
#include "Classes/UI/Dialog/shops/wallet_offers.h"
#include "Classes/UI/GameControls/goods_actions.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/item_icon_ctl_for_sell.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/unit/hero_unit.h"
#include "engine/sprite.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

/** How many pieces of the item the player's quests still require. */
int countWanted(const ItemAttribute* item) {
    const auto hero = leadHero();
    const auto missions = hero ? hero->get_Mission() : nullptr;
    int wanted = 0;
    if (!item || !missions) return wanted;
    // Missions add up: one that needs 5 pieces with a progress of 2 adds 3, and another that needs
    // 2 with no progress adds 2, so 5 are wanted.
    for (const auto& [mission, have] : missions->Underway<MissionPurpose_HaveItems>())
        if (have->Wants(item->Guid)) wanted += have->Needed() - mission->Progress;
    return wanted;
}

} // namespace

/** The cat sells what has no other seller. */
static constexpr char kCat[] = "ui/image/portrait/market_cat.png";

const LayoutNeeds CShopLayer::kNeeds =
    NeedsOf<CShopLayer>("ui/config/ui_config_npcshop.xml")
        .part(11101, &CShopLayer::title_)
        .part(11102, &CShopLayer::tabs_)
        .part(11103, &CShopLayer::money_)
        .part(11104, &CShopLayer::seller_)
        .part(11105, &CShopLayer::second_)
        .part(11110, &CShopLayer::lines_)
        .callback("TabBuyCallBack", &CShopLayer::btnTabBuyCallback)
        .callback("TabBuyBackCallBack", &CShopLayer::btnTabBuybackCallback);

// What a tab needs is subscribed to when it opens; the subscriptions made here serve the whole
// life of the layer. Both the backpack and the missions lead to markWanted, because either can
// change how many pieces are still required.
bool CShopLayer::initAfterCreate() {
    if (const auto hero = leadHero()) {
        sold_ = hero->get_Wallet(Wallet_BuyBack);
        ofMoney_ = hero->CurrencyChanged.subscribe({this, &CShopLayer::OnCurrencyChanged});
        if (const auto backpack = hero->get_Wallet(Wallet_Backpack))
            ofBackpack_ = backpack->WalletChanged.subscribe(
                [this](QVWallet*, WalletEvent, int, ValueChangedEvent) { markWanted(); });
        if (const auto& missions = hero->get_Mission())
            ofMissions_ = missions->MissionChanged.subscribe(
                [this](QVMissionSubject*, MissionEvent, unsigned, int) { markWanted(); });
    }
    return true;
}

void CShopLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (visible) openTab();
}

void CShopLayer::setShopAtt(PurchaseInterface* goods) {
    goods_ = goods;
    if (goods && title_) title_->setText(goods->getTitle());
    const auto portrait = goods ? goods->getPortrait() : pyx_singlebyte::XString();
    constexpr float kMiddle = 0.5f, kTailOfCat = 0.14f; // the shelf would cut through its tail
    // The anchor is set in both cases, 0.64 for the cat and 0.5 for a portrait, because the same
    // layer can be given another seller later.
    if (seller_) seller_->setAnchor({kMiddle, portrait.IsEmpty() ? kMiddle + kTailOfCat : kMiddle});
    portrait_.loadInto(seller_.get(), portrait.IsEmpty() ? kCat : portrait.c_str(),
                       "The shop cannot find the portrait of its seller");
    openTab();
}

// tab_ is kept while the layer is hidden, so a shop that is shown again opens on the tab that was
// used last.
void CShopLayer::openTab() {
    if (tabs_) tabs_->activateBtn(tab_, true);
}

// Buying

void CShopLayer::btnTabBuyCallback(pane::Object*) {
    tab_ = kBuy;
    // A subscription left by the other tab would call showSold at the next change of the sold
    // goods and put them in place of those for sale.
    ofWallet_.reset();
    showGoods();
}

void CShopLayer::showGoods() {
    if (!lines_) return;
    lines_->clear();
    if (!goods_) return;
    struct Line {
        unsigned index;
        ItemSaleAttribute item;
        IAPSaleAttribute product;
    };
    std::vector<Line> lines;
    for (unsigned index = 0; index < goods_->getCount(); ++index) {
        Line line{index, {}, {}};
        // A row that answers as an item is kept only if it has a record, and is not tried as a
        // product. Rows that answer to neither overload are dropped, so a position in the list can
        // differ from the index in goods_.
        if (goods_->getGoods(index, line.item) ? bool(line.item.ItemRecord)
                                               : goods_->getGoods(index, line.product))
            lines.push_back(std::move(line));
    }
    currency_ = Money_Paper;
    // The largest value wins, because showMoney shows only currencies above Money_Ingots. If the
    // rows use two of those, only the larger one is shown.
    for (const Line& line : lines) currency_ = std::max(currency_, line.item.MoneyT);
    // The first row stands for the whole shop: the wallet that holds its payment item is watched,
    // so that the amount shown follows each exchange.
    const ItemKey swapped(lines.empty() ? _GUID{} : lines.front().item.Swap);
    if (const auto wallet = swapped ? leadHero()->get_Wallet(swapped->Wallet) : nullptr)
        ofWallet_ = wallet->WalletChanged.subscribe(
            [this](QVWallet*, WalletEvent, int, ValueChangedEvent) { showMoney(); });
    showMoney();
    // Wanted goods move to the front and the rest keep their order. If only row 2 of rows 0 to 3
    // is wanted, the list reads 2, 0, 1, 3, and its top button still buys index 2 through the tag.
    std::stable_partition(lines.begin(), lines.end(), [](const Line& line) {
        return countWanted(line.item.ItemRecord.get()) > 0;
    });
    fillList<ItemIconCtlForSell>(
        lines_, lines,
        [this](ItemIconCtlForSell& cell, const Line& line) {
            if (line.item.ItemRecord)
                cell.setShopGoods(line.item, parent());
            else
                cell.setShopGoods(line.product);
            cell.setTag(int(line.index)); // a row may be hidden, so the index is stored
            cell.setSaleButtonData({this, &CShopLayer::btnBuyCallback}, TR("购买"));
        },
        0);
    markWanted();
}

/** The goods keep their places while the player buys. */
void CShopLayer::markWanted() {
    // In the other tab the tags are wallet slots, and reading them as indices would mark the wrong
    // goods.
    if (tab_ != kBuy || !lines_ || !goods_) return;
    for (unsigned i = 0; i < lines_->getUnitCounts(); ++i)
        if (auto* cell = dynamic_cast<ItemIconCtlForSell*>(lines_->getUnit(i))) {
            ItemSaleAttribute line;
            goods_->getGoods(unsigned(cell->tag()), line);
            if (line.ItemRecord)
                cell->markWanted(*line.ItemRecord, countWanted(line.ItemRecord.get()));
        }
}

/** Shows what the hero can pay with, unless the backpack beside the shop shows it already. */
void CShopLayer::showMoney() {
    constexpr float kOneOfTwo = 0.7f; // both have the place of one
    const auto hero = leadHero();
    if (!hero || !money_) return;
    ItemSaleAttribute first;
    const bool isSwap = goods_ && goods_->getGoods(0, first) && first.Swap;
    const bool isSpecial = currency_ > Money_Ingots && currency_ < Money_Count;
    // With a payment item alone or a currency alone, money_ shows it at full size. With both,
    // money_ shrinks to 0.7 and shows the item while second_ shows the currency. If the layout has
    // no second_, the item takes precedence and the currency is left out.
    const bool hasBoth = isSwap && isSpecial && second_;
    money_->setVisible(isSwap || isSpecial);
    money_->setScale(hasBoth ? kOneOfTwo : 1);
    SetShown(second_.get(), hasBoth);
    if (isSwap) {
        const ItemKey price(first.Swap);
        const auto wallet = price ? hero->get_Wallet(price->Wallet) : nullptr;
        money_->initData(theAtt.Find<ItemAttribute>(first.Swap), 0, nullptr);
        money_->setValue(wallet ? wallet->NumOfItem(price) : 0);
    }
    if (hasBoth || (isSpecial && !isSwap)) {
        IconValueCtl& money = hasBoth ? *second_ : *money_;
        money.initData(ValueIconShow(currency_), 0);
        money.setValue(hero->get_Currency(currency_));
    }
}

/** The bag then offers the goods to the fighter whom the shelf has named. */
void CShopLayer::btnBuyCallback(pane::Object* button) {
    const auto* pressed = dynamic_cast<pane::Node*>(button);
    if (!goods_ || !pressed) return;
    const auto index = unsigned(pressed->tag());
    ItemSaleAttribute line;
    // A product for real money does not fill this line, so need stays empty and the callback ends
    // after buyGoods.
    goods_->getGoods(index, line);
    const TeamNeed need = line.ItemRecord ? TeamNeedOf(*line.ItemRecord) : TeamNeed();
    // The order matters: buyGoods runs whether or not a fighter needs the item, and only the steps
    // for the bag depend on the wearer.
    if (!goods_->buyGoods(index) || !need.wearer) return;
    SecondTap::rest(); // nobody needs a second piece
    leadHero()->curEquipUnitIndex = unsigned(need.wearer->RankId);
    if (CMainGameLayer* display = mainScreen())
        if (auto* bag = display->getKitbagLayer(true)) bag->markGoods();
}

// Buying back

void CShopLayer::btnTabBuybackCallback(pane::Object*) {
    tab_ = kBuyBack;
    if (sold_) ofWallet_ = sold_->WalletChanged.subscribe({this, &CShopLayer::OnWalletChanged});
    if (lines_) lines_->clear();
    // Opening the tab starts at the first page, while later changes keep the player's place.
    showSold(0);
}

void CShopLayer::showSold(int page) {
    ShowOffers(
        lines_, sold_.get(),
        [this](ItemIconCtlForSell& cell, const std::shared_ptr<QVGoods>& goods) {
            cell.setBuyBackItem(goods, parent());
            cell.setSaleButtonData({this, &CShopLayer::btnBuybackCallback}, TR("回购"));
        },
        page);
}

void CShopLayer::OnWalletChanged(QVWallet*, WalletEvent event, int, ValueChangedEvent) {
    if (event != Wallet_SlotChanged) return;
    showSold(CommonPageScroll::kKeepPlace);
}

void CShopLayer::btnBuybackCallback(pane::Object* button) {
    const auto hero = leadHero();
    const auto goods = OfferOf(button, sold_.get());
    if (!hero || !goods) return;
    // The whole stack is bought back at once. The price is widened before the multiplication, so a
    // large product is not cut to 32 bits: 50000000 for each of 99 pieces gives 4950000000.
    const int64_t price = int64_t(goods->Attribute->SellPrice) * goods->get_Stack();
    if (hero->TestChgCurrency(Money_Paper, -price, false))
        SendForGoods(goods, NetPacket_WalletUseGoods::kBuyBack);
    else
        refuse(TR("您的货币不足"), 2);
}

} // namespace Hollowmere
