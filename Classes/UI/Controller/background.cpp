/*
 * Gives nodes a background child, found again by its tag, and swaps nine-slice pictures. A picture
 * given by its path alone or with a stretchable center is loaded asynchronously: load removes the
 * old child, and a waiting object adds the new one when the texture arrives. A picture with only a
 * part rectangle is created at once. Either way, put places the background at the node's lower
 * left corner, shifted outwards by the expansion.
 */
#include "Classes/UI/Controller/anchor_frames.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/menu_frame.h"
#include "Classes/UI/Controller/node_util.h"
#include "engine/texture.h"
#include "framework/log.h"

namespace Hollowmere {

using pane::Node;
using pane::Rect;
using pane::Size;

namespace {

struct Place {
    Expansion expansion;
    int z, tag;
};

// With a node 100 wide, 5 on the left and 5 in size.width, the result is 110; put shifts it by -5,
// so it reaches from -5 to 105.
Size expandedSize(const Node* node, const Expansion& expansion) {
    const Size size = node->contentSize();
    return {size.width + expansion.left() + expansion.size.width,
            size.height + expansion.bottom() + expansion.size.height};
}

void put(Node* node, Node* background, const Place& place) {
    node->addChild(background, place.z, place.tag);
    background->setAnchor({0, 0});
    background->setPosition({-place.expansion.left(), -place.expansion.bottom()});
}

void putSprite(Node* node, pane::Sprite* sprite, const Place& place) {
    const Size wanted = expandedSize(node, place.expansion), size = sprite->contentSize();
    // A zero side keeps its scale, which avoids a division by zero.
    if (size.width) sprite->setScaleX(wanted.width / size.width);
    if (size.height) sprite->setScaleY(wanted.height / size.height);
    put(node, sprite, place);
}

/** Waits for a picture, and retains the node until then. */
class __Delay_createBgImage : public pane::Object {
public:
    __Delay_createBgImage(Node* node, const Place& place) : node_(node), place_(place) {}
    // The node's size counts as it is when the texture arrives, not when it was requested. Null
    // leaves the node without a background.
    virtual void OnLoadFinished(pane::Texture* texture) {
        if (texture) putSprite(node_, pane::Sprite::create(texture), place_);
    }

protected:
    pane::Own<Node> node_;
    Place place_;
};

class __Delay_createBgImage_Sprite9 : public __Delay_createBgImage {
public:
    __Delay_createBgImage_Sprite9(Node* node, const Place& place, const Rect& part,
                                  const Rect& center)
        : __Delay_createBgImage(node, place), part_(part), center_(center) {}
    void OnLoadFinished(pane::Texture* texture) override {
        if (!texture) return;
        auto* picture = pane::pooled<pane::NinePatch>(texture, part_, center_);
        if (!picture) return;
        // Sized rather than scaled, so that the borders around the center keep their thickness.
        picture->setContentSize(expandedSize(node_, place_.expansion));
        put(node_, picture, place_);
    }

private:
    Rect part_, center_;
};

void load(Node* node, const char* path, int tag, __Delay_createBgImage* waiting) {
    // The old background goes at once, so the node has none under this tag while the picture
    // loads.
    node->removeChildByTag(tag);
    waiting->autorelease();
    pane::TextureStore::shared().loadAsync(path, {waiting, &__Delay_createBgImage::OnLoadFinished});
}

} // namespace

bool NodeUtil::createBgImage(Node* node, const char* path, const Expansion& expansion, int z,
                             int tag) {
    if (!node || !path) return false;
    load(node, path, tag, new __Delay_createBgImage(node, {expansion, z, tag}));
    // True means that loading was requested, not that the picture exists.
    return true;
}

bool NodeUtil::createBgImage(Node* node, const char* path, const Rect& part,
                             const Expansion& expansion, int z, int tag) {
    pane::Sprite* sprite = node && path ? pane::Sprite::create(path, part) : nullptr;
    if (sprite) putSprite(node, sprite, {expansion, z, tag});
    return sprite != nullptr;
}

bool NodeUtil::createBgImage(Node* node, const char* path, const Rect& part, const Rect& center,
                             const Expansion& expansion, int z, int tag) {
    if (!node || !path) return false;
    load(node, path, tag,
         new __Delay_createBgImage_Sprite9(node, {expansion, z, tag}, part, center));
    return true;
}

// Expects the node to have its new size already and previous to be the one before. The background
// grows by the difference and so keeps its margins: if the node goes from 100 to 120, a background
// of 110 becomes 130.
bool NodeUtil::updateBgImageSize(Node* node, Size previous, int tag) {
    if (!node) return false;
    if (Node* background = node->childByTag(tag)) {
        const Size size = node->contentSize(), old = background->contentSize();
        background->setContentSize(
            {old.width + size.width - previous.width, old.height + size.height - previous.height});
    }
    return true;
}

Node* NodeUtil::getBgImg(Node* node, int tag) {
    return node ? node->childByTag(tag) : nullptr;
}

bool NodeUtil::ChangeSprite9Image(Node* node, Node* reference, Node* sizeReference,
                                  const RelativePlace& place, const char* path, Size size) {
    auto* old = dynamic_cast<CommonSprite9*>(node);
    if (!old || !path) return false;
    Node* parent = old->parent() ? old->parent() : anchorFrame(0);
    if (!parent) {
        PYX::Log("NodeUtil::ChangeSprite9Image: cannot find parent node");
        return false;
    }
    // The new picture gets the same slices as the old one if it is large enough.
    const pane::Texture* texture = pane::TextureStore::shared().load(path);
    if (!texture) return false;
    const Size whole = texture->size();
    const Rect& cut = old->center();
    // A cut ending at 40 fits a picture 64 wide but not one of 40, which gets an empty rectangle
    // instead.
    const bool fits = cut.right() < whole.width && cut.top() < whole.height;
    auto* picture = pane::pooled<CommonSprite9>(path, Rect(), fits ? cut : Rect());
    if (!picture) return false;
    picture->setUITag(old->getUITag());
    picture->setUIZOrder(old->getUIZOrder());
    picture->setAnchor(old->anchor());
    picture->setContentSize(size);
    setPosWithRefNode(picture, reference, sizeReference, place);
    // Removal may destroy the old picture, so everything needed from it is copied before, and the
    // new one supplies the tag and order below.
    parent->removeChildByTag(old->getUITag());
    parent->addChild(picture, picture->getUIZOrder(), picture->getUITag());
    return true;
}

} // namespace Hollowmere
