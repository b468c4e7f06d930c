#include "Classes/UI/GameControls/changed_money.h"

#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/application/lead_hero.h"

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
        if (amount == amount_) return;
        auto* counter = static_cast<IconValueCtl*>(parent());
        counter->setString(MoneyConvert(amount));
        if (amount < std::exchange(amount_, amount)) counter->blink();
    }

    MoneyClassify kind_ = Money_Paper;
    int amount_ = -1; // not known yet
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
    control->setStringColor(price > owned ? text_colors::kBad : control->layoutColor());
}

} // namespace Hollowmere
