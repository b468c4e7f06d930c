#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Dialog/shops/purchase_interface.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/unit/hero_values.h"
#include "Classes/unit/wallet.h"

#include <memory>

namespace Hollowmere {

class CommonPageScroll;
class CTabControlButton1;
class CTTFLabel;
class IconValueCtl;

/** A shop, and the goods that the hero has sold and can buy back. The player sells goods in the
 *  backpack beside it. */
class CShopLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    CShopLayer() { m_nNewbieGuideId = 36; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void setShopAtt(PurchaseInterface* goods);

protected:
    /** Called when the tab is opened or its goods have changed. */
    virtual void openTab();
    void showGoods();

    pane::Weak<CommonPageScroll> lines_;
    pane::Weak<CTTFLabel> title_;
    // What the backpack beside it does not show: a currency, or things that are taken as payment.
    pane::Weak<IconValueCtl> money_;
    pane::Weak<IconValueCtl> second_; // the currency if there are both

private:
    void btnTabBuyCallback(pane::Object*);
    void btnTabBuybackCallback(pane::Object*);
    void btnBuyCallback(pane::Object* button);
    void btnBuybackCallback(pane::Object* button);
    void showMoney();
    void markWanted();
    void OnCurrencyChanged(MoneyClassify, int, int, ValueChangedEvent) { showMoney(); }
    void showSold(int page);
    void OnWalletChanged(QVWallet*, WalletEvent event, int, ValueChangedEvent);

    enum Tab : unsigned { kBuy, kBuyBack };
    Tab tab_ = kBuy;
    pane::Own<PurchaseInterface> goods_;
    std::shared_ptr<QVWallet> sold_;
    MoneyClassify currency_ = Money_Paper;
    PYX::Subscription ofWallet_; // of the sold goods, or of the goods used as payment
    PYX::Subscription ofMoney_, ofMissions_, ofBackpack_;
    pane::Weak<CTabControlButton1> tabs_;
    pane::Weak<pane::Sprite> seller_;
    PictureRequest portrait_;
};

} // namespace Hollowmere
