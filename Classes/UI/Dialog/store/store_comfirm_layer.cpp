/*
 * Shows the chosen goods once more and sends the purchase when the player confirms. The goods and
 * the price come in through UpdateGoodsInfo, which refills the window at once. The price is only
 * displayed: the request for the purchase carries nothing but the id of the goods.
 */
#include "Classes/UI/Dialog/store/store_comfirm_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/application/dialogs.h"
#include "Classes/att/item_effector.h"
#include "Classes/subject/store.h"
#include "Classes/unit/goods.h"

namespace Hollowmere {

const LayoutNeeds StoreComfirmLayer::kNeeds =
    NeedsOf<StoreComfirmLayer>("ui/config/ui_config_store_comfirm.xml")
        .part(16000, &StoreComfirmLayer::icon_)
        .part(17000, &StoreComfirmLayer::priceIcon_)
        .part(18000, &StoreComfirmLayer::name_)
        .part(19000, &StoreComfirmLayer::description_)
        .part(22000, &StoreComfirmLayer::buttons_)
        .callback("btnCallback", &StoreComfirmLayer::btnCallback)
        .callback("btnClose", &StoreComfirmLayer::btnCloseCallback);

void StoreComfirmLayer::setVisible(bool shown) {
    // Must be read before the call of the base class, which changes the visibility.
    const bool appears = shown && !visible();
    CommonFullScreenFuncLayer::setVisible(shown);
    if (!appears || !buttons_) return;
    // Takes back the raise of the last opening before room is made anew, or the offsets would add
    // up. With raised_ at 30, a window at height 130 first returns to 100; at the first opening
    // raised_ is 0 and nothing moves.
    setPosition(position() - pane::Vec2{0, raised_}); // the window is kept
    raised_ = SecondTap::makeRoom(*this, *buttons_);
}

void StoreComfirmLayer::UpdateGoodsInfo(unsigned goodsID, unsigned price) {
    goodsID_ = goodsID;
    price_ = price;
    Refresh();
}

void StoreComfirmLayer::Refresh() {
    const StoreGoodsAttribute* goods = QVStore::shared()->GetGoodsInfo(goodsID_);
    const auto thing = goods ? QVGoods::make(goods->gameItemID) : nullptr;
    if (!thing || !thing->Attribute) return;
    if (icon_) icon_->setItem(thing);
    SetText(name_, thing->Attribute->Name);
    const auto effect = thing->Attribute->Effector;
    const XString does = effect ? effect->GetDescription() : XString();
    // The effect stands on a line above the description. Without an effect no line break is added,
    // so the text doesn't begin with a blank line.
    SetText(description_,
            (does.IsEmpty() ? does : does + "\n") + thing->Attribute->Desc.Translate());
    if (priceIcon_) priceIcon_->setString(MoneyConvert(price_));
}

void StoreComfirmLayer::btnCallback(pane::Object* button) {
    enum { kCross = 11000, kCancel = 20000, kBuy = 21000 };
    const auto* pressed = dynamic_cast<pane::Node*>(button);
    const int tag = pressed ? pressed->tag() : 0;
    // A purchase closes the window only if RequestBuyGoods returns true; otherwise the question
    // stays open. A sender that is no node has tag 0, which matches no button.
    const bool ends = tag == kBuy ? QVStore::shared()->RequestBuyGoods(goodsID_)
                                  : tag == kCancel || tag == kCross;
    if (ends) GameDialogs::shared()->popTopmostUI(this);
}

} // namespace Hollowmere
