/*
 * Writes amounts and prices into counters, some once and some for as long as the counter lives.
 * The lasting ones use two helper nodes: one compares the hero's currency with the last amount in
 * each update, the other repeats the caller's question about a price and reports changed answers.
 * Both are added as children of the node they serve, and so share its life.
 */
#include "Classes/UI/GameControls/changed_money.h"

#include "Classes/UI/Controller/cover.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/application/lead_hero.h"
#include "engine/loop.h"
#include "engine/sheet.h"

#include <utility>

namespace Hollowmere {

namespace {

/** Keeps its parent at what the hero owns. It asks him each time, because every login creates a new
 *  hero. */
class OwnedMoney : public pane::Node {
public:
    bool init(MoneyClassify kind) {
        kind_ = kind;
        scheduleUpdate();
        return true;
    }

private:
    void update(float) override {
        const auto hero = leadHero();
        const int amount = hero ? hero->get_Currency(kind_) : 0;
        // The start value of -1 makes sure that even an amount of 0 is written once.
        if (amount == amount_) return;
        // The cast holds because showOwnedMoney alone creates this node, and adds it to a counter.
        auto* counter = static_cast<IconValueCtl*>(parent());
        counter->setString(MoneyConvert(amount));
        // The exchange returns the old amount: going from 500 to 300 blinks, while a first amount
        // of 0 is not below -1 and doesn't.
        if (amount < std::exchange(amount_, amount)) counter->blink();
    }

    MoneyClassify kind_ = Money_Paper;
    int amount_ = -1; // not known yet
};

/** Asks in each frame in which the price is seen, because prices are paid in many currencies and
 *  things. */
class PriceWatch : public pane::Node {
public:
    bool init(std::function<bool()> canPay, std::function<void(bool)> show) {
        canPay_ = std::move(canPay);
        show_ = std::move(show);
        payable_ = canPay_();
        show_(payable_);
        scheduleUpdate();
        return true;
    }

private:
    void update(float) override {
        // While it can't be seen, the last reported answer is kept, so a change in the meantime is
        // reported in the first frame in which it is seen again.
        if (!isShownIn(*pane::Loop::shared().runningScreen(), this)) return;
        const bool payable = canPay_();
        if (payable != std::exchange(payable_, payable)) show_(payable);
    }

    std::function<bool()> canPay_;
    std::function<void(bool)> show_;
    bool payable_ = true;
};

} // namespace

void showOwnedMoney(IconValueCtl& counter, MoneyClassify kind) {
    counter.initData(ValueIconShow(kind), 0);
    counter.addChild(pane::pooled<OwnedMoney>(kind));
}

void showChangedMoney(IconValueCtl* paperMoney, IconValueCtl* ingots, MoneyClassify kind,
                      int amount, int change) {
    IconValueCtl* shown = kind == Money_Paper    ? paperMoney
                          : kind == Money_Ingots ? ingots
                                                 : nullptr;
    if (!shown) return;
    shown->setString(MoneyConvert(amount));
    if (change < 0) shown->blink();
}

void showPrice(IconValueCtl* control, int64_t price, int64_t owned) {
    if (!control) return;
    control->setString(std::to_string(price).c_str());
    markPrice(control, price <= owned);
}

void markPrice(IconValueCtl* control, bool payable) {
    // Sets a colour in both cases, so that a red price changes back when it becomes payable.
    if (control) control->setStringColor(payable ? control->layoutColor() : text_colors::kBad);
}

bool canPay(MoneyClassify kind, int64_t price) {
    const auto hero = leadHero();
    return !hero || hero->get_Currency(kind) >= price;
}

void watchPrice(pane::Node& node, std::function<bool()> canPay, std::function<void(bool)> show) {
    constexpr int kWatch = 0x931ce; // tag
    // Two watches on one node would both go on calling their own functions.
    if (pane::Node* old = node.childByTag(kWatch)) old->removeFromParent();
    node.addChild(pane::pooled<PriceWatch>(std::move(canPay), std::move(show)), 0, kWatch);
}

} // namespace Hollowmere
