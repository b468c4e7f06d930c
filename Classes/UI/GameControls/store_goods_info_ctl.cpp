#include "Classes/UI/GameControls/store_goods_info_ctl.h"

namespace Hollowmere {

const LayoutNeeds StoreGoodsInfoCtl::kNeeds =
    NeedsOf<StoreGoodsInfoCtl>("storeGoodsCtrl")
        .callback("storeItemClicked", &StoreGoodsInfoCtl::btnStoreGoodsClicked);

} // namespace Hollowmere
