/*
 * Declares the dialog for charging a freely chosen amount. It is the delegate of its own text
 * field, so typing and wheel turns both lead to updateAwardGold.
 */
#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/text_field.h"
#include "Classes/UI/GameControls/layout_format.h"
#include "Classes/unit/hero_values.h"

namespace Hollowmere {

class IconValueCtl;
class WheelScroll;

/** The player enters an amount, with the keyboard or a wheel, and sees the number of ingots. */
class ChargeInputLayer : public CommonFullScreenFuncLayer, public CTextFieldDelegate {
public:
    static const LayoutNeeds kNeeds;
    // Upper limit of one charge, inclusive. A larger number is read as 0, which the charge button
    // refuses.
    static constexpr int kMostYuan = 10'000'000;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;

    void onTextTooLong() override;
    void onTextInput() override { updateAwardGold(); }
    void onInsertCharacter() override { updateAwardGold(); }

private:
    void btnChargeCallback(pane::Object*);
    void onWheelBtnChoosedCallback(pane::Node* wheel);
    void onSingleValueChanged(SingleValueClassify kind, int, int, ValueChangedEvent);
    void onComfirmCallBack(int yuan);
    void updateAwardGold();
    int typedAmount() const;
    int chosenAmount() const;

    // Weak references to nodes of the layout; test each before use, since a layout may lack it.
    pane::Weak<CTextField> field_;
    pane::Weak<WheelScroll> wheel_;
    pane::Weak<IconValueCtl> ingots_, returned_, firstExtra_;
    pane::Weak<CTTFLabel> returns_;
    pane::Weak<pane::Node> firstMark_;
    LayoutFormat returnsFormat_;
    // Holds the subscription to the hero's values, which drives the preview after a payment.
    PYX::Subscription ofValues_;
};

} // namespace Hollowmere
