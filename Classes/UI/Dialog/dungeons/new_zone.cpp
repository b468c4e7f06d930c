#include "Classes/UI/Dialog/dungeons/new_zone.h"

#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "framework/translation.h"

namespace Hollowmere {

void celebrateZoneOf(uint32_t mission) {
    for (const auto& zone : theAtt.List<ZoneAttribute>().Records()) {
        if (!mission || zone->Mission != mission || zone->Elite) continue;
        return celebrate({.title = zone->ZoneName.Translate(),
                          .note = TR("新副本，去会会里面的妖怪"),
                          .picture = zone->ZoneImage});
    }
}

} // namespace Hollowmere
