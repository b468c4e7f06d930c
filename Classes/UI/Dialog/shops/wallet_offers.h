#pragma once

#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/unit/Forward.h"

#include <functional>
#include <memory>

namespace Hollowmere {

/** Lists the goods that a wallet offers to the hero, the last slot first. Calls `fill` for each. */
void ShowOffers(
    CommonPageScroll* list, const QVWallet* offers,
    const std::function<void(ItemIconCtlForSell&, const std::shared_ptr<QVGoods>&)>& fill,
    int page = CommonPageScroll::kKeepPlace);

/** The goods in the row of the pressed button; empty when they are gone. */
std::shared_ptr<QVGoods> OfferOf(pane::Object* button, const QVWallet* offers);

} // namespace Hollowmere
