#pragma once

#include "engine/node.h"

namespace Hollowmere {

class CommonSprite9;

// Places in layouts are numbered like a telephone's keys from below: 1 is the lower left corner, 5
// the middle and 9 the upper right corner. Any other number counts as 1.

/** A share of a reference node's size plus fixed points. */
struct RelativeSize {
    pane::Size fixed;
    pane::Size share;
    /** Above 0 the height follows from the width, below 0 the width from the height. */
    float ratio = 0;

    pane::Size of(pane::Size reference) const;
};

/** Where a node goes: its own place onto the reference's place, moved by the offset. */
struct RelativePlace {
    int referenceAlign = 1;
    int ownAlign = 1;
    pane::Vec2 fixed;
    pane::Vec2 share; // of the size reference
};

/** How much larger than its node a background is: to the left, down, to the right and up. */
using Expansion = pane::Rect;

class NodeUtil {
public:
    static constexpr int kBackgroundTag = -3;
    static constexpr int kBackgroundZ = -2;

    /** The first node of that tag below the given one. Nodes with a negative tag, as backgrounds,
     *  are not searched into. */
    static pane::Node* getDeepChildByTag(pane::Node* node, int tag);
    /** The same as the kind that the caller needs; null when it is of another one. */
    template <class Control>
    static Control* getDeepChildByTag(pane::Node* node, int tag) {
        return dynamic_cast<Control*>(getDeepChildByTag(node, tag));
    }

    /** A child as the kind that the caller needs; null without one, or when it is of another kind.
     */
    template <class Control>
    static Control* getChildByTag(const pane::Node& node, int tag) {
        return dynamic_cast<Control*>(node.childByTag(tag));
    }

    static bool setPosWithRefNode(pane::Node* node, pane::Node* reference,
                                  pane::Node* sizeReference, const RelativePlace& place);
    /** Mode 1 stretches to the size, 2 keeps the proportions and reaches its width, 3 its height.
     */
    static bool setScaleWithRefNode(pane::Node* node, pane::Node* reference, int mode,
                                    const RelativeSize& size);
    /** Without a reference node `base` stands for its size. */
    static bool setSizeWithRefNode(pane::Node* node, pane::Node* reference, pane::Size base,
                                   const RelativeSize& size);
    static pane::Size getSizeWithRefNode(pane::Node* reference, pane::Size base,
                                         const RelativeSize& size);

    /** For controls whose children fade with them. */
    static void setChildrenOpacity(pane::Node& node, uint8_t opacity);

    // Backgrounds. Sprites that show a part are there at once; for the others the old one of that
    // tag goes now, and the new one comes when its picture has been loaded.
    static bool createBgImage(pane::Node* node, const char* path, const Expansion& expansion,
                              int z = kBackgroundZ, int tag = kBackgroundTag);
    static bool createBgImage(pane::Node* node, const char* path, const pane::Rect& part,
                              const Expansion& expansion, int z = kBackgroundZ,
                              int tag = kBackgroundTag);
    /** With nine slices; an empty part is the whole picture. */
    static bool createBgImage(pane::Node* node, const char* path, const pane::Rect& part,
                              const pane::Rect& center, const Expansion& expansion,
                              int z = kBackgroundZ, int tag = kBackgroundTag);
    /** Lets the background grow as much as its node has since `previous`. */
    static bool updateBgImageSize(pane::Node* node, pane::Size previous, int tag = kBackgroundTag);
    static pane::Node* getBgImg(pane::Node* node, int tag = kBackgroundTag);

    /** Puts a control with another picture in the place of this one. */
    static bool ChangeSprite9Image(pane::Node* sprite9, pane::Node* reference,
                                   pane::Node* sizeReference, const RelativePlace& place,
                                   const char* path, pane::Size size);
};

} // namespace Hollowmere
