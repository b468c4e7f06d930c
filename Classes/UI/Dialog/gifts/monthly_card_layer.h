/*
 * Declares the dialog of the monthly card, whose message handler ignores its arguments and draws
 * everything again.
 */
#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/subject/Forward.h"
#include "framework/delegate.h"

namespace Hollowmere {

class CMenuTTFLabel;
class CTTFLabel;

/** The card that gives ingots every day. */
class CMonthlyCardLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

private:
    void btnDayGold(pane::Object*);
    void btnCharge(pane::Object*);
    void MonthlyCardChanged(QVMonthlyCardSubject*, int) { updateShow(); }
    void updateShow();

    // Filled through the tags in kNeeds. The references are weak, so they keep no part alive, and
    // each use must allow for null.
    pane::Weak<pane::Node> canBuy_, canTake_;
    pane::Weak<CMenuTTFLabel> take_;
    pane::Weak<CTTFLabel> daysLeft_;
    PYX::Subscription ofCard_;
};

} // namespace Hollowmere
