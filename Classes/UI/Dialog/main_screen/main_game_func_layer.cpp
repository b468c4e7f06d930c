#include "Classes/UI/Dialog/main_screen/main_game_func_layer.h"

#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/fights/fight_result_layer.h"
#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/UI/Dialog/main_screen/message_place.h"
#include "Classes/UI/Dialog/main_screen/voices.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/scenes.h"
#include "Classes/application/sound.h"
#include "Classes/unit/hero_unit.h"

#include <algorithm>
#include <utility>

namespace Hollowmere {

const LayoutNeeds CMainGameFuncLayer::kNeeds =
    NeedsOf<CMainGameFuncLayer>("ui/config/ui_config_main_func.xml")
        .part(200, &CMainGameFuncLayer::stage_)
        .part(201, &CMainGameFuncLayer::band_);

CMainGameFuncLayer* CMainGameFuncLayer::create(pane::Node* parent) {
    return makeFromLayout<CMainGameFuncLayer>(parent);
}

CMainGameFuncLayer* CMainGameFuncLayer::shared() {
    const GameScenes* scenes = GameScenes::shared();
    const MainGameScene* scene = scenes ? scenes->get_MainGameScene() : nullptr;
    return scene ? scene->get_MainGameFuncLayer() : nullptr;
}

bool CMainGameFuncLayer::initAfterCreate() {
    rows_.makeIn(*this, band_.get(), {this, &CMainGameFuncLayer::placeOfGains});
    effects_.setStage(stage_.get());
    scheduleUpdate();
    const auto hero = leadHero();
    if (!hero) return true;
    level_ = hero->get_Level();
    hero_.listenTo(*hero);
    return true;
}

void CMainGameFuncLayer::showEffect(const char* file, float scale) {
    effects_.add(file, scale);
    rows_.line().moveTo(placeOfGains());
}

// The line of gains

/** In the place of messages; on the map, beside the sign of an effect until the line ends. Beside a
 *  dialog, such as a talk, it never leaves the lower edge for a sign. */
GainsLine::Place CMainGameFuncLayer::placeOfGains(const IconValueCtl* next) {
    constexpr float kScale = 0.62f, kWidest = 900, kLine = 36;
    constexpr float kScaleOnMap = 0.8f, kLineOnMap = 44;
    const GainsLine& line = rows_.line();
    CMainGameLayer* display = mainScreen();
    const pane::Vec2 middle{contentSize().width / 2, contentSize().height / 2};
    const bool hasDialog = display && display->hasOpenDialogs();
    if (newLevel_ && hasDialog)
        return {toLocal(display->messagePlace()), kWidest, kScale, kLine, false};
    if (newLevel_) { // the levels of a large team need the whole width
        constexpr float kFoot = 44, kEdges = 60, kSmaller = 0.7f; // below the list of quests
        return {{middle.x, kFoot}, contentSize().width - kEdges, kSmaller, kLine, true};
    }
    const bool isOverMap = !display || display->showsHeroPanel();
    isBesideSign_ =
        isOverMap && !hasDialog && (effects_.isPlaying() || (isBesideSign_ && line.isShown()));
    if (isBesideSign_ || !display) {
        constexpr pane::Vec2 kAboveSign{0, 126};
        return {middle + kAboveSign, 760, kScaleOnMap, -kLineOnMap, true};
    }
    if (isOverMap && !hasDialog)
        return {toLocal(display->messagePlace()), 560, kScaleOnMap, kLineOnMap, true};
    const MessagePlace place = placeForMessage(
        *display, std::min(line.widthWith(next) * kScale, kWidest), /* wraps */ true);
    return {toLocal(place.middle), place.isAtTop ? kRoomBesideTitle : kWidest, kScale,
            place.isAtTop ? -kLine : kLine, isOverMap && !hasDialog};
}

void CMainGameFuncLayer::tellGains(const Belongings::Gains& gains) {
    for (const GrownThing::Content& gain : gains) hero_.tellGain(gain);
    if (!gains.empty()) rows_.prolongReading();
}

bool CMainGameFuncLayer::endGains(float toldFor) {
    const bool ends = rows_.toldFor() >= toldFor;
    if (ends) rows_.line().end();
    return ends;
}

// New levels

void CMainGameFuncLayer::rise(int level) {
    const auto hero = leadHero();
    const int before = std::exchange(level_, level);
    if (!hero || level <= before || before_) return;
    before_ = shown_;
    before_->level = before;
    risenFor_ = 0;
    effects_.setCelebrating(true);
}

void CMainGameFuncLayer::noteStrength() {
    const auto hero = leadHero();
    if (hero && !before_) shown_ = NewLevel::Strength::of(*hero);
}

/** The statistics of the new level follow at the end of the frame in which it was reached. */
void CMainGameFuncLayer::celebrateLevel(float seconds) {
    constexpr float kComplete = 0.2f;
    const auto hero = leadHero();
    risenFor_ += seconds;
    if (hero && !shown_.power) shown_ = NewLevel::Strength::of(*hero);
    // The line of gains must leave in the same frame: it would lie on the dialog below.
    if (newLevel_ && newLevel_->isOver()) newLevel_->removeFromParent();
    if (before_ && hero && risenFor_ > kComplete) {
        if (newLevel_) newLevel_->removeFromParent(); // a fight may have hidden it since then
        newLevel_ = NewLevel::showIn(*this, *hero, *before_);
        before_.reset();
        cheerSoon();
        shown_ = NewLevel::Strength::of(*hero);
    } else if (!before_ && !newLevel_ && effects_.isCelebrating()) {
        effects_.setCelebrating(false);
        rows_.line().end();
    }
    rows_.hideLosses(newLevel_); // what it cost is not celebrated
}

// In each frame

/** Whether a panel shows what the hero has won, so that the line would only repeat it. */
static bool showsLoot(CMainGameLayer* display) {
    const pane::Node* panel = display ? display->getFightResultLayer(true) : nullptr;
    return panel && panel->running() && panel->visible();
}

/** Whether a card above a dialog repeats the gains. */
static bool showsGainsOnCard(const CMainGameLayer* display) {
    const GrowthCard* card = GrowthCard::shown();
    return card && card->tellsGains() && display && display->hasOpenDialogs();
}

/** Another voice begins. What could hardly be read before it is told again afterwards; the rest
 *  would be old news then. */
void CMainGameFuncLayer::giveWay() {
    constexpr float kRead = 0.6f; // seconds
    if (newLevel_ && newLevel_->wasSeen()) newLevel_->removeFromParent();
    endGains(kRead);
}

void CMainGameFuncLayer::update(float seconds) {
    auto* display = mainScreen();
    rows_.update(seconds);
    box_.update(seconds);
    if (display) display->placeNews();
    if (showsGainsOnCard(display) || box_.isFilling() || showsLoot(display)) rows_.line().end();
    const bool isFree = takeTurn(Voice::Growth);
    if (isFree && visible()) return showChanges(seconds);
    if (!isFree && visible()) giveWay();
    setVisible(isFree);
    if (!isFree) effects_.wait();
    rows_.line().prolong(placeOfGains());
}

void CMainGameFuncLayer::showChanges(float seconds) {
    constexpr float kSearchAgain = 0.3f; // seconds; the search looks at the whole screen
    const bool isLootShown = showsLoot(mainScreen());
    if (!isLootShown)
        celebrateLevel(seconds);
    else if (newLevel_) // it would hang over what was won since then
        newLevel_->removeFromParent();
    // Those who have risen with the hero share one sound.
    if (!before_ && std::exchange(cheers_, false) && !isLootShown) PlaySoundOf("Sound/LevUp");
    if (newLevel_) {
        searchedFor_ = kSearchAgain; // when the level has left, the line moves at once
        return rows_.line().prolong(placeOfGains());
    }
    searchedFor_ += seconds;
    if (rows_.line().isShown() && searchedFor_ > kSearchAgain) {
        searchedFor_ = 0;
        rows_.line().moveTo(placeOfGains());
    }
    effects_.update(seconds);
}

} // namespace Hollowmere
