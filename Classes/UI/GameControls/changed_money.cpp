#include "Classes/UI/GameControls/changed_money.h"

#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/text_colors.h"

namespace Hollowmere {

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
