#pragma once

#include "engine/node.h"

namespace Hollowmere {

class CommonSprite9;

// Anchors in layouts have the numbers of a numeric keypad: 1 is the lower left corner, 5 the middle
// and 9 the upper right corner. Any other number counts as 1.

/** A fraction of a reference node's size plus fixed points. */
struct RelativeSize {
    pane::Size fixed;
    pane::Size share;
    /** Above 0: the height is computed from the width; below 0: the width from the height. */
    float ratio = 0;

    pane::Size of(pane::Size reference) const;
};

/** Where a node goes: one of its anchors is placed on an anchor of the reference, plus offset. */
struct RelativePlace {
    int referenceAlign = 1;
    int ownAlign = 1;
    pane::Vec2 fixed;
    pane::Vec2 share; // fraction of the size reference
};

/** How far a background extends beyond its node: to the left, down, to the right and up. */
using Expansion = pane::Rect;

class NodeUtil {
public:
    static constexpr int kBackgroundTag = -3;
    static constexpr int kBackgroundZ = -2;

    /** The first descendant with that tag. The children of nodes with a negative tag, such as
     *  backgrounds, are skipped. */
    static pane::Node* getDeepChildByTag(pane::Node* node, int tag);
    /** The same, cast to the class that the caller needs; null when it has a different one. */
    template <class Control>
    static Control* getDeepChildByTag(pane::Node* node, int tag) {
        return dynamic_cast<Control*>(getDeepChildByTag(node, tag));
    }

    /** A child, cast to the class that the caller needs; null when it is missing or has a different
     *  one. */
    template <class Control>
    static Control* getChildByTag(const pane::Node& node, int tag) {
        return dynamic_cast<Control*>(node.childByTag(tag));
    }

    static bool setPosWithRefNode(pane::Node* node, pane::Node* reference,
                                  pane::Node* sizeReference, const RelativePlace& place);
    /** Mode 1 stretches to the size; 2 and 3 keep the proportions, 2 fits the width and 3 the
     *  height. */
    static bool setScaleWithRefNode(pane::Node* node, pane::Node* reference, int mode,
                                    const RelativeSize& size);
    /** Without a reference node, `base` is used as its size. */
    static bool setSizeWithRefNode(pane::Node* node, pane::Node* reference, pane::Size base,
                                   const RelativeSize& size);
    static pane::Size getSizeWithRefNode(pane::Node* reference, pane::Size base,
                                         const RelativeSize& size);

    /** For controls whose opacity also applies to their children. */
    static void setChildrenOpacity(pane::Node& node, uint8_t opacity);

    // Backgrounds. A sprite that shows a part of a picture is created at once. Otherwise the old
    // background of that tag is removed now, and the new one appears when its picture is loaded.
    static bool createBgImage(pane::Node* node, const char* path, const Expansion& expansion,
                              int z = kBackgroundZ, int tag = kBackgroundTag);
    static bool createBgImage(pane::Node* node, const char* path, const pane::Rect& part,
                              const Expansion& expansion, int z = kBackgroundZ,
                              int tag = kBackgroundTag);
    /** With nine slices; an empty part means the whole picture. */
    static bool createBgImage(pane::Node* node, const char* path, const pane::Rect& part,
                              const pane::Rect& center, const Expansion& expansion,
                              int z = kBackgroundZ, int tag = kBackgroundTag);
    /** Resizes the background by the difference between the node's size and `previous`. */
    static bool updateBgImageSize(pane::Node* node, pane::Size previous, int tag = kBackgroundTag);
    static pane::Node* getBgImg(pane::Node* node, int tag = kBackgroundTag);

    /** Replaces the control by another one with a different picture. */
    static bool ChangeSprite9Image(pane::Node* sprite9, pane::Node* reference,
                                   pane::Node* sizeReference, const RelativePlace& place,
                                   const char* path, pane::Size size);
};

} // namespace Hollowmere
