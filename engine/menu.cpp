#include "engine/menu.h"

#include "engine/app.h"
#include "engine/pressed_item.h"
#include "engine/sprite.h"

#include <utility>

namespace pane {

namespace {

Tinted* tinted(Node* node) {
    return dynamic_cast<Tinted*>(node);
}

Sprite* picture(const char* path) {
    return path && *path ? Sprite::create(path) : nullptr;
}

} // namespace

static MenuItem* pressed = nullptr;

MenuItem* pressedItem() {
    return pressed;
}

void callFor(MenuItem* item, const std::function<void()>& call) {
    const Own<MenuItem> held = item; // the callback may close the dialog that owns the item
    MenuItem* const outer = std::exchange(pressed, item);
    call();
    pressed = outer;
}

MenuItem::MenuItem() {
    setAnchor({0.5f, 0.5f});
    setTouchFlags(kTouchReachable | kTouchChildren | kTouchClick | kTouchPress | kTouchPressMove |
                  kTouchLeave);
}

bool MenuItem::init(Link<Object*> callback) {
    callback_ = callback;
    return true;
}

void MenuItem::setVisible(bool visible) {
    if (!visible && selected_) unselected();
    Node::setVisible(visible);
}

void MenuItem::activate() {
    if (!enabled_ || !parent()) return;
    if (App* app = App::shared(); app && !clickSound_.empty())
        app->PlaySound(clickSound_.c_str(), false);
    callFor(this, [this] { callback_(this); });
}

unsigned MenuItem::qkOnNativeTouchEvent(Vec2, unsigned event, Touch*) {
    const unsigned answer = event & touchFlags(); // the callback may change the flags
    if (!enabled_) return answer;
    if (event == kTouchPress) selected();
    if (event == kTouchLeave) unselected();
    if (event == kTouchClick) activate();
    return answer;
}

ImageItem* ImageItem::create(Node* normal, Node* selected, Node* disabled, Link<Object*> callback) {
    return pooled<ImageItem>(normal, selected, disabled, callback);
}

bool ImageItem::init(Node* normal, Node* selected, Node* disabled, Link<Object*> callback) {
    setNormalImage(normal);
    setSelectedImage(selected);
    setDisabledImage(disabled);
    return MenuItem::init(callback);
}

bool ImageItem::init(const char* normal, const char* selected, const char* disabled,
                     Link<Object*> callback) {
    Node* pictures[] = {picture(normal), picture(selected), picture(disabled)};
    for (const Node* each : pictures)
        if (!each) return false;
    return init(pictures[0], pictures[1], pictures[2], callback);
}

void ImageItem::put(Own<Node>& place, Node* image) {
    if (place == image) return;
    if (place) removeChild(place);
    place = image;
    if (image) {
        image->setAnchor({0, 0});
        image->setPosition({0, 0});
        addChild(image);
    }
    updateImages();
}

void ImageItem::setNormalImage(Node* image) {
    put(normal_, image);
    if (image) setContentSize(image->contentSize());
}

void ImageItem::setSelectedImage(Node* image) {
    put(chosen_, image);
}

void ImageItem::setDisabledImage(Node* image) {
    put(disabled_, image);
}

void ImageItem::updateImages() {
    Node* shown = !enabled() ? disabled_ : isSelected() ? chosen_ : normal_;
    if (!shown) shown = normal_;
    for (Node* image : {normal_, chosen_, disabled_})
        if (image) image->setVisible(image == shown);
}

void ImageItem::selected() {
    MenuItem::selected();
    updateImages();
}

void ImageItem::unselected() {
    MenuItem::unselected();
    updateImages();
}

void ImageItem::setEnabled(bool enabled) {
    MenuItem::setEnabled(enabled);
    updateImages();
}

Rgb ImageItem::color() const {
    return tinted(normal_) ? tinted(normal_)->color() : Rgb();
}

void ImageItem::setColor(Rgb color) {
    for (Node* image : {normal_, chosen_, disabled_})
        if (tinted(image)) tinted(image)->setColor(color);
}

uint8_t ImageItem::opacity() const {
    return tinted(normal_) ? tinted(normal_)->opacity() : 255;
}

void ImageItem::setOpacity(uint8_t opacity) {
    for (Node* image : {normal_, chosen_, disabled_})
        if (tinted(image)) tinted(image)->setOpacity(opacity);
}

LabelItem::LabelItem() {
    setTouchFlags(0);
}

bool LabelItem::init(Node* label, Link<Object*> callback) {
    setLabel(label);
    return MenuItem::init(callback);
}

void LabelItem::setLabel(Node* label) {
    if (label_ == label) return;
    if (label_) removeChild(label_);
    label_ = label;
    if (!label) return;
    label->setAnchor({0, 0});
    label->setPosition({0, 0});
    addChild(label);
    setContentSize(label->contentSize());
}

Rgb LabelItem::color() const {
    return tinted(label_) ? tinted(label_)->color() : Rgb();
}

void LabelItem::setColor(Rgb color) {
    if (tinted(label_)) tinted(label_)->setColor(color);
}

uint8_t LabelItem::opacity() const {
    return tinted(label_) ? tinted(label_)->opacity() : 255;
}

void LabelItem::setOpacity(uint8_t opacity) {
    if (tinted(label_)) tinted(label_)->setOpacity(opacity);
}

Menu::Menu() {
    setTouchFlags(kTouchReachable | kTouchChildren | kTouchClick | kTouchDoubleClick | kTouchPress |
                  kTouchPressMove | kTouchLeave);
}

Menu* Menu::create() {
    return pooled<Menu>();
}

namespace {

/** Moves the node so that the lower left corner of its bounding box is at `corner`. */
void moveCorner(Node& node, Vec2 corner) {
    node.setPosition(node.position() + corner - node.boundingBox().origin);
}

} // namespace

void Menu::alignHorizontally(float gap) {
    if (children().empty()) return;
    float width = gap * static_cast<float>(children().size() - 1);
    for (const Node* item : children()) width += item->boundingBox().size.width;
    float x = (contentSize().width - width) / 2;
    for (Node* item : children()) {
        const Size size = item->boundingBox().size;
        moveCorner(*item, {x, (contentSize().height - size.height) / 2});
        x += size.width + gap;
    }
}

void Menu::alignVertically(float gap) {
    if (children().empty()) return;
    float height = gap * static_cast<float>(children().size() - 1);
    for (const Node* item : children()) height += item->boundingBox().size.height;
    float top = (contentSize().height + height) / 2;
    for (Node* item : children()) {
        const Size size = item->boundingBox().size;
        moveCorner(*item, {(contentSize().width - size.width) / 2, top - size.height});
        top -= size.height + gap;
    }
}

} // namespace pane
