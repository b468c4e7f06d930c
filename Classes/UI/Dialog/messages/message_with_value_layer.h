#pragma once

#include "Classes/UI/Dialog/messages/message_layer.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "framework/xstring.h"

namespace Hollowmere {

/** Asks before a payment: shows the cost and offers to switch the question off. */
class MessageWithValueLayer : public MessageLayer {
public:
    static const LayoutNeeds kNeeds;
    static MessageWithValueLayer* create(const pyx_singlebyte::XString& text, ValueIconShow icon,
                                         unsigned amount, const char* title);
    void setValueCtlData(ValueIconShow icon, unsigned amount);
    void setSwitchCheckState(bool on);
    /** For questions that can't be switched off. */
    void hideSwitch();
    const LayoutNeeds* needs() const override { return &kNeeds; }

private:
    void checkboxCallback(pane::Object* sender);
};

} // namespace Hollowmere
