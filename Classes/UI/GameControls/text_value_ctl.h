#pragma once

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/popup_layer.h"

namespace Hollowmere {

/** A text with a pop-up that explains it, from a row of the table of descriptions. */
class TextValueCtl : public CommonLabel {
public:
    TextValueCtl();
    /** An empty text keeps the old one. Without a row (-1) or a parent for the pop-up, clicks do
     *  nothing. */
    void initData(const char* text, int description, pane::Node* popupParent);
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    int description_ = -1;
    pane::Weak<pane::Node> popupParent_;
};

/** The pop-up of these texts. */
class TextDescCtl : public PopupLayer {
public:
    static constexpr int kTag = 9310;
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override { return label_ != nullptr; }
    /** Indices past the last row mean the last row. */
    bool setItem(int description, pane::Node* owner);

private:
    bool opensAbove() const override { return true; }

    pane::Weak<CTTFLabel> label_, name_;
    pane::Weak<pane::Node> pointer_;
};

} // namespace Hollowmere
