#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/att/Forward.h"
#include "Classes/unit/Forward.h"

#include <memory>

namespace Hollowmere {

class CMenuTTFLabel;
class CTTFLabel;
struct IAPSaleAttribute;

/** A line of a shop: an item, its price and a button. The dialog fills it and does the trade.
 *
 * `popupParent` is where the item explains itself. */
class ItemIconCtlForSell : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** False for an item that does not exist; nothing changes then. */
    bool setShopGoods(const ItemSaleAttribute& line, pane::Node* popupParent);
    /** What the payment service sells: no item, so it does not explain itself. */
    void setShopGoods(const IAPSaleAttribute& goods);
    /** Empty goods show an empty place. */
    void setBuyBackItem(const std::shared_ptr<QVGoods>& goods, pane::Node* popupParent);
    bool setTreasureGoods(const std::shared_ptr<QVGoods>& goods, pane::Node* popupParent);
    /** The button takes the tag of this line, which tells the lines apart. */
    void setSaleButtonData(pane::Link<pane::Object*> callback, const char* text,
                           bool enabled = true);

private:
    void showDiscount(bool shown);

    pane::Weak<ItemIconCtl> icon_;
    pane::Weak<CTTFLabel> name_;
    pane::Weak<IconValueCtl> price_;
    pane::Weak<CMenuTTFLabel> button_;
    // With a discount: the full price, a mark and a text.
    pane::Weak<IconValueCtl> fullPrice_;
    pane::Weak<pane::Node> discountMark_;
    pane::Weak<CTTFLabel> discountText_;
};

} // namespace Hollowmere
