#pragma once

#include "Classes/unit/Forward.h"
#include "framework/xstring.h"

#include <vector>

namespace Hollowmere {

/** Something that a level of the hero opens. */
struct LevelOpening {
    enum class Kind { Place, Feature, Gift } kind;
    pyx_singlebyte::XString name;
    pyx_singlebyte::XString picture;
    int missing;                     // levels
    pyx_singlebyte::XString mission; // the level is reached, but this mission is needed, too
};

/** What the hero's levels after `before` have opened, and then the next thing that a higher level
 *  opens. */
std::vector<LevelOpening> OpeningsAt(const QVHeroUnit& hero, int before);

} // namespace Hollowmere
