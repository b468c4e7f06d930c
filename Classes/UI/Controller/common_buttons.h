#pragma once

#include "Classes/UI/Controller/ui_tag.h"
#include "engine/menu.h"
#include "framework/xstring.h"

namespace Hollowmere {

/** A button made of pictures. It is squashed a little when it is pressed and springs back. */
class ImageButton : public pane::ImageItem, public UITagProtocol {
public:
    ImageButton();
    void selected() override;
    void unselected() override;
    void setEnabled(bool enabled) override;
    void setPressEffect(bool on) { pressEffect_ = on; }

private:
    pane::Vec2 restScale_{1, 1};
    bool pressEffect_ = true;
};

/** Acts as soon as the finger is down. */
class CommandButton : public ImageButton {
public:
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;
};

/** A button made of a text. It grows while it is pressed; its background turns grey when it is
 *  disabled, its text pale. The look of the background also counts for one that arrives later. */
class CMenuTTFLabel : public pane::LabelItem, public UITagProtocol {
public:
    CMenuTTFLabel();
    static CMenuTTFLabel* create(pane::Node* label, pane::Link<pane::Object*> callback = {});

    void setString(const char* text);
    /** Takes smaller letters when the text is wider than the button, unless it is high enough for
     *  two lines. The label's size is that of
     * the layout until the first call. */
    void fitText();
    bool textIsShrunk() const;
    void selected() override;
    void unselected() override;
    void setEnabled(bool enabled) override;
    void setColor(pane::Rgb color) override;
    void setOpacity(uint8_t opacity) override;
    void setBackgroundColor(pane::Rgb color);
    void setPressEffect(bool on) { pressEffect_ = on; }
    using LabelItem::addChild;
    void addChild(pane::Node* child, int z, int tag) override;

private:
    void showBackground();

    float fontSize_ = 0; // of the layout
    float restScale_ = 1;
    bool pressEffect_ = true;
    pane::Rgb backgroundColor_{255, 255, 255};
    pane::Rgb textColor_{255, 255, 255}; // while enabled
};

/** An on/off switch: a slider in a clipped track. A tap turns it over, a swipe sets its side. Until
 *  `prepare` has found its parts it ignores every change. */
class CheckBoxButton : public pane::MenuItem, public UITagProtocol {
public:
    CheckBoxButton();
    /** Finds track (tag 1), slider (2) and title (3). The loader calls it after the children. */
    bool prepare();

    virtual bool getChecked() const { return on_; }
    virtual void setChecked(bool on) { activateBtn(on, false, false, true); }
    /** A switch that is not switchable keeps its side, but still calls back. */
    bool activateBtn(bool on, bool notify, bool animate, bool switchable);
    void setTitle(const pyx_singlebyte::XString& title);
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    void place(pane::Node* node, pane::Vec2 position, bool animate);

    bool on_ = false;
    bool switchable_ = true;
    pane::Own<pane::Node> track_, slider_, title_; // below it in the tree
};

} // namespace Hollowmere
