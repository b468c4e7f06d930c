/*
 * Shows how far the hero has raised the earth souls, what the next level costs and gives, and
 * which offers can be bought. Opening the dialog redraws everything from QVHomeSubject; after that
 * each HomeFuncChanged event redraws only the parts it affects. The buttons merely call the
 * subject or open another dialog, so a new level or a purchase becomes visible only when its event
 * arrives.
 */
#include "Classes/UI/Dialog/home_souls/earth_soul_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/home_souls/soul_gains.h"
#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/UI/Dialog/main_screen/leave_for.h"
#include "Classes/UI/GameControls/changed_money.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/UI/GameControls/ready_look.h"
#include "Classes/UI/GameControls/statistic_ctls.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/subject/home_subject.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/bits.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

// The index of an offer is added to these bases to find its widgets, and btnBuy subtracts kButtons
// again, so tag 14832 means offer 2. The bases are ten apart: an eleventh offer would have the
// amount tag 14820, which is already the price of offer 0.
enum : int { kAmounts = 14810, kPrices = 14820, kButtons = 14830 };

} // namespace

const LayoutNeeds CHomeEarthSoulLayer::kNeeds =
    NeedsOf<CHomeEarthSoulLayer>("ui/config/home/ui_config_home_earthsoul.xml")
        .part(14801, &CHomeEarthSoulLayer::order_)
        .part(14802, &CHomeEarthSoulLayer::amount_)
        .part(14803, &CHomeEarthSoulLayer::raise_)
        .part(14804, &CHomeEarthSoulLayer::toLifeSouls_)
        .part(14806, &CHomeEarthSoulLayer::price_)
        .part(14807, &CHomeEarthSoulLayer::gain_)
        .part(14840, &CHomeEarthSoulLayer::points_)
        .part(14850, &CHomeEarthSoulLayer::statistics_)
        .part(14863, &CHomeEarthSoulLayer::spirit_)
        .callback("btnUpLev", &CHomeEarthSoulLayer::btnUpLev)
        .callback("btnBuy", &CHomeEarthSoulLayer::btnBuy)
        .callback("btnOpenSkySoul", &CHomeEarthSoulLayer::btnOpenSkySoul)
        .callback("btnOpenLifeSoul", &CHomeEarthSoulLayer::btnOpenLifeSoul);

// Creation succeeds even without a home subject, but the dialog then has no subscription, and
// amount_ and price_ are not initialised.
bool CHomeEarthSoulLayer::initAfterCreate() {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home) return true;
    ofHome_ = home->HomeFuncChanged.subscribe({this, &CHomeEarthSoulLayer::onHomeFuncChanged});
    if (amount_) amount_->initData(ValueIcon_EarthSoul, 0);
    if (price_) price_->initData(ValueIcon_EarthSoul, 0);
    return true;
}

void CHomeEarthSoulLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    const auto home = heroSubject<QVHomeSubject>();
    // Hiding needs no redraw, because all contents are read again at the next opening.
    if (!visible || !home) return;
    if (amount_) amount_->setValue(int(home->Souls.EarthSoul));
    showWays(*home);
    // The statistics don't flash here, since opening the dialog is no gain.
    showPoints(*home, false);
    showAmounts(*home);
    showOffers(*home);
}

void CHomeEarthSoulLayer::onHomeFuncChanged(HomeMainFuncClassify, HomeFuncEvent event, int value,
                                            int change, const XString&, ValueChangedEvent) {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home) return;
    switch (event) {
    case Home_BuildingRose:
        showWays(*home);
        showAmounts(*home); // a building of a higher level gives more for the same price
        break;
    case Home_NewDay:
    case Home_BuyEarthSoul:
        showOffers(*home);
        break;
    case Home_EarthSoul:
        // The price depends on the souls owned, so it is redrawn even when the layout has no
        // amount_.
        showNextPrice(*home);
        if (!amount_) break;
        amount_->setValue(value);
        if (change < 0) amount_->blink();
        break;
    case Home_EarthSoulLevel:
        // The points are drawn first, so the point of the new level is already visible when
        // celebrateLevel plays its gain there.
        showPoints(*home, true);
        celebrateLevel(int(home->Souls.EarthSoulLevel));
        break;
    default:
        break;
    }
}

void CHomeEarthSoulLayer::showWays(const QVHomeSubject& home) {
    // This only enables or disables the button; showNextPrice decides whether it is visible.
    if (raise_) raise_->setEnabled(home.GetHomeFuncData(HomeFunc_EarthSoul));
    showWayTo(HomeFunc_LifeSoul, toLifeSouls_, home);
}

// The current level is also the index of the next row, because row 0 describes level 1. With 16
// rows, level 15 gets row 15, and level 16 gets null because it is the highest.
static const EarthSoulBDAttribute* nextLevel(const QVHomeSubject& home) {
    const auto& levels = theAtt.EarthSoulBDs;
    const size_t level = home.Souls.EarthSoulLevel;
    return level < levels.size() ? &levels[level] : nullptr;
}

void CHomeEarthSoulLayer::showNextPrice(const QVHomeSubject& home) {
    const EarthSoulBDAttribute* next = nextLevel(home);
    // At the highest level there is nothing left to buy, so both the price and the button
    // disappear.
    SetShown(price_, next);
    SetShown(raise_, next);
    if (next) showPrice(price_.get(), next->Price, home.Souls.EarthSoul);
}

void CHomeEarthSoulLayer::showPoints(const QVHomeSubject& home, bool flash) {
    const auto count = int(points_.size()), level = int(home.Souls.EarthSoulLevel);
    // Counting from level - 1 keeps a full circle lit until the next level begins a new one. With
    // eight points, level 8 is order 0 with point 8, and level 9 is order 1 with point 1. Level 0
    // has no lit point.
    const int order = level > 0 ? (level - 1) / count : 0;
    const int point = level > 0 ? (level - 1) % count + 1 : 0;
    SetText(order_, PYX::FormatTranslated("%d阶%d级", order, point));
    showNextPrice(home);
    if (const auto* next = nextLevel(home); gain_ && next) {
        gain_->setData(BattleDataClassify(next->Kind), next->Value, false);
    } else if (gain_) {
        // Without a next level the control shows a text in place of a value, under a blank title.
        gain_->setTitle(" ");
        gain_->setDataStr(TR("已满级"), false, false);
    }
    // Point numbers start at 1 and indexes at 0, so point 3 lights the indexes 0, 1 and 2.
    for (size_t i = 0; i < points_.size(); ++i) light(i, point > int(i));
    const auto& levels = theAtt.EarthSoulBDs;
    // Sums up the gains still to be earned. Row level is the first one not reached yet, so at
    // level 0 all rows count, and at the highest level the sum stays empty.
    BattleData later;
    for (size_t i = size_t(level); i < levels.size(); ++i)
        later.Add(levels[i].Kind, {levels[i].Value});
    showSoulGains(statistics_, home.get_EarthSoulBD(), later, spirit_.get(), flash);
}

void CHomeEarthSoulLayer::celebrateLevel(int level) {
    const auto count = int(points_.size());
    // Events also arrive while the dialog is hidden, and nothing is played then. The limits on
    // level keep level - 1 inside the table.
    if (!visible() || level < 1 || size_t(level) > theAtt.EarthSoulBDs.size()) return;
    const EarthSoulBDAttribute& gain = theAtt.EarthSoulBDs[size_t(level - 1)];
    playGain(points_[size_t((level - 1) % count)], gain.Kind, gain.Value);
    // The first point of each later circle announces a new order. With eight points, level 17
    // leaves the remainder 1 and announces order 2, the same order that showPoints computes. Level
    // 1 is left out, because no circle has been completed.
    if (level > count && level % count == 1)
        celebrate({.title = PYX::FormatTranslated("升到%d阶", level / count),
                   .note = TR("地魂转满一圈"),
                   .picture = "ui/image/home/earth_spirit.png"});
}

/** Plays an animation when a point begins to shine. */
void CHomeEarthSoulLayer::light(size_t index, bool lit) {
    ImageButton* point = points_[index];
    // showPoints calls this for all points each time, so a point that is already in the right
    // state must return here, or its animation would play again.
    if (!point || point->visible() == lit) return;
    point->setEnabled(lit);
    point->setVisible(lit);
    point->setScale(1);
    if (lit)
        point->run(
            pane::Sequence::create({pane::scaleTo(0.1f, 1.5f, 1.5f), pane::scaleTo(0.4f, 1, 1)}));
}

void CHomeEarthSoulLayer::showAmounts(const QVHomeSubject& home) {
    // This is a percentage shown beside the amount, not added to it: an offer of 100 with 20 reads
    // "100 +20%". With 0 the plain amount remains.
    const int more = home.GetHomeFuncData(HomeFunc_YellowPoint);
    for (int i = 0; i < int(theAtt.EarthSoulBuys.size()); ++i) {
        const EarthSoulBuyAtt& offer = theAtt.EarthSoulBuys[size_t(i)];
        if (auto* amount = NodeUtil::getDeepChildByTag<IconValueCtl>(this, kAmounts + i)) {
            amount->initData(ValueIcon_EarthSoul, offer.Amount);
            if (more) amount->setString(PYX::FormatTranslated("%d +%d%%", offer.Amount, more));
        }
    }
}

/** The price is red, and its button dull, while the hero can't pay. */
void CHomeEarthSoulLayer::showCost(int place, CMenuTTFLabel& button) {
    auto* price = NodeUtil::getDeepChildByTag<IconValueCtl>(this, kPrices + place);
    const EarthSoulBuyAtt& offer = theAtt.EarthSoulBuys[size_t(place)];
    if (!price) return;
    price->initData(ValueIconShow(offer.MoneyT), offer.Price);
    // The price is checked through copies of the currency and amount, but the second function
    // holds a plain pointer and a reference. Both widgets must therefore live as long as the
    // watch.
    watchPrice(
        *price,
        [money = MoneyClassify(offer.MoneyT), amount = offer.Price] {
            return canPay(money, amount);
        },
        [price, &button](bool payable) {
            markPrice(price, payable);
            // The button of a bought offer is disabled and keeps its look, however much money the
            // hero has.
            if (button.enabled()) showReady(&button, payable);
        });
}

void CHomeEarthSoulLayer::showOffers(const QVHomeSubject& home) {
    for (int i = 0; i < int(theAtt.EarthSoulBuys.size()); ++i) {
        auto* button = NodeUtil::getDeepChildByTag<CMenuTTFLabel>(this, kButtons + i);
        if (!button) continue;
        // Bit i belongs to offer i, so a value of 5 marks the offers 0 and 2 as bought.
        const bool bought = PYX::HasBit(home.Souls.EarthSoulBit, i);
        button->setEnabled(!bought);
        button->setString(bought ? TR("已购") : TR("购买"));
        // This must follow setEnabled, because the price watch asks whether the button is enabled.
        showCost(i, *button);
    }
}

void CHomeEarthSoulLayer::btnUpLev(pane::Object*) {
    if (const auto home = heroSubject<QVHomeSubject>()) home->EarthSoul_UpLev();
}

void CHomeEarthSoulLayer::btnBuy(pane::Object* sender) {
    const auto* button = dynamic_cast<pane::MenuItem*>(sender);
    const auto home = heroSubject<QVHomeSubject>();
    // A sender that is no menu item gives -1. The test on the next line has to refuse this and any
    // index past the table, because the row is read straight after it.
    const int offer = button ? button->tag() - kButtons : -1;
    if (!home || !home->EarthSoul_TestBuyAmount(offer)) return;
    const EarthSoulBuyAtt& row = theAtt.EarthSoulBuys[size_t(offer)];
    // The question gets a cost only for a price in ingots; for other currencies it gets 0. The
    // purchase itself waits in the function that is passed along.
    askToPay(this, TR("购买地魂需花费"), row.MoneyT == Money_Ingots ? unsigned(row.Price) : 0,
             {"EarthSoul/Value", TR("购买地魂")},
             [home, offer] { home->EarthSoul_BuyAmount(offer); },
             {.yes = TR("购买"), .picture = "ui/image/icon/item/earth_soul.png"});
}

void CHomeEarthSoulLayer::btnOpenSkySoul(pane::Object*) {
    leaveFor(this, [](CMainGameLayer& display) { display.openSkySoulDialog(); });
}

void CHomeEarthSoulLayer::btnOpenLifeSoul(pane::Object*) {
    leaveFor(this, [](CMainGameLayer& display) { display.openLifeSoulDialog(); });
}

} // namespace Hollowmere
