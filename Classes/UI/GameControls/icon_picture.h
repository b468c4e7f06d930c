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

// Paths of the game's pictures, and helpers for icons.

/** Scales a child to the icon, minus the inset on each side. */
void fitIntoIcon(const pane::Node& icon, pane::Node& child, pane::Vec2 inset);
/** Shows the picture in the child with that tag, which is created if necessary. Null when that
 *  fails. */
pane::Sprite* putIconPicture(pane::Node& icon, int tag, int z, pane::Texture* picture,
                             pane::Vec2 inset);
/** Shows the picture as high as the present one, which stays if there is no such picture. */
void replacePicture(pane::Sprite& sprite, const pyx_singlebyte::XString& path);
/** Greys out a picture that can't be used; null is ignored. */
void setDimmed(pane::Tinted* picture, bool dimmed);

/** The configured text for a key with a number: ("QualityFrame/Q", 3). */
pyx_singlebyte::XString numberedConfigText(const char* key, int number);

/** Indices in the list PathFormat of ui_data.xml. */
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
    Picture_Statistic = 12, // by BattleDataClassify
    Picture_Trap = 13,
    Picture_SkillSlot = 14,
    Picture_Secret = 15,
    Picture_BuddyRank = 16,
};
/** The path of that picture; empty when the list does not contain it. */
pyx_singlebyte::XString numberedPicture(NumberedPicture kind, int number);
/** Without such a picture the sprite keeps its own; null is ignored. */
void showNumberedPicture(pane::Sprite* sprite, NumberedPicture kind, int number);

} // namespace Hollowmere
