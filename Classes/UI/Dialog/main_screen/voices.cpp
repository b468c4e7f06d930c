/*
 * Decides from a fixed table whether one kind of message may appear on the main screen now.
 * takeTurn goes through the rules of the asking voice and refuses as soon as a voice it waits for
 * is speaking, unless makesRoom gets running gains to end. Who is speaking is read afresh from the
 * two layers, so nothing is queued or remembered here.
 */
#include "Classes/UI/Dialog/main_screen/voices.h"

#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/UI/Dialog/main_screen/main_game_func_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/result_show.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"

#include <algorithm>

namespace Hollowmere {

namespace {

using enum Voice;

// A voice without a row in the first column, such as Story, never waits. Rows of one voice are
// tried from top to bottom, and the search stops at the first that blocks. Flight waits for
// itself, so that a second button does not start while one is flying.
constexpr struct Rule {
    Voice waits, speaks;
} kRules[] = {
    {Growth, Story},
    {Growth, Guide},
    {Growth, Show},
    {Card, NewLevel},
    {Flight, Flight},
    {Flight, Dialog},
    {Flight, NewLevel},
    {Flight, Notice}, // only until it could be read
    {Notice, Story},
    {Notice, Guide},
    {Notice, Flight},
    {Notice, Sign},
    {Notice, Gains}, // last: they end when it is really the notice's turn
    {Answer, Guide},
    {Answer, Gains},
    {Timers, Column}, // unfolds over them
    {Announcement, Column},
    {Arrow, Dialog},
    {LastingArrow, Card}, // these three lie where it hangs
    {LastingArrow, Announcement},
    {LastingArrow, Column},
    {Hint, NewLevel},
};

bool playsShow(const pane::Node* dialog) {
    const auto* show = dialog->visible() ? dynamic_cast<const ResultShow*>(dialog) : nullptr;
    return show && show->isPlaying();
}

bool isUnfolded(CMainGameLayer& display) {
    constexpr int kColumns[] = {ToolBars::kRewardButton, ToolBars::kAthleticsButton,
                                ToolBars::kTipsButton};
    return std::ranges::any_of(kColumns,
                               [&](int button) { return display.secondBarOf(button)->isOpen(); });
}

bool speaksOn(CMainGameLayer& display, Voice voice) {
    switch (voice) {
    case Story: {
        const pane::Node* story = display.getMissionAnimateLayer(true);
        return story && story->visible();
    }
    case Guide:
        return display.isGuideOpen();
    case Show:
        return std::ranges::any_of(display.children(), playsShow);
    case Dialog:
        return display.hasOpenDialogs();
    case Column:
        return isUnfolded(display);
    case Flight:
        return display.isFlying();
    case Announcement:
        return display.isAnnouncing();
    case Notice:
        return TipInfoLayer::isBeingRead();
    // Voices known to neither overload, such as Timers or Arrow, count as silent. A rule that
    // names one in its second column has no effect until a case is added.
    default:
        return false;
    }
}

bool speaksOn(const CMainGameFuncLayer& layer, Voice voice) {
    switch (voice) {
    case NewLevel:
        return layer.isCelebrating();
    case Sign:
        return layer.showsSign();
    case Card:
        return GrowthCard::shown();
    case Gains:
        return layer.tellsGains();
    default:
        return false;
    }
}

bool speaks(CMainGameLayer* display, Voice voice) {
    const CMainGameFuncLayer* layer = CMainGameFuncLayer::shared();
    // A layer that does not exist is silent.
    return (display && speaksOn(*display, voice)) || (layer && speaksOn(*layer, voice));
}

/** An answer comes at once. What belongs to the same deed as the gains comes within their first
 *  half second. */
bool makesRoom(Voice speaking, Voice next) {
    constexpr float kRead = 0.5f;
    // The layer exists here, because speaks() reports gains only through it.
    return speaking == Gains && TipInfoLayer::isNew() &&
           CMainGameFuncLayer::shared()->endGains(next == Answer ? 0 : kRead);
}

} // namespace

bool takeTurn(Voice voice, CMainGameLayer* display) {
    return std::ranges::none_of(kRules, [=](const Rule& rule) {
        // The order of these conditions matters: makesRoom can end the gains, so it may run only
        // for the asking voice and while the other one speaks.
        return rule.waits == voice && speaks(display, rule.speaks) &&
               !makesRoom(rule.speaks, voice);
    });
}

} // namespace Hollowmere
