#pragma once

#include "engine/geometry.h"
#include "framework/xstring.h"

#include <cstddef>

namespace pane {
class Node;
class Sprite;
class Texture;
class Tinted;
} // namespace pane

namespace Hollowmere {

// Where the game's pictures come from, and how icons hold them.

/** Stretches a child over the icon, less the inset on each side. */
void fitIntoIcon(const pane::Node& icon, pane::Node& child, pane::Vec2 inset);
/** Shows the picture in the child of that tag, which is made when it is missing. Null when it can't
 *  be made. */
pane::Sprite* putIconPicture(pane::Node& icon, int tag, int z, pane::Texture* picture,
                             pane::Vec2 inset);
/** Greys what can't be used; null is ignored. */
void setDimmed(pane::Tinted* picture, bool dimmed);

/** The configured text of a numbered key: ("QualityFrame/Q", 3). */
pyx_singlebyte::XString numberedConfigText(const char* key, int number);

/** Entries of the list PathFormat in ui_data.xml. */
enum NumberedPicture : size_t {
    Picture_Crop = 1,
    Picture_Miner = 2,
    Picture_DoubleYield = 3,
    Picture_SkySoul = 4,
    Picture_LifeSoul = 5,
    Picture_ServerState = 6,
    Picture_ServerSpecial = 7,
    Picture_TrainingRate = 8,
    Picture_Donation = 9,
    Picture_GuildPrize = 10,
    Picture_GuildRank = 11,
};
/** The path of that picture; empty when the list lacks it. */
pyx_singlebyte::XString numberedPicture(NumberedPicture kind, int number);

} // namespace Hollowmere
