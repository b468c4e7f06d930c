/*
 * Shows the life souls of the chosen unit, the pulls that are left and their costs, and handles
 * the buttons for pulling and raising. Opening the dialog subscribes to the home and to the money,
 * then chooses a unit, and showUnit draws its levels, statistics and order. A pull is only
 * requested here; its result returns as an event, and single results go through waiting_ to
 * playWaiting. While rows_ holds a running series, the amount label is held back so that it
 * doesn't run ahead of the reels.
 */
#include "Classes/UI/Dialog/home_souls/life_soul_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/Dialog/home_souls/soul_gains.h"
#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/UI/Dialog/main_screen/leave_for.h"
#include "Classes/UI/GameControls/await_answer.h"
#include "Classes/UI/GameControls/changed_money.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/ready_look.h"
#include "Classes/UI/GameControls/statistic_ctls.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/UI/GameControls/unit_column.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/config.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/rules/attribute_effects.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/vip.h"
#include "engine/motion_ready.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

constexpr const char* kNotAnimated = "set_up/lifesoul_anime"; // "0" is animated
constexpr int kPullsOfTen = 10;

} // namespace

const LayoutNeeds CHomeLifeSoulLayer::kNeeds =
    NeedsOf<CHomeLifeSoulLayer>("ui/config/home/ui_config_home_lifesoul.xml")
        .part(904, &CHomeLifeSoulLayer::popUpHeight_)
        .part(1006, &CHomeLifeSoulLayer::next_)
        .part(14903, &CHomeLifeSoulLayer::toSkySouls_)
        .part(14904, &CHomeLifeSoulLayer::toEarthSouls_)
        .part(14905, &CHomeLifeSoulLayer::window_)
        .part(14906, &CHomeLifeSoulLayer::free_)
        .part(14907, &CHomeLifeSoulLayer::paid_)
        .part(14908, &CHomeLifeSoulLayer::chances_)
        .part(14909, &CHomeLifeSoulLayer::price_)
        .part(14910, &CHomeLifeSoulLayer::bars_)
        .part(14920, &CHomeLifeSoulLayer::levels_)
        .part(14930, &CHomeLifeSoulLayer::legend_)
        .part(14940, &CHomeLifeSoulLayer::statistics_)
        .part(14950, &CHomeLifeSoulLayer::units_)
        .part(14951, &CHomeLifeSoulLayer::ten_)
        .part(14953, &CHomeLifeSoulLayer::money_)
        .part(14954, &CHomeLifeSoulLayer::ingots_)
        .part(14955, &CHomeLifeSoulLayer::freeCostMark_)
        .part(14956, &CHomeLifeSoulLayer::freeCost_)
        .part(14957, &CHomeLifeSoulLayer::paidCostMark_)
        .part(14958, &CHomeLifeSoulLayer::paidCost_)
        .part(14960, &CHomeLifeSoulLayer::amount_)
        .part(14961, &CHomeLifeSoulLayer::raise_)
        .part(14962, &CHomeLifeSoulLayer::needs_)
        .part(14964, &CHomeLifeSoulLayer::order_)
        .part(14965, &CHomeLifeSoulLayer::orderLevel_)
        .part(14966, &CHomeLifeSoulLayer::animated_)
        .part(14969, &CHomeLifeSoulLayer::nextStatistics_)
        .part(14973, &CHomeLifeSoulLayer::nextOrder_)
        .part(14974, &CHomeLifeSoulLayer::orderPrice_)
        .part(14990, &CHomeLifeSoulLayer::raiseGlow_)
        .part(14991, &CHomeLifeSoulLayer::freeGlow_)
        .part(14992, &CHomeLifeSoulLayer::lever_)
        .part(14993, &CHomeLifeSoulLayer::won_)
        .callback("btnTimes", &CHomeLifeSoulLayer::btnTimes)
        .callback("btnVIPTimes", &CHomeLifeSoulLayer::btnVIPTimes)
        .callback("btnUpLev", &CHomeLifeSoulLayer::btnUpLev)
        .callback("btnOpenEarthSoul", &CHomeLifeSoulLayer::btnOpenEarthSoul)
        .callback("btnOpenSkySoul", &CHomeLifeSoulLayer::btnOpenSkySoul)
        .callback("chkboxDouble", &CHomeLifeSoulLayer::chkboxDouble)
        .callback("chkboxDoAnime", &CHomeLifeSoulLayer::chkboxDoAnime);

bool CHomeLifeSoulLayer::initAfterCreate() {
    // Choosing a unit is what fills the page, so setVisible calls choose and not showUnit.
    if (units_) units_->UnitChosen += {this, &CHomeLifeSoulLayer::showUnit};
    if (amount_) amount_->initData(ValueIcon_LifeSoul, 0);
    if (won_) won_->initData(ValueIcon_LifeSoul, 0);
    if (money_) money_->initData(ValueIcon_PaperMoney, 0);
    if (ingots_) ingots_->initData(ValueIcon_GoldIngots, 0);
    if (price_) {
        price_->initData(ValueIcon_GoldIngots, kLifeSoulPullPrice);
        watchPrice(
            *price_, [] { return canPay(Money_Ingots, kLifeSoulPullPrice); },
            [this](bool payable) { markPrice(price_.get(), payable); });
    }
    // The button needs both the ingots and a pull left today, while the price looks at the ingots
    // alone. A rich hero without pulls therefore sees a payable price beside a button that isn't
    // ready.
    if (paid_)
        watchPrice(*paid_, canPullForIngots, [this](bool can) { showReady(paid_.get(), can); });
    if (paidCost_) paidCost_->initData(ValueIcon_GoldIngots, 0);
    if (ten_) ten_->setTitle(TR("10次拉杆"));
    makeReels();
    return true;
}

/** All animations stop while the dialog is hidden; it is updated when it opens. */
void CHomeLifeSoulLayer::setVisible(bool shown) {
    // The old state must be read before the base class changes it.
    const bool changes = shown != visible();
    CommonFullScreenFuncLayer::setVisible(shown);
    // Showing a visible dialog again must not end its animations or subscribe anew.
    if (!changes) return;
    // Both directions pass through these resets, so opening also starts without old subscriptions
    // or running animations.
    ofHome_.reset();
    ofMoney_.reset();
    endAll();
    const auto home = heroSubject<QVHomeSubject>();
    if (!shown || !home) return;
    const auto hero = leadHero();
    ofHome_ = home->HomeFuncChanged.subscribe({this, &CHomeLifeSoulLayer::onHomeFuncChanged});
    ofMoney_ = hero->CurrencyChanged.subscribe({this, &CHomeLifeSoulLayer::onMoneyChanged});
    for (const MoneyClassify kind : {Money_Paper, Money_Ingots})
        onMoneyChanged(kind, int(hero->get_Currency(kind)), 0, ValueChanged_Silent);
    // A change of 0 sets the amount without a blink.
    showAmount(int(home->LifeSouls.Amount), 0);
    showPullButtons();
    if (!units_) return;
    units_->refill();
    // A negative index means that nobody is chosen yet and becomes 0, the first unit. Otherwise
    // the unit chosen before is chosen again.
    units_->choose(std::max(units_->chosen(), 0));
}

// Contents

void CHomeLifeSoulLayer::showUnit(const Unit& unit) {
    constexpr float kSeconds = 0.5f;
    const auto home = heroSubject<QVHomeSubject>();
    if (!home || !unit) return;
    const QVLifeSoulUnit* souls = FindLifeSouls(home->LifeSouls, unit->GetBuddyIdentify());
    for (size_t i = 0; i < kSymbols; ++i) {
        shownLevels_[i] = LifeSoulLevel(souls, int(i));
        SetText(levels_[i], PYX::FormatTranslated("%d级", shownLevels_[i]));
        if (!bars_[i]) continue;
        // The bar may still be moving for the unit shown before, and that motion would compete
        // with the new one.
        bars_[i]->stopAllMotions();
        bars_[i]->run(pane::progressTo(kSeconds, LifeSoulProgress(souls, int(i))));
    }
    showStatistics(false);
    showOrder();
}

void CHomeLifeSoulLayer::showStatistics(bool flash) {
    const Unit unit = units_ ? units_->unit() : nullptr;
    const BattleData* stats = unit ? unit->get_Stats() : nullptr;
    // Each cell knows its own kind of statistic, so the order of the cells doesn't matter here.
    // Without a unit they keep what they show.
    for (const auto& cell : statistics_)
        if (cell && stats) cell->setData(FullStatistic(*stats, cell->kind()), flash);
}

/** Waits a moment, because a unit only recomputes its statistics in its next update. */
void CHomeLifeSoulLayer::showStatisticsSoon() {
    // onGrown lets the values flash, and it reads the unit that is chosen by then, which may be
    // another one.
    scheduleOnce(&CHomeLifeSoulLayer::onGrown, 0.1f);
}

void CHomeLifeSoulLayer::showOrder() {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home || !units_) return;
    constexpr uint32_t kMost = 1'000'000;
    // The cap keeps the conversion to int from turning negative: 4,294,967,295 would become -1,
    // but becomes 1,000,000 and goes through the check of the table size below.
    const int order = int(std::min(home->LifeSoul_GetUnitLevel(units_->unit()), kMost));
    SetText(order_, PYX::FormatTranslated("%d阶", order));
    SetText(orderLevel_, PYX::FormatTranslated("%d级", HighestLifeSoul(uint32_t(order))));
    const auto& rows = theAtt.LifeSoulUpLevs; // with the whole values of each order
    // The row of the next order, or null at the last one. With five rows, order 3 gets row 4,
    // while order 4 would need row 5 and gets null.
    const auto* row = size_t(order) + 1 < rows.size() ? &rows[size_t(order) + 1] : nullptr;
    SetShown(next_, row);
    SetShown(orderPrice_, row);
    SetShown(raise_, row);
    SetText(needs_, row ? TR("需求 ") : TR("已达最高阶"));
    // This comes before the early return, because chances, glows and costs also matter at the
    // highest order.
    showWhatCanBeDone();
    if (!row) return;
    SetText(nextOrder_, PYX::FormatTranslated("%d阶", order + 1));
    if (orderPrice_) orderPrice_->initData(ValueIcon_LifeSoul, row->Price);
    // The existence of the next row proves that this one exists too. As rows hold whole values,
    // the gain is a difference: 100 life now and 130 in the next row show 30.
    const auto& now = rows[size_t(order)];
    const std::pair<BattleDataClassify, int> gains[] = {
        {BattleData_MaxLife, row->MaxLife - now.MaxLife},
        {BattleData_Strenth, row->Strenth - now.Strenth},
        {BattleData_Dexterity, row->Dexterity - now.Dexterity},
        {BattleData_Intelligence, row->Intelligence - now.Intelligence}};
    // gains has exactly as many entries as nextStatistics_. Enlarging the array without adding a
    // gain would read past the end.
    for (size_t i = 0; i < nextStatistics_.size(); ++i)
        if (nextStatistics_[i]) nextStatistics_[i]->setData(gains[i].first, gains[i].second, false);
}

/** The unit computes its new statistics later in this frame. */
void CHomeLifeSoulLayer::celebrateOrder(const Unit& unit, int order) {
    const BattleData* stats = unit ? unit->get_Stats() : nullptr;
    const auto& rows = theAtt.LifeSoulUpLevs;
    // Order 0 is refused, because the gain is measured against the row of the order before.
    if (!stats || order < 1 || size_t(order) >= rows.size()) return;
    // The unit still has its old statistics here, so the new life is worked out from the table. A
    // unit with 500 life whose rows hold 100 and 130 is shown going from 500 to 530.
    const int life = stats->Get(BattleData_MaxLife).value;
    const int more = rows[size_t(order)].MaxLife - rows[size_t(order) - 1].MaxLife;
    celebrate({.title = PYX::FormatTranslated("升到%d阶", order),
               .values = {{StatisticName(BattleData_MaxLife), life, life + more},
                          {TR("七魄可至"), HighestLifeSoul(uint32_t(order - 1)),
                           HighestLifeSoul(uint32_t(order))}},
               .unit = unit});
}

void CHomeLifeSoulLayer::showWhatCanBeDone() {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home) return;
    const int chances = home->LifeSouls.FreeChances;
    SetText(chances_, PYX::FormatTranslated("%d次", chances));
    if (chances_) chances_->setColor(chances ? text_colors::kPlain : text_colors::kBad);
    // A disabled button keeps its look, even if chances arrive meanwhile.
    if (free_ && free_->enabled()) showReady(free_.get(), chances > 0);
    // The glow appears only when the free chances have reached their maximum.
    SetShown(freeGlow_, chances >= QVHomeSubject::GetMaxFreeLifeSoulChance());
    SetShown(raiseGlow_, units_ && home->testLifeSoul_UpLev(units_->unit()));
    showWayTo(HomeFunc_EarthSoul, toEarthSouls_, *home);
    showWayTo(HomeFunc_SkySoul, toSkySouls_, *home);
    showCosts();
}

void CHomeLifeSoulLayer::showPullButtons() {
    const auto hero = leadHero();
    const VipCapability* vip = VipOf(hero.get());
    const bool paid = vip && vip->LifeSoulPulls > 0;
    SetShown(paid_, paid);
    SetShown(price_, paid);
    if (animated_) {
        // 0 means that the animation can't be switched at any level, and it also stands for a hero
        // without VIP capabilities.
        const int from = vip ? vip->LifeSoulSwitchLevel : 0;
        const bool switchable = from && int(hero->get_Level()) >= from;
        // Whoever may not switch gets the animations, whatever is stored. With a switch level of
        // 30, a hero of level 29 sees a ticked, disabled box; from level 30 on the stored number
        // decides.
        const bool animated =
            !switchable || GameConfig::shared()->get_ProfileNumber(kNotAnimated) == 0;
        animated_->setTitle(TR("动画"));
        animated_->activateBtn(animated, false, false, true);
        animated_->setEnabled(switchable);
    }
    // This comes last, because showCosts offers paid pulls only while paid_ is visible, and that
    // was set above.
    showWhatCanBeDone();
}

/** How many of `wanted` pulls are left today. */
static int pullsLeft(bool ingots, int wanted) {
    const auto home = heroSubject<QVHomeSubject>();
    return home ? LifeSoulPullsLeft(home->LifeSouls, VipOf(leadHero().get()), ingots, wanted) : 0;
}

// One pull is enough even when ten are ticked, as a series may be shorter than ten.
bool CHomeLifeSoulLayer::canPullForIngots() {
    return canPay(Money_Ingots, kLifeSoulPullPrice) && pullsLeft(true, 1) > 0;
}

/** The price of ten pulls at once; the hero may have fewer left. */
void CHomeLifeSoulLayer::showCosts() {
    const bool ten = ten_ && ten_->getChecked();
    // Both numbers stop at what is left today. With four paid pulls left, the cost shown is four
    // times the price of one, not ten times.
    const int free = pullsLeft(false, kPullsOfTen), paid = pullsLeft(true, kPullsOfTen);
    SetShown(freeCostMark_, ten && free);
    SetShown(freeCost_, ten && free);
    SetText(freeCost_, PYX::FormatTranslated("%d次", free));
    // The cost needs a visible paid_, so a hero whose VIP level grants no paid pulls sees none.
    const bool isForSale = ten && paid && paid_ && paid_->visible();
    SetShown(paidCostMark_, isForSale);
    SetShown(paidCost_, isForSale);
    if (paidCost_) paidCost_->setValue(paid * kLifeSoulPullPrice);
}

/** The points won by a series fly to the label themselves. */
void CHomeLifeSoulLayer::showAmount(int amount, int change) {
    // During a series a gain is left to the flying points, but a loss is taken off the number
    // shown. If the label says 50 while 40 are won and 20 spent, it drops to 30, although the real
    // amount is already 70.
    if (amount_ && (rows_.empty() || change < 0)) {
        amount_->setValue(rows_.empty() ? amount : amount_->value() + change);
        if (change < 0) amount_->blink();
    }
    showWhatCanBeDone();
}

void CHomeLifeSoulLayer::onHomeFuncChanged(HomeMainFuncClassify, HomeFuncEvent event, int value,
                                           int change, const XString&, ValueChangedEvent) {
    switch (event) {
    case Home_BuildingRose:
    case Home_NewDay:
    case Home_LifeSoulChances:
        showWhatCanBeDone();
        break;
    case Home_LifeSoulPull:
        // The result joins the end of the queue before playWaiting runs, so results are kept in
        // the order in which they came.
        waiting_.push_back(LifeSoulPull::of(unsigned(value)));
        playWaiting();
        break;
    case Home_LifeSoulLevel:
        // The value holds the unit above the lowest eight bits and the order within them: 0x0305
        // is unit 3 at order 5. The celebration must come at once, as it counts on the old
        // statistics.
        if (const auto hero = leadHero())
            celebrateOrder(hero->get_EquipableUnit(unsigned(value) >> 8), value & 0xFF);
        showStatisticsSoon();
        showOrder();
        break;
    case Home_LifeSoul:
        showAmount(value, change);
        break;
    default:
        break;
    }
}

void CHomeLifeSoulLayer::onMoneyChanged(MoneyClassify kind, int amount, int change,
                                        ValueChangedEvent) {
    showChangedMoney(money_.get(), ingots_.get(), kind, amount, change);
}

// Actions

/** The button waits for the answer, because a second tap would pay again. */
void CHomeLifeSoulLayer::pull(const Unit& unit, bool ingots) {
    constexpr float kPatience = 3; // seconds
    const auto home = heroSubject<QVHomeSubject>();
    // The wait below starts only if the request was accepted; after a refusal the buttons stay as
    // they are.
    if (!home || !unit || !home->LifeSoul_PushTimes(unit, ingots, ten_ && ten_->getChecked()))
        return;
    awaitAnswerOrRefusal(*this, {this, &CHomeLifeSoulLayer::stopWaiting}, kPatience);
    // Locking is judged again here, once the wait has begun, and in stopWaiting, once it is over.
    lockWhilePlaying();
}

void CHomeLifeSoulLayer::btnTimes(pane::Object*) {
    if (units_) pull(units_->unit(), false);
}

void CHomeLifeSoulLayer::btnVIPTimes(pane::Object*) {
    // Nothing is paid yet: the test only fills turns, which becomes the cost in the question. The
    // pull is requested after the player agrees.
    const auto home = heroSubject<QVHomeSubject>();
    unsigned turns = 0; // each costs an ingot
    const Unit unit = units_ ? units_->unit() : nullptr;
    // If he leaves during the question, the list chooses somebody else.
    if (home && home->LifeSoul_TestPushTimes(unit, true, ten_ && ten_->getChecked(), true, turns))
        askToPay(this, TR("这次拉杆需花费"), turns, {"LifeSoulPull/Value", TR("元宝拉杆")},
                 [this, unit] { pull(unit, true); },
                 {.yes = TR("拉杆"), .picture = "ui/image/icon/item/life_soul.png"});
}

void CHomeLifeSoulLayer::stopWaiting() {
    // The wait has to end first, or lockWhilePlaying would still find the dialog waiting.
    answerCame(*this);
    lockWhilePlaying();
}

void CHomeLifeSoulLayer::btnUpLev(pane::Object*) {
    const auto home = heroSubject<QVHomeSubject>();
    if (home && units_) home->LifeSoul_UpLev(units_->unit());
}

void CHomeLifeSoulLayer::btnOpenEarthSoul(pane::Object*) {
    leaveFor(this, [](CMainGameLayer& display) { display.openEarthSoulDialog(); });
}

void CHomeLifeSoulLayer::btnOpenSkySoul(pane::Object*) {
    leaveFor(this, [](CMainGameLayer& display) { display.openSkySoulDialog(); });
}

void CHomeLifeSoulLayer::chkboxDoAnime(pane::Object*) {
    // The setting is stored inverted, so a ticked box writes "0", which showPullButtons reads as
    // animated. A disabled box writes nothing, so a hero who may not switch keeps the stored
    // choice.
    if (animated_ && animated_->enabled())
        GameConfig::shared()->set_ProfileText(kNotAnimated, animated_->getChecked() ? "0" : "1");
}

} // namespace Hollowmere
