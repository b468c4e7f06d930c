/*
 * Shows the catalogue on tabbed pages and leads the player to a purchase. A catalogue from QVStore
 * is copied into pages_, and refreshStoreGoods builds the cells of the current page from these
 * copies. A click on a cell is checked against the hero, then the confirmation window takes over;
 * the result comes back to OnUpdateBuyGoods, which corrects the counts in the copies. The
 * subscriptions to the catalogue and to purchases are made once at creation, those to money and
 * timers at each showing.
 */
#include "Classes/UI/Dialog/store/store_layer.h"

#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/tab_bars.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/store/store_comfirm_layer.h"
#include "Classes/UI/GameControls/changed_money.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/store_goods_info_ctl.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/subject/timers_subject.h"
#include "engine/clock.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

enum : int { kFirstTab = 31100, kTabStep = 100, kList = 10713 };

// Results without a text of their own get the general one at the end. kBought would get it too, so
// OnUpdateBuyGoods sorts out successes before it asks for a text.
const char* refusal(QVStore::BuyResult result) {
    using Result = QVStore::BuyResult;
    switch (result) {
    case Result::kNoIngots:
        return TR("没有足够的元宝！");
    case Result::kHeroLevel:
        return TR("没达到购买所需要的等级！");
    case Result::kVipLevel:
        return TR("没达到购买所需要的VIP等级！");
    case Result::kSaleOver:
        return TR("限时商品已过期！");
    case Result::kNoneToday:
        return TR("今天的份买完了，\n明天再来吧。");
    case Result::kNotSold:
        return TR("该商品已下架！");
    case Result::kPaymentFailed:
        return TR("付费失败！");
    case Result::kBackpackFull:
        return TR("背包空间不足！");
    case Result::kNoneLeft:
        return TR("购买次数已经用尽！");
    default:
        return TR("这件现在买不了。");
    }
}

} // namespace

const LayoutNeeds StoreLayer::kNeeds =
    NeedsOf<StoreLayer>("ui/config/ui_config_store.xml")
        .part(kList, &StoreLayer::list_)
        .part(11810, &StoreLayer::ingots_)
        .part(11811, &StoreLayer::paper_)
        .callback("btnCallback", &StoreLayer::btnCallback)
        .callback("tabStorePage0", &StoreLayer::tabStorePageChangedCallback0)
        .callback("tabStorePage1", &StoreLayer::tabStorePageChangedCallback1)
        .callback("tabStorePage2", &StoreLayer::tabStorePageChangedCallback2)
        .callback("tabStorePage3", &StoreLayer::tabStorePageChangedCallback3);

bool StoreLayer::initAfterCreate() {
    // Only the list is indispensable. The tabs and the money fields may be absent from the layout
    // and are tested wherever they are used.
    if (!list_) {
        PYX::Log("StoreLayer::initAfterCreate faild : cannot find node by tag[%d]", kList);
        return false;
    }
    QVStore* store = QVStore::shared();
    ofCatalogue_ = store->StoreGoodsSynched.subscribe({this, &StoreLayer::OnUpdateStore});
    ofPurchases_ = store->BuyGoodsCompleted.subscribe({this, &StoreLayer::OnUpdateBuyGoods});
    for (size_t page = 0; page < kPages; ++page) {
        // The tags of the tabs are evenly spaced: page 2 has 31100 + 2 * 100 = 31300. Each tab
        // stays hidden until a catalogue brings a title for its page.
        tabs_[page] =
            NodeUtil::getDeepChildByTag<CTabBtnUnit>(this, kFirstTab + int(page) * kTabStep);
        if (tabs_[page]) tabs_[page]->setVisible(false);
    }
    return true;
}

void StoreLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    const auto hero = visible ? leadHero() : nullptr;
    // Both are dropped at every call, so a hidden store neither updates its money nor requests
    // catalogues because of a timer.
    ofMoney_ = {};
    ofDays_ = {};
    if (!hero) return;
    showMoney();
    ofMoney_ = hero->CurrencyChanged.subscribe({this, &StoreLayer::onCurrencyChanged});
    refreshStoreGoods(); // the player may have recharged on the page above
    // The catalogue counts today's purchases, which a lost answer or a new day has changed.
    QVStore::shared()->RequestStoreAllData();
    if (const auto timers = hero->get_TimePool())
        ofDays_ = timers->TimerChanged.subscribe([](TimePoolClassify timer, int seconds, int) {
            // Only the daily timer matters, and only a report with time left: 0 seconds sends no
            // request.
            if (timer == TimePool_Daily && seconds > 0) QVStore::shared()->RequestStoreAllData();
        });
}

void StoreLayer::btnCallback(pane::Object* button) {
    enum { kClose = 13701, kVip = 20000 };
    const auto* pressed = dynamic_cast<pane::Node*>(button);
    if (!pressed) return;
    if (pressed->tag() == kClose) GameDialogs::shared()->popTopmostUI(this);
    if (pressed->tag() == kVip)
        if (auto* display = mainScreen()) display->openVIPDialog();
}

void StoreLayer::showPage(pane::Object* tab, uint32_t page) {
    const auto* pressed = dynamic_cast<pane::Node*>(tab);
    // A hidden tab belongs to a page that no catalogue has named, so it is ignored. Page 0 is
    // exempt and can be chosen even while its tab is hidden.
    if (page != 0 && pressed && !pressed->visible()) return;
    page_ = page;
    refreshStoreGoods();
}

// Money

void StoreLayer::showMoney() {
    // Needs a hero, which isn't tested here: setVisible calls this only after its own check.
    const auto hero = leadHero();
    if (ingots_) ingots_->setString(MoneyConvert(hero->get_Currency(Money_Ingots)));
    if (paper_) paper_->setString(MoneyConvert(hero->get_Currency(Money_Paper)));
}

void StoreLayer::onCurrencyChanged(MoneyClassify kind, int amount, int change, ValueChangedEvent) {
    showChangedMoney(paper_.get(), ingots_.get(), kind, amount, change);
}

// The goods

void StoreLayer::OnUpdateStore(QVStoreGoodsData& catalogue) {
    updated_ = pane::Clock::seconds();
    for (const QVStorePageInfo& page : catalogue.pages) {
        // Pages beyond the fourth, or without a tab in the layout, are passed over.
        if (page.index >= kPages || !tabs_[page.index]) continue;
        tabs_[page.index]->setString(page.title);
        tabs_[page.index]->setVisible(true);
    }
    // The copies are rebuilt from nothing, so goods that the new catalogue lacks disappear, and
    // its counts replace those entered after purchases.
    for (auto& page : pages_) page.clear();
    for (const auto& [id, goods] : catalogue.goods)
        if (goods.pageID < kPages) pages_[goods.pageID].push_back(goods);
    // Goods with the same index keep the order in which the catalogue lists them: A, B and C with
    // the indices 2, 1 and 1 become B, C, A.
    for (auto& page : pages_) std::ranges::stable_sort(page, {}, &StoreGoodsAttribute::index);
    refreshStoreGoods();
}

void StoreLayer::refreshStoreGoods() {
    // The subscriptions to the previous cells go first. If a cell is used again, a click on it
    // would otherwise be reported twice.
    ofCells_.clear();
    // The cells are told how long ago the catalogue arrived, since its data isn't renewed by a
    // redraw: arrival at 1000 and a redraw at 1060 give an age of 60.
    const int64_t age = pane::Clock::seconds() - updated_;
    fillList<StoreGoodsInfoCtl>(
        list_, pages_[page_], [&](StoreGoodsInfoCtl& cell, const StoreGoodsAttribute& goods) {
            cell.show(goods, age);
            ofCells_.push_back(cell.Clicked.subscribe({this, &StoreLayer::OnStoreGoodsClicked}));
        });
}

/** The server would refuse the same, but only after the player has confirmed. The VIP level comes
 *  last: nobody should pay for one that doesn't suffice. */
static bool testBuyer(QVHeroUnit& hero, const StoreGoodsAttribute& goods) {
    using Result = QVStore::BuyResult;
    if (int64_t(hero.get_Level()) < goods.buyPlayerLevel)
        return refuse(refusal(Result::kHeroLevel));
    if (goods.isSoldOut())
        return refuse(refusal(goods.buyCountPerDay ? Result::kNoneToday : Result::kNoneLeft));
    if (!hero.TestScroll(goods.gameItemID)) return false;
    return hero.get_SingleValue(SingleValue_VipLevel) >= int64_t(goods.buyVipLevel) ||
           refuse(refusal(Result::kVipLevel));
}

void StoreLayer::OnStoreGoodsClicked(unsigned goodsID) {
    const auto& page = pages_[page_];
    const auto goods = std::ranges::find(page, goodsID, &StoreGoodsAttribute::goodsID);
    // Only the page on display is searched, and goods no longer on it end the click without a
    // message. The checks are skipped while there is no hero.
    if (goods == page.end() || (leadHero() && !testBuyer(*leadHero(), *goods))) return;
    auto* display = mainScreen();
    auto* question = display ? display->getStoreComfirmLayer() : nullptr;
    if (!question) return;
    // A discounted price of 0 means that there is no discount: 100 and 80 show 80, 100 and 0 show
    // 100. The window is filled before it opens, so it never appears with the goods of an earlier
    // question.
    question->UpdateGoodsInfo(goodsID,
                              goods->discountedPrice ? goods->discountedPrice : goods->price);
    display->openStoreComfirmDialog();
}

void StoreLayer::OnUpdateBuyGoods(uint32_t goodsID, uint32_t today, uint32_t inTotal,
                                  QVStore::BuyResult result) {
    if (result != QVStore::BuyResult::kBought) {
        // Goods that the catalogue no longer knows are reported as well, just without a picture.
        const StoreGoodsAttribute* goods = QVStore::shared()->GetGoodsInfo(goodsID);
        const auto thing = goods ? QVGoods::make(goods->gameItemID) : nullptr;
        tell(Asker::always(), refusal(result), {},
             {.yes = TR("确定"),
              .title = TR("没买成"),
              .picture = thing && thing->Attribute ? thing->Attribute->IconPath.c_str() : nullptr,
              .isBadNews = true});
        return;
    }
    // All pages are searched, because the player may have changed the tab before the answer came.
    for (auto& page : pages_)
        for (StoreGoodsAttribute& goods : page)
            if (goods.goodsID == goodsID) {
                // The server's counts replace the old ones instead of being added, so the same
                // answer twice does no harm. The next click is checked against them.
                goods.boughtToday = today;
                goods.boughtInTotal = inTotal;
            }
    refreshStoreGoods();
}

} // namespace Hollowmere
