#pragma once

#include "tools/pictures/figure.h"

/** Dyes and pieces that several figures wear. Halves that are mirrored reach a little over the
 *  middle, so that no seam shows. */
namespace wardrobe {

inline constexpr Colour black = 0x252733, brown = 0x4a3026, silver = 0xc9cfd8, red = 0xa83428,
                        gold = 0xdba04a, jade = 0x2f8477, navy = 0x2a4058, ivory = 0xe9e2d2,
                        violet = 0x6b4a9a, steel = 0x9fb0ba, leather = 0x7a4e30;

inline constexpr const char* longHair =
    "M198 54 C280 54 292 140 284 210 C300 300 322 370 312 470 C284 450 262 420 258 380 L198 380 Z";
inline constexpr const char* shortHair =
    "M198 60 C268 60 282 130 276 200 C286 250 272 290 262 320 L198 320 Z";
inline constexpr const char* parting =
    "M198 80 C248 72 270 112 263 214 C255 186 254 160 246 138 C228 140 210 126 198 100 Z";
inline constexpr const char* pauldron =
    "M254 270 C308 260 352 288 362 350 C336 364 298 358 268 334 Z";
inline constexpr const char* pauldronEdge = "M258 274 C306 266 346 290 356 344";

} // namespace wardrobe
