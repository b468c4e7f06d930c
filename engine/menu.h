#pragma once

#include "engine/label.h"
#include "engine/node.h"
#include "engine/sheet.h"
#include "engine/tinted.h"

#include <string>

namespace pane {

/** A control that can be pressed. Works alone or in a Menu. */
class MenuItem : public Node {
public:
    MenuItem();
    bool init(Link<Object*> callback);

    bool enabled() const { return enabled_; }
    virtual void setEnabled(bool enabled) { enabled_ = enabled; }
    bool isSelected() const { return selected_; }
    virtual void selected() { selected_ = true; }
    virtual void unselected() { selected_ = false; }
    /** Ends a press, because a hidden item is not told when the finger is lifted. */
    void setVisible(bool visible) override;
    /** Plays the click sound, then calls the callback with this item, which must have a parent. */
    virtual void activate();
    const Link<Object*>& callback() const { return callback_; }
    void setCallback(Link<Object*> callback) { callback_ = callback; }
    void setClickSound(const char* name) { clickSound_ = name ? name : ""; }

    unsigned qkOnNativeTouchEvent(Vec2 point, unsigned event, Touch* touch) override;

private:
    Link<Object*> callback_;
    std::string clickSound_;
    bool enabled_ = true;
    bool selected_ = false;
};

/** An item with a picture for each state; the normal picture replaces a missing one. */
class ImageItem : public MenuItem, public Tinted {
public:
    static ImageItem* create(Node* normal, Node* selected, Node* disabled, Link<Object*> callback);
    virtual bool init(Node* normal, Node* selected, Node* disabled, Link<Object*> callback);
    virtual bool init(const char* normal, const char* selected, const char* disabled,
                      Link<Object*> callback);

    Node* disabledImage() const { return disabled_; }
    virtual void setNormalImage(Node* image);
    virtual void setSelectedImage(Node* image);
    virtual void setDisabledImage(Node* image);

    void selected() override;
    void unselected() override;
    void setEnabled(bool enabled) override;
    Rgb color() const override;
    void setColor(Rgb color) override;
    uint8_t opacity() const override;
    void setOpacity(uint8_t opacity) override;

protected:
    virtual void updateImages();

private:
    void put(Own<Node>& place, Node* image);

    Own<Node> normal_, chosen_, disabled_; // children
};

/** An item with a label. It takes no touches until its touch flags are set. */
class LabelItem : public MenuItem, public Tinted {
public:
    LabelItem();
    virtual bool init(Node* label, Link<Object*> callback);

    Node* label() const { return label_; }
    virtual void setLabel(Node* label);

    Rgb color() const override;
    void setColor(Rgb color) override;
    uint8_t opacity() const override;
    void setOpacity(uint8_t opacity) override;

private:
    Own<Node> label_; // a child
};

/** A container of items. Only items inside its content size can be hit, and the menu itself takes
 *  presses on its whole area. */
class Menu : public Sheet {
public:
    Menu();
    static Menu* create();
    void alignHorizontally(float gap = 5);
    void alignVertically(float gap = 5);
};

} // namespace pane
