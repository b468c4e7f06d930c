#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/att/Forward.h"
#include "Classes/unit/Forward.h"

#include <functional>
#include <memory>

namespace Hollowmere {

class CMenuTTFLabel;
class CTTFLabel;
struct IAPSaleAttribute;

/** A row of a shop: an item, its price and a button.
 *
 *  The dialog fills it and handles the purchase. A click anywhere beside the button opens the
 *  item's pop-up, which is added to `popupParent`. */
class ItemIconCtlForSell : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** Returns false, and changes nothing, for an unknown item. */
    bool setShopGoods(const ItemSaleAttribute& line, pane::Node* popupParent);
    /** Tells how many pieces a quest still requires, or who in the team lacks the equipment, or
     *  else what the item is good for. */
    void markWanted(const ItemAttribute& item, int missing);
    /** Goods of the payment service are no items and have no pop-up. */
    void setShopGoods(const IAPSaleAttribute& goods);
    /** Null shows an empty slot. */
    void setBuyBackItem(const std::shared_ptr<QVGoods>& goods, pane::Node* popupParent);
    bool setTreasureGoods(const std::shared_ptr<QVGoods>& goods, pane::Node* popupParent);
    /** The button gets the tag of this row, which identifies it. */
    void setSaleButtonData(pane::Link<pane::Object*> callback, const char* text,
                           bool enabled = true);
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    /** A price that the hero can't pay is red. Its button is dull, as for useless goods. */
    void watch(const std::function<bool()>& canPay, bool useful = true);
    void showDiscount(bool shown);

    bool ready_ = true;
    pane::Weak<ItemIconCtl> icon_;
    pane::Weak<CTTFLabel> name_;
    pane::Weak<IconValueCtl> price_;
    pane::Weak<CMenuTTFLabel> button_;
    // Shown for discounts: the full price, a mark and a text.
    pane::Weak<IconValueCtl> fullPrice_;
    pane::Weak<pane::Node> discountMark_;
    pane::Weak<CTTFLabel> discountText_;
    pane::Weak<CTTFLabel> note_, wantedMark_; // above the button
};

} // namespace Hollowmere
