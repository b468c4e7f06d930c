#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/unit/hero_values.h"
#include "Classes/unit/wallet.h"

#include <memory>

namespace Hollowmere {

class CommonPageScroll;

/** The ghosts' market: each hero has its own goods, each for sale once, until new ones come. */
class CTreasureShopLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    CTreasureShopLayer() { m_nNewbieGuideId = 37; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    /** Counts the seconds until the next goods. */
    void updateSecs();

private:
    void btnUpdateCallback(pane::Object*);
    void btnBuyCallback(pane::Object* button);
    void askForGoods();
    void onTimerEnd();
    void updateGoods();
    void showRenewal();
    void renew();
    void OnWalletChanged(QVWallet*, WalletEvent event, int, ValueChangedEvent);
    void onSingleValueChanged(SingleValueClassify kind, int, int, ValueChangedEvent);

    std::shared_ptr<QVWallet> offers_;
    PYX::Subscription ofOffers_, ofValues_;
    pane::Weak<TimeCountCtl> time_;
    pane::Weak<pane::Node> renewal_; // only for players who may pay for it
    pane::Weak<CommonPageScroll> lines_;
    bool waits_ = false; // for the answer that may bring new goods
};

} // namespace Hollowmere
