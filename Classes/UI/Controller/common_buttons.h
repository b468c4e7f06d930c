#pragma once

#include "Classes/UI/Controller/ui_tag.h"
#include "engine/menu.h"
#include "framework/xstring.h"

namespace Hollowmere {

/** A button with pictures. It shrinks a little while it is pressed and springs back. */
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

/** Calls back as soon as the finger is down. */
class CommandButton : public ImageButton {
public:
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;
};

/** A button with a text. It grows while it is pressed. When it is disabled, its background turns
 *  grey and its text pale; this also applies to a background that is loaded later. */
class CMenuTTFLabel : public pane::LabelItem, public UITagProtocol {
public:
    CMenuTTFLabel();
    static CMenuTTFLabel* create(pane::Node* label, pane::Link<pane::Object*> callback = {});

    void setString(const char* text);
    /** Reduces the letters when the text is wider than the button, unless it is high enough for two
     *  lines. Until the first call the label has the size of the layout. */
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

    float fontSize_ = 0; // size in the layout
    float restScale_ = 1;
    bool pressEffect_ = true;
    pane::Rgb backgroundColor_{255, 255, 255};
    pane::Rgb textColor_{255, 255, 255}; // colour while enabled
};

/** An on/off switch: a slider in a clipped track. A tap changes it, a swipe sets its side. Until
 *  `prepare` has found its parts, changes are ignored. */
class CheckBoxButton : public pane::MenuItem, public UITagProtocol {
public:
    CheckBoxButton();
    /** Finds track (tag 1), slider (2) and title (3). Called after the children are built. */
    bool prepare();

    virtual bool getChecked() const { return on_; }
    virtual void setChecked(bool on) { activateBtn(on, false, false, true); }
    /** If `switchable` is false, the switch keeps its side, but the callback is called. */
    bool activateBtn(bool on, bool notify, bool animate, bool switchable);
    void setTitle(const pyx_singlebyte::XString& title);
    void setEnabled(bool enabled) override;
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    void place(pane::Node* node, pane::Vec2 position, bool animate);

    bool on_ = false;
    bool switchable_ = true;
    bool titleSlides_ = true; // one that is wider than the slider stays beside it
    pane::Own<pane::Node> track_, slider_, title_; // nodes below the switch
};

} // namespace Hollowmere
