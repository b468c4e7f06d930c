/*
 * Runs the dialog of the world boss event on top of the live map. Showing it sends the hero to the
 * boss map, subscribes to the event's data and starts a timer; leaving it closes the dialog and
 * asks the server to bring him back. News of the event goes through Refresh, which hands it to the
 * methods for phase, bonus, revival or ranking. The life of the boss comes from the unit on the
 * map instead, which the timer reads four times a second.
 */
#include "Classes/UI/Dialog/world_boss/global_boss_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/Dialog/loading/loading_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/world_boss/boss_on_map.h"
#include "Classes/UI/GameControls/boss_chart_label.h"
#include "Classes/UI/GameControls/time_count_ctl.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/hold_player.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/world.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/subject/world_boss_subject.h"
#include "Classes/unit/populace_unit.h"
#include "engine/clock.h"
#include "framework/translation.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Hollowmere {

namespace {

// Limits the height of the plate, not the number of rows handed to the list.
constexpr size_t kShownRanks = 3; // the list has more

// A moment already past gives negative seconds. They become 0 here, because the conversion to
// unsigned would turn -5 into a countdown of billions of seconds.
void count(TimeCountCtl* clock, int64_t seconds) {
    if (clock)
        clock->setSecs(unsigned(std::max<int64_t>(seconds, 0)), TimeCountCtl::kCountDown,
                       TimeFormat_Clock);
}

// Place and name share the chart label, as in "1:name", which leaves the name label free for the
// damage.
void fill(globalBossChartLable& row, int rank, const XString& name, uint64_t damage) {
    XString text;
    text.Format("%d:%s", rank, name.c_str());
    row.setChart(text);
    row.setName(MoneyConvert(int64_t(damage)));
}

} // namespace

const LayoutNeeds GlobalBossLayer::kNeeds =
    NeedsOf<GlobalBossLayer>("ui/config/ui_config_global_boss_layer.xml")
        .part(301, &GlobalBossLayer::phase_)
        .part(401, &GlobalBossLayer::title_)
        .part(80901, &GlobalBossLayer::bonus_)
        .part(80902, &GlobalBossLayer::revivalPlace_)
        .part(80903, &GlobalBossLayer::revival_)
        .part(80904, &GlobalBossLayer::revive_)
        .part(80905, &GlobalBossLayer::timeLeft_)
        .part(80906, &GlobalBossLayer::wave_)
        .part(80907, &GlobalBossLayer::ranking_)
        .part(80908, &GlobalBossLayer::ownRow_)
        .part(80909, &GlobalBossLayer::vacant_)
        .part(80910, &GlobalBossLayer::rankingPlate_)
        .part(80911, &GlobalBossLayer::rankingFoot_)
        .part(80920, &GlobalBossLayer::boss_)
        .part(80921, &GlobalBossLayer::bossName_)
        .part(80922, &GlobalBossLayer::bossLife_)
        .part(80923, &GlobalBossLayer::bossShare_)
        .part(80924, &GlobalBossLayer::advice_)
        .part(80925, &GlobalBossLayer::actions_)
        .callback("btnQuestion", &GlobalBossLayer::btnQuestionCallback)
        .callback("btnInspiring", &GlobalBossLayer::btnInspiring)
        .callback("btnRevive", &GlobalBossLayer::btnRevive)
        .callback("btnHeroSort", &GlobalBossLayer::btnHeroSortCallback)
        .callback("btnGuildSort", &GlobalBossLayer::btnGuildSortCallback)
        .callback("leaveCallback", &GlobalBossLayer::leaveCallback);

// The old subscription and timer are dropped on each call, whether the dialog is shown or hidden,
// so showing it twice doesn't make them run double. Hiding sends no request to leave the map from
// here; that is left to leaveCallback.
void GlobalBossLayer::setVisible(bool shown) {
    CommonFullScreenFuncLayer::setVisible(shown);
    subscription_ = {};
    constexpr float kOften = 0.25f;
    unschedule(&GlobalBossLayer::watchBoss);
    if (shown) schedule(&GlobalBossLayer::watchBoss, kOften);
    const auto boss = shown ? heroSubject<QVGlobalBossSubject>() : nullptr;
    if (!boss) return;
    // After a real departure the announced wave is forgotten, so the next info tells the current
    // one again. If the dialog was merely hidden, the wave stays known and isn't repeated.
    if (std::exchange(leaves_, false)) toldWave_ = kNoWave;
    holdPlayer(Request::EnterBossMap()); // until the map has changed
    // Must be false while the request is on its way: the hero is still on his old map then, and
    // watchBoss would take that for a refusal and close the dialog.
    isAnswered_ = false;
    // The answer may come after the dialog is gone, hence the weak pointer instead of a plain
    // this.
    WhenAllIsAnswered([page = pane::Weak<GlobalBossLayer>(this)] {
        if (page) page->isAnswered_ = true;
    });
    subscription_ = boss->GlobalBossChanged.subscribe({this, &GlobalBossLayer::Refresh});
    // Each opening starts with the heroes and draws what the subject already holds; later rows
    // come through Refresh.
    showChart(kHeroes);
}

/** Nobody may come any more while the last fights against the boss are being shown. */
bool GlobalBossLayer::isRefused() const {
    // Another map means a refusal only once the answer is there and the loading screen has gone.
    // Without a map nothing can be said yet, so that doesn't count as refused either.
    const SceneWithRole* map = GameWorld::shared()->get_Map();
    return isAnswered_ && !LoadingLayer::isShown() && map &&
           map->get_FilePath() != QVGlobalBossSubject::kScene;
}

void GlobalBossLayer::leaveCallback(pane::Object*) {
    // Set before the dialog closes, so that code running during the closing already sees Leaves()
    // as true. It stays true until the dialog is shown again.
    leaves_ = true;
    GameDialogs::shared()->popTopmostUI(this);
    holdPlayer(Request::LeaveBossMap());
}

void GlobalBossLayer::Refresh(QVGlobalBossSubject* boss, int event) {
    if (!boss) return;
    switch (event) {
    case QVGlobalBossSubject::kInfoCame:
        showPhase(*boss);
        showBonus(*boss);
        showRevival(*boss);
        // The new wave is stored and the former one compared with it. From -1 to 0 the preparation
        // is told, from 0 to 1 the first round, and another info with wave 1 stays silent. The
        // nested call only shows the message, so it goes no deeper.
        if (std::exchange(toldWave_, boss->Wave) != boss->Wave)
            Refresh(boss, QVGlobalBossSubject::kWaveStarts);
        return;
    case QVGlobalBossSubject::kInspired:
        return showBonus(*boss);
    case QVGlobalBossSubject::kReviveChanged:
        return showRevival(*boss);
    case QVGlobalBossSubject::kWaveStarts:
        return tellWave(*boss);
    case QVGlobalBossSubject::kInspireRefused:
        refuse(TR("鼓舞失败"), 1);
        return;
    // News of either chart redraws the one selected in chart_, along with the player's own row.
    case QVGlobalBossSubject::kHeroesCame:
    case QVGlobalBossSubject::kGuildsCame:
    case QVGlobalBossSubject::kOwnRowCame:
    case QVGlobalBossSubject::kOwnGuildCame:
        return showRanking(*boss);
    }
}

void GlobalBossLayer::tellWave(const QVGlobalBossSubject& boss) {
    // Wave 0 is the time of preparation, which has no round number to show.
    if (boss.Wave)
        refuse(PYX::FormatTranslated("百鬼夜行 第%d轮开始", boss.Wave));
    else
        refuse(TR("百鬼夜行准备中"));
}

void GlobalBossLayer::showPhase(const QVGlobalBossSubject& boss) {
    constexpr int kSoon = 100; // seconds
    // Matters only before the first round: 101 seconds left still give the text for two minutes,
    // 100 or fewer the one for an immediate start. A running wave replaces it on the next line.
    XString wave = boss.SecondsLeft > kSoon ? TR("两分钟后开始") : TR("马上开始");
    if (boss.Wave) wave = PYX::FormatTranslated("当前第%d轮", boss.Wave);
    SetText(phase_, TR(boss.Wave ? "活动剩余时间" : "活动准备时间"));
    SetText(wave_, wave);
    // One clock serves both the preparation and the event itself; the caption in phase_ tells
    // which of them is being counted.
    count(timeLeft_, boss.SecondsLeft);
}

void GlobalBossLayer::showBonus(const QVGlobalBossSubject& boss) {
    XString text;
    // The bonus comes on top of the normal attack, so 20 is shown as 120%.
    text.Format("%d%%", 100 + boss.AttackBonus);
    SetText(bonus_, text);
}

void GlobalBossLayer::showRevival(const QVGlobalBossSubject& boss) {
    // ReviveTime is a moment, not a duration. Once it has passed, the difference is 0 or less: the
    // clock gets 0, and the place for the countdown is hidden.
    const int64_t seconds = boss.ReviveTime - pane::Clock::seconds();
    count(revival_, seconds);
    showCoolDown(seconds > 0);
    // Lets the clock itself end the waiting state, without another event from the subject.
    if (revival_) revival_->setListener({this, &GlobalBossLayer::endRevival});
}

void GlobalBossLayer::endRevival() {
    showCoolDown(false);
}

/** The button shines only for a hero who has fallen. */
void GlobalBossLayer::showCoolDown(bool lasts) {
    constexpr pane::Rgb kDim{120, 120, 130}, kPlain{255, 255, 255};
    SetShown(revivalPlace_, lasts);
    if (revive_) revive_->setBackgroundColor(lasts ? kPlain : kDim);
}

/** Shows the life of the boss in place of the small bar above his head. */
void GlobalBossLayer::watchBoss(float) {
    constexpr float kToolBar = 98; // height
    // The hero isn't on the boss map here, so the dialog closes without leaveCallback and its
    // request to bring him back.
    if (isRefused()) return GameDialogs::shared()->popTopmostUI(this);
    CMainGameLayer* display = mainScreen();
    const bool isCovered = display && display->toolBar().isOpen();
    // Lifts the buttons above the open tool bar and puts them back to 0 afterwards; only the
    // height changes.
    if (actions_) actions_->setPosition({actions_->position().x, isCovered ? kToolBar : 0});
    const auto boss = BossOnMap();
    SetShown(boss_.get(), boss != nullptr);
    if (!boss) return;
    pane::Node* head = boss->get_HeadNode();
    // Needs no check for null, because BossOnMap only returns a unit whose head node has a child
    // with this tag.
    const auto* life = static_cast<pane::ProgressBar*>(head->childByTag(QVUnit::kBloodBar));
    // The node is hidden but must not be removed: BossOnMap recognises the boss by the bar inside
    // it, and the percentage is read from that bar at every tick.
    head->setVisible(false);
    SetText(bossName_, boss->get_Name());
    if (bossLife_) bossLife_->setPercentage(life->percentage());
    XString share;
    // Rounded up, so a boss with 0.3% left shows 1%, and 0% appears only when nothing is left.
    share.Format("%d%%", int(std::ceil(life->percentage())));
    SetText(bossShare_, share);
    const auto event = heroSubject<QVGlobalBossSubject>();
    const int64_t rest = event ? event->ReviveTime - pane::Clock::seconds() : 0;
    const bool isAwake = event && event->Wave;
    // The first condition that holds wins. A fallen boss comes before the hero's own rest, and a
    // resting hero is told to wait even while a wave is running.
    SetText(advice_, life->percentage() <= 0 ? TR("鬼王倒下了，这就散场")
                     : rest > 0              ? TR("你倒下了，歇好了再上")
                     : isAwake               ? TR("点一下鬼王，就上去打")
                                             : TR("时辰没到，先站好"));
}

void GlobalBossLayer::btnInspiring(pane::Object*) {
    if (const auto boss = heroSubject<QVGlobalBossSubject>()) boss->Add();
}

void GlobalBossLayer::btnRevive(pane::Object*) {
    if (const auto boss = heroSubject<QVGlobalBossSubject>()) boss->Revive();
}

// Rankings

void GlobalBossLayer::btnHeroSortCallback(pane::Object*) {
    showChart(kHeroes);
}

void GlobalBossLayer::btnGuildSortCallback(pane::Object*) {
    showChart(kGuilds);
}

void GlobalBossLayer::showChart(Chart chart) {
    const auto boss = heroSubject<QVGlobalBossSubject>();
    if (!boss) return;
    // Stored before showRanking, which picks its data and the own row by it.
    chart_ = chart;
    SetText(title_, TR(chart == kHeroes ? "个人伤害输出排行" : "鬼盟伤害输出排行"));
    showRanking(*boss);
}

void GlobalBossLayer::showRanking(const QVGlobalBossSubject& boss) {
    const auto& ranking = chart_ == kHeroes ? boss.Heroes : boss.Guilds;
    fillList<globalBossChartLable>(ranking_.get(), ranking,
                                   [](auto& row, const GlobalBossRankEntry& entry) {
                                       fill(row, row.row() + 1, entry.name, entry.damage);
                                   });
    SetShown(vacant_, ranking.empty());
    // Has to run before the height is worked out, since the visibility it sets decides whether one
    // more row is counted.
    showOwnRow(boss);
    const bool ownRow = ownRow_ && ownRow_->visible();
    // An empty ranking still takes one row, where the note about it appears. Ten entries with an
    // own row give 3 + 1 = 4, the largest possible result.
    fitRanking(std::clamp<size_t>(ranking.size(), 1, kShownRanks) + ownRow);
}

/** The plate ends below its last row, because the fight goes on behind it. */
void GlobalBossLayer::fitRanking(size_t rows) {
    constexpr float kRow = 31, kWhole = 232;
    if (!rankingPlate_ || !rankingFoot_) return;
    // Expects 1 to 4 rows; more would wrap around, as the subtraction is unsigned. Four rows leave
    // 0 free and the full height of 232, while one row leaves 3 * 31 = 93 and a height of 139. The
    // foot moves up by the same amount.
    const float free = kRow * float(kShownRanks + 1 - rows);
    rankingPlate_->setContentSize({rankingPlate_->contentSize().width, kWhole - free});
    rankingFoot_->setPosition({rankingFoot_->position().x, free});
}

/** Shows the player's own row below the chart, which may be moved. A hero without a guild sees it
 *  there, too. */
void GlobalBossLayer::showOwnRow(const QVGlobalBossSubject& boss) {
    constexpr pane::Rgb kOwn{250, 206, 18};
    const auto hero = leadHero();
    const auto guild = heroSubject<QVGuildSubject>();
    // Includes the check of the guild pointer, so the name of the guild is only read below when
    // there is one.
    const bool ofGuild = chart_ == kGuilds && guild && guild->HasGuild();
    const QVGlobalBossSubject::OwnRow& own = ofGuild ? boss.SelfGuild : boss.Self;
    if (!ownRow_ || !hero) return;
    // A negative rank hides the row, and showRanking then leaves it out of the height.
    ownRow_->setVisible(own.Rank >= 0);
    fill(*ownRow_, own.Rank, ofGuild ? guild->GetGuildName() : hero->get_Name(), own.Damage);
    ownRow_->setChartColor(kOwn);
}

} // namespace Hollowmere
