/*
 * Binds the arena shop's layout to the title, money and goods list inherited from CShopLayer,
 * which does the rest; openTab goes straight to the goods.
 */
#include "Classes/UI/Dialog/shops/athletics_shop_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"

namespace Hollowmere {

const LayoutNeeds CAthleticsShopLayer::kNeeds =
    NeedsOf<CAthleticsShopLayer>("ui/config/ui_config_athleticsshop.xml")
        .part(11101, &CAthleticsShopLayer::title_)
        .part(11103, &CAthleticsShopLayer::money_)
        .part(11110, &CAthleticsShopLayer::lines_);

} // namespace Hollowmere
