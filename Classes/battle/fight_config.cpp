#include "Classes/battle/fight_config.h"

#include "Classes/application/config.h"
#include "framework/translation.h"

#include <cstdlib>

namespace Hollowmere {

XString FightConfig(const char* key, int number) {
    return GameConfig::shared()->get_ConfigText(PYX::FormatGiven(key, "%d", number));
}

pane::Rgb FightColor(const char* key, int number) {
    const unsigned long rgb = strtoul(FightConfig(key, number), nullptr, 16);
    return {uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb)};
}

} // namespace Hollowmere
