#pragma once

#include "framework/xstring.h"

#include <vector>

namespace Hollowmere {

/** Something that a level of the hero opens. */
struct LevelOpening {
    enum class Kind { Place, Feature, Gift } kind;
    pyx_singlebyte::XString name;
    pyx_singlebyte::XString picture;
    int missing; // levels; 0: it is open now
};

/** What the levels after `before` have opened, and then the next thing that a higher level opens. */
std::vector<LevelOpening> OpeningsAt(int level, int before);

} // namespace Hollowmere
