#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "framework/delegate.h"

namespace Hollowmere {

class CMenuTTFLabel;
class CTTFLabel;
class QVYearnHometown;

/** Exchanges ingots for paper money, a limited number of times a day. */
class CoinExchangeLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    CoinExchangeLayer() { m_nNewbieGuideId = 16; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    /** Shows the next offer. */
    void setData();

private:
    void hideCallback(pane::Object*);
    void exchangeCallback(pane::Object*);
    void homeTownChanged(QVYearnHometown*, bool lucky);
    void RunLucky();

    pane::Weak<CTTFLabel> offer_, price_, gain_;
    pane::Weak<CMenuTTFLabel> button_;
    PYX::Subscription ofExchange_;
};

} // namespace Hollowmere
