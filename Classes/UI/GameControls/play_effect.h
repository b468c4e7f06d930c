#pragma once

#include "engine/geometry.h"

#include <cstddef>

namespace pane {
class Node;
}

namespace Hollowmere {

/** Animations that dialogs play once; entries of the list ImgPath in ui_data.xml. */
enum DialogEffect : size_t {
    kStampEffect = 4, // something was taken
    kCookEffect = 5,
    kMissionAcceptedEffect = 7,
    kMissionDoneEffect = 8,
    kHiredEffect = 9,
    kFormationEffect = 10,
    kForgeEffect = 11,
    kGemEffect = 12,
    kFlashEffect = 13,
};

/** Plays it over all that the node holds; it goes by itself. Nothing without a node. */
void playEffect(pane::Node* node, DialogEffect effect, pane::Vec2 point = {}, float scale = 1);

/** Brings a mark like "taken" down on its place, with the stamp's effect. */
void playStamp(pane::Node* stamp);

} // namespace Hollowmere
