#pragma once

#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/unit/Forward.h"

#include <functional>
#include <memory>

namespace Hollowmere {

/** Lists what a wallet offers to the hero, the last slot first. `fill` is called for each. */
void ShowOffers(
    CommonPageScroll* list, const QVWallet* offers,
    const std::function<void(ItemIconCtlForSell&, const std::shared_ptr<QVGoods>&)>& fill,
    int page = CommonPageScroll::kKeepPlace);

/** The goods of the line whose button was pressed; empty when they have gone. */
std::shared_ptr<QVGoods> OfferOf(pane::Object* button, const QVWallet* offers);

} // namespace Hollowmere
