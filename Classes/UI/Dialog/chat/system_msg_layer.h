/*
 * Declares a layer with one label for system messages, which come from its chat subscription or
 * directly through addMsg().
 */
#pragma once

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_layer.h"
#include "framework/delegate.h"
#include "framework/xstring.h"

namespace Hollowmere {

/** Shows messages of the server itself for some seconds. */
class SystemMsgLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void addMsg(const pyx_singlebyte::XString& text);
    // The run that present() starts ends by hiding the label, so its visibility tells whether a
    // message is still on. Without a label the answer is false.
    bool hasMessage() const { return message_ && message_->visible(); }

private:
    void present();

    pane::Weak<CTTFLabel> message_;
    PYX::Subscription subscription_;
};

} // namespace Hollowmere
