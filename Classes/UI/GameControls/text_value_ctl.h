#pragma once

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/popup_layer.h"

namespace Hollowmere {

/** A text that explains itself when it is clicked, with a row of the table of descriptions. */
class TextValueCtl : public CommonLabel {
public:
    TextValueCtl();
    /** An empty text leaves the old one. Without a row (-1) or a place for the pop-up, clicks open
     *  nothing. */
    void initData(const char* text, int description, pane::Node* popupParent);
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    int description_ = -1;
    pane::Weak<pane::Node> popupParent_;
};

/** The pop-up of such texts. */
class TextDescCtl : public PopupLayer {
public:
    static constexpr int kTag = 9310;
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override { return label_ != nullptr; }
    /** Numbers past the last row mean that one. */
    bool setItem(int description, pane::Node* owner);

private:
    pane::Weak<CTTFLabel> label_;
};

} // namespace Hollowmere
