/*
 * Announces a newly opened dungeon with its name, its picture and a rumour about it.
 * celebrateZoneOf finds the zone for the mission and hands the card to celebrateAfterTalk through
 * callLater, which then waits until the conversation on the screen is over.
 */
#include "Classes/UI/Dialog/dungeons/new_zone.h"

#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/talks/interactive_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/later.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "framework/translation.h"

#include <algorithm>
#include <iterator>

namespace Hollowmere {

namespace {

/** What the town says of a dungeon. */
constexpr struct {
    int place; // ZoneAttribute::Sort
    const char* words;
} kRumours[] = {
    {2, "坡上亮得很，\n可惜都关在罐子里。"},
    {3, "老板还在卖灯。\n别还价，他记仇。"},
    {11, "那里的纸人认得路，\n回来记得关门。"},
    {12, "听见自己的名字，\n千万别答应。"},
    {13, "单间有的是，\n都是上好的木头。"},
    {21, "中间那块板是软的，\n别踩。"},
    {22, "带把伞。雨下七天了，\n轿子也走了七天。"},
    {23, "说话小声些。\n钟不响，不是聋了。"},
    {31, "湖底的灯比星星多，\n别趴着数。"},
    {32, "塞好耳朵。\n曲子好听，路在崖边。"},
    {33, "前排有座。\n先看看邻座有没有脸。"},
    {41, "到了那里，\n先分清哪边是上。"},
    {42, "下雨不用愁，\n下伞要当心。"},
    {43, "塔顶有人，\n三百年没下来过了。"},
};

const char* rumourOf(const ZoneAttribute& zone) {
    const auto* found =
        std::ranges::find(kRumours, zone.Sort, [](const auto& one) { return one.place; });
    // A place that is not in the table gets the general text. Both ways go through TR, so the
    // words in the table are keys for the translation.
    return found == std::end(kRumours) ? TR("新副本，\n去会会里面的妖怪。") : TR(found->words);
}

} // namespace

/** Who has offered the quest may have more to say. */
static void celebrateAfterTalk(const GrownThing& thing) {
    constexpr float kPause = 0.5f;
    CMainGameLayer* display = mainScreen();
    const InteractiveLayer* talk = display ? display->getInteractiveLayer() : nullptr;
    // While the talk is visible, this calls itself again every half second. Once it is gone, the
    // card appears at once, or is dropped for good if some other dialog is open by then.
    if (talk && talk->visible())
        callLater(kPause, [thing] { celebrateAfterTalk(thing); });
    else if (display && !display->hasOpenDialogs())
        celebrate(thing);
}

void celebrateZoneOf(uint32_t mission) {
    for (const auto& zone : theAtt.List<ZoneAttribute>().Records()) {
        // A mission of 0 must not match a zone that has none. Elite twins are passed over.
        if (!mission || zone->Mission != mission || zone->Elite) continue;
        // The talk closes when all dialogs have heard of the quest.
        const GrownThing thing{.title = zone->ZoneName.Translate(),
                               .note = rumourOf(*zone),
                               .picture = zone->ZoneImage};
        // The first match ends the search, so one mission presents one dungeon at most.
        return callLater(0, [thing] { celebrateAfterTalk(thing); });
    }
}

} // namespace Hollowmere
