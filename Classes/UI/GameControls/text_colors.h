#pragma once

#include "engine/geometry.h"

namespace Hollowmere {

/** The colours of texts that say something by their colour. All of them are readable on the dark
 *  panels of the night, and none is brighter than a lantern. */
namespace text_colors {

constexpr pane::Rgb kGood{134, 224, 160}; // enough, risen, the player's own
constexpr pane::Rgb kBad{255, 122, 92};   // missing, fallen, used up
constexpr pane::Rgb kBadOnPaper{184, 44, 28};
constexpr pane::Rgb kChosen{255, 226, 130}; // the chosen one of several
constexpr pane::Rgb kPlain{238, 225, 195};  // says nothing by its colour
constexpr pane::Rgb kNote{194, 212, 218};   // a remark, or what is still out of reach

/** By quality, from the lowest on. */
constexpr pane::Rgb kQualities[] = {{255, 255, 255}, kGood,           {132, 190, 255},
                                    {214, 164, 255}, {255, 222, 112}, {255, 168, 96}};

/** By the channel of a message: the world, private, the guild, the system. */
constexpr pane::Rgb kChannels[] = {{255, 255, 255}, {255, 176, 214}, {164, 200, 255}, kChosen};

} // namespace text_colors

} // namespace Hollowmere
