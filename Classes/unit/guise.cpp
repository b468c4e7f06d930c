#include "Classes/unit/guise.h"

#include "Classes/application/lead_hero.h"
#include "Classes/unit/hero_unit.h"
#include "framework/data_file.h"

#include <string>

namespace Hollowmere {

using pyx_singlebyte::XString;

/** 0 is the appearance of the player's own hero, which nobody else has. */
static unsigned guiseOf(const XString& player) {
    // With this factor, the players of the tournament's last rounds all look different, and so do
    // neighbours in the arena.
    constexpr unsigned kGuises = 4, kSpreads = 253411, kMixed = 16; // bits below the mixed ones
    const auto hero = leadHero();
    if (player.IsEmpty() || (hero && player == hero->get_Name())) return 0;
    unsigned guise = 0;
    for (const char letter : player.view()) guise = guise * kSpreads + uint8_t(letter);
    return 1 + (guise >> kMixed) % kGuises;
}

XString InGuise(const XString& file, const XString& player) {
    const unsigned guise = guiseOf(player);
    std::string variant = file.c_str();
    const size_t end = variant.rfind('.');
    if (!guise || end == std::string::npos) return file;
    variant.insert(end, "_guise" + std::to_string(guise));
    const XString name = variant.c_str();
    return hasDataFile(name) ? name : file;
}

} // namespace Hollowmere
