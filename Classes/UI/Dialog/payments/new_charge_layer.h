#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Dialog/payments/vip_header.h"
#include "Classes/UI/Dialog/shops/purchase_interface.h"
#include "Classes/unit/hero_values.h"

namespace Hollowmere {

class CommonGrid;
class CommonScrollLayer;

/** Goods that are sold for real money. */
class CNewChargeLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    CNewChargeLayer() { m_nNewbieGuideId = 38; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    MenuCallback getMenuSelectorFunc(const char* name) override;
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    /** Takes effect when the dialog opens next. */
    void setShopAtt(PurchaseInterface* goods) { goods_ = goods; }
    /** Marks the amounts that the first recharge doubles. */
    void refreshDoubleState();
    void buy(unsigned index);

private:
    void btnRights(pane::Object*) {}
    void onSingleValueChanged(SingleValueClassify kind, int, int, ValueChangedEvent);
    void reset();
    void updateGoods();

    pane::Own<PurchaseInterface> goods_;
    pane::Weak<CommonScrollLayer> scroll_;
    pane::Weak<CommonGrid> cells_;
    VipHeader header_;
    PYX::Subscription ofValues_;
};

/** One amount. */
class CNewChargeUnit : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void show(unsigned index, const IAPSaleAttribute& goods);
    /** The number of ingots at the beginning of its title. */
    int amount() const;
    void setDoubled(bool doubled);

private:
    void btBuyCallBack(pane::Object*);

    unsigned index_ = 0;
    pane::Weak<pane::Sprite> icon_;
    pane::Weak<CTTFLabel> title_, price_, description_;
    pane::Weak<pane::Node> doubled_;
    PictureRequest picture_;
};

} // namespace Hollowmere
