#pragma once

#include "Classes/rules/features.h"
#include "framework/xstring.h"

#include <vector>

namespace Hollowmere {

class CMainGameLayer;

/** Something of the team that could still grow: a text with how much, and its dialog. */
struct GrowthWay {
    Feature feature;
    const char* name; // for a button that offers nothing else
    pyx_singlebyte::XString text;
    int unit; // the first fighter whom it concerns
    void (*open)(CMainGameLayer&, int unit);
};

/** Those that the hero knows, the most useful first. */
std::vector<GrowthWay> FindGrowthWays();

} // namespace Hollowmere
