#include "Classes/UI/Dialog/dungeons/new_zone.h"

#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/talks/interactive_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/later.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "framework/translation.h"

namespace Hollowmere {

/** Who has offered the quest may have more to say. */
static void celebrateAfterTalk(const GrownThing& thing) {
    constexpr float kPause = 0.5f;
    CMainGameLayer* display = mainScreen();
    const InteractiveLayer* talk = display ? display->getInteractiveLayer() : nullptr;
    if (talk && talk->visible())
        callLater(kPause, [thing] { celebrateAfterTalk(thing); });
    else if (display && !display->hasOpenDialogs())
        celebrate(thing);
}

void celebrateZoneOf(uint32_t mission) {
    for (const auto& zone : theAtt.List<ZoneAttribute>().Records()) {
        if (!mission || zone->Mission != mission || zone->Elite) continue;
        // The talk closes when all dialogs have heard of the quest.
        const GrownThing thing{.title = zone->ZoneName.Translate(),
                               .note = TR("新副本，去会会里面的妖怪"),
                               .picture = zone->ZoneImage};
        return callLater(0, [thing] { celebrateAfterTalk(thing); });
    }
}

} // namespace Hollowmere
