// Animations in the dialog of the life souls

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/home_souls/life_soul_layer.h"
#include "Classes/UI/Dialog/home_souls/life_soul_reel.h"
#include "Classes/UI/GameControls/await_answer.h"
#include "Classes/UI/GameControls/buddy_icon_ctl.h"
#include "Classes/UI/GameControls/changed_money.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/ready_look.h"
#include "Classes/UI/GameControls/unit_column.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/home_records.h"
#include "Classes/subject/home_subject.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"
#include "engine/texture.h"
#include "framework/translation.h"

#include <algorithm>
#include <cstdlib>
#include <numeric>

namespace Hollowmere {

using pane::Sequence;
using pane::Together;
using pane::Vec2;
namespace ease = pane::ease;

namespace {

constexpr int kFlying = 14999; // tag of all nodes that are removed when the dialog closes
constexpr int kAboveAll = 200;
constexpr float kReelsApart = 0.3f; // seconds between their starts
// Bit i stands for reel i, here and in stopped_ and the masks of matching reels.
constexpr unsigned kAllReels = 7;

int drawBelow(int count) {
    return int(lrand48() % count);
}

// Clears one bit of the three: if 1 is drawn, 7 becomes 5, which is reels 0 and 2.
unsigned anyPair() {
    return kAllReels & ~(1u << drawBelow(LifeSoulPull::kReels));
}

/** A mask of the reels with equal symbols. */
unsigned matching(const std::array<uint8_t, LifeSoulPull::kReels>& ends) {
    // 3 is reels 0 and 1, 6 is reels 1 and 2, 5 is reels 0 and 2; 0 means that all three differ.
    const auto [first, second, third] = ends;
    if (first == second && second == third) return kAllReels;
    return first == second ? 3 : second == third ? 6 : first == third ? 5 : 0;
}

pane::Finite* eased(pane::Span* inner) {
    return pane::Ease::create(inner, ease::sineIn);
}

} // namespace

void CHomeLifeSoulLayer::makeReels() {
    constexpr float kTicks = 50;
    for (size_t i = 0; window_ && i < kReels; ++i) {
        reels_[i] = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<LifeSoulCasinoUnitCtl>(
            "casino_unit", nullptr);
        if (!reels_[i]) return;
        window_->addUnit(reels_[i], unsigned(i), int(i), false);
        reels_[i]->init(kTicks);
        reels_[i]->setRollEndListener({this, &CHomeLifeSoulLayer::onRollEnd});
        // Needs init to have run, since the texture comes from the front symbol that init creates.
        // The copy stays hidden until flyToLegend sends it off in place of the real symbol, which
        // remains in the reel.
        copies_[i] = pane::Sprite::create(reels_[i]->getEndIndexTexture());
        copies_[i]->setVisible(false);
        addChild(copies_[i], kAboveAll);
    }
    if (window_) window_->placeUnits(false);
}

// Centre of the reel in this layer's coordinates, where the copies, cards and points are placed;
// the origin if the reel is missing.
Vec2 CHomeLifeSoulLayer::placeOfReel(size_t reel) const {
    const pane::Node* window = reels_[reel];
    if (!window) return {};
    const pane::Size size = window->contentSize();
    return toLocal(window->toWorld({size.width / 2, size.height / 2}));
}

// Without the check box, turns are animated.
bool CHomeLifeSoulLayer::isStill() const {
    return animated_ && !animated_->getChecked();
}

void CHomeLifeSoulLayer::lockWhilePlaying() {
    const bool free = !isPlaying() && !awaitsAnswer(*this);
    if (free_) free_->setEnabled(free);
    if (lever_) lever_->setEnabled(free);
    if (paid_) paid_->setEnabled(free);
    if (free) showReady(paid_.get(), canPullForIngots());
    showWhatCanBeDone();
    if (raise_) raise_->setEnabled(free);
    for (unsigned i = 0; units_ && i < units_->getUnitCounts(); ++i)
        if (auto* icon = dynamic_cast<BuddyIconCtl*>(units_->getUnit(i))) icon->setEnable(free);
}

/** Symbols that don't match must be different on each reel. */
void CHomeLifeSoulLayer::setEnds(LifeSoulPull turn) {
    constexpr int kCount = LifeSoulPull::kSymbols;
    if (turn.match == LifeSoulPull::kNothing) {
        std::array<uint8_t, kCount> all;
        // A shuffle cut short after kReels swaps: each swap draws from the symbols not yet taken,
        // so the first three are distinct. Sorting them afterwards changes only which reel shows
        // which.
        std::iota(all.begin(), all.end(), uint8_t(0));
        for (size_t i = 0; i < kReels; ++i)
            std::swap(all[i], all[i + size_t(drawBelow(kCount - int(i)))]);
        std::copy_n(all.begin(), kReels, ends_.begin());
        std::ranges::sort(ends_);
        return;
    }
    ends_.fill(turn.symbol);
    // One random reel gets another symbol. The offset runs from 1 to kCount - 1, so it can't come
    // back to turn.symbol: with 7 symbols and symbol 5, the results are 6, 0, 1, 2, 3 or 4.
    if (turn.match == LifeSoulPull::kPair)
        ends_[size_t(drawBelow(kReels))] =
            uint8_t((turn.symbol + 1 + drawBelow(kCount - 1)) % kCount);
}

// A single turn

void CHomeLifeSoulLayer::playWaiting() {
    if (isPlaying() || waiting_.empty()) return;
    const LifeSoulPull next = waiting_.front();
    // Removed before it is played, because playSingle may end at once in onTaught, which calls
    // playWaiting again. With animations off, the waiting turns are thus worked off one inside the
    // other.
    waiting_.erase(waiting_.begin());
    playSingle(next);
}

// Plays one turn whose result is already known: setEnds picks symbols that fit it, the reels roll
// to them, onRollEnd collects the stops and onTaught finishes. turn_ is set before anything else
// because onTaught reads it even when nothing is animated.
void CHomeLifeSoulLayer::playSingle(LifeSoulPull turn) {
    turn_ = turn;
    if (isStill()) return onTaught();
    rolling_ = true;
    stopped_ = 0;
    SetShown(won_.get(), false);
    constexpr unsigned kUntilTheyStop = 6;
    inform(TR("最后一转：对上了就教他一魄，升级另送命魂"), kUntilTheyStop);
    lockWhilePlaying();
    setEnds(turn);
    for (size_t i = 0; i < kReels; ++i)
        if (!reels_[i] || !reels_[i]->setData(ends_[i], float(i) * kReelsApart))
            return onTaught(); // nothing to animate
}

void CHomeLifeSoulLayer::onRollEnd(pane::Node* reel) {
    // The reels may stop in any order; the turn goes on when the third bit is set. This relies on
    // reel tags 0 to 2.
    stopped_ |= 1u << reel->tag();
    if (stopped_ != kAllReels) return;
    const unsigned mask = matching(ends_);
    if (!mask) return onTaught();
    bool first = true;
    // Only the first matching copy reports its arrival, so that onTaught isn't called by each of
    // them.
    for (size_t i = 0; i < kReels; ++i)
        if (mask >> i & 1) flyToLegend(i, std::exchange(first, false));
}

void CHomeLifeSoulLayer::flyToLegend(size_t reel, bool tells) {
    static constexpr Vec2 kWays[kReels][2] = {
        {{800, 1000}, {560, 600}}, {{800, 800}, {560, 450}}, {{800, 400}, {560, 150}}};
    constexpr float kTint = 0.2f, kFlight = 1.5f, kGrowth = 1, kBarelyAny = 0.01f;
    constexpr pane::Rgb kLit{255, 255, 20}, kPlain{255, 255, 255};
    pane::Sprite* copy = copies_[reel];
    const pane::Node* goal = legend_[turn_.symbol];
    const pane::Size size = goal ? goal->contentSize() : pane::Size();
    // Without a legend entry the copy flies a loop back to its own reel, so the sequence still
    // reaches its last step.
    const Vec2 end =
        goal ? toLocal(goal->toWorld({size.width / 2, size.height / 2})) : placeOfReel(reel);
    copy->setTexture(reels_[reel]->getEndIndexTexture());
    copy->setPosition(placeOfReel(reel));
    std::vector<pane::Finite*> steps{pane::show()};
    // Four tints of 0.2 s, then a flight of 1.5 s during which the copy grows for 1 s and shrinks
    // for 0.5 s: onTaught follows about 2.3 s after the start.
    for (const pane::Rgb color : {kLit, kPlain, kLit, kPlain})
        steps.push_back(pane::tintTo(kTint, color));
    auto* way = pane::bezierTo(kFlight, kWays[reel][0], kWays[reel][1], end);
    steps.push_back(Together::create({eased(pane::Ease::create(way, ease::exponentialIn)),
                                      Sequence::create({pane::scaleTo(kGrowth, 1.5f, 1.5f),
                                                        pane::scaleTo(kFlight - kGrowth, 1, 1)})}));
    steps.push_back(tells ? pane::call({this, &CHomeLifeSoulLayer::onTaught})
                          : pane::delay(kBarelyAny));
    copy->run(Sequence::create(steps));
}

/** Called when the single turn has ended. */
void CHomeLifeSoulLayer::onTaught() {
    // Cleared before the controls are updated and the next turn is started. The steps below also
    // serve a turn that is cut short: copies still in flight are stopped and hidden.
    rolling_ = false;
    for (pane::Sprite* copy : copies_) {
        if (!copy) continue;
        copy->stopAllMotions();
        copy->setVisible(false);
    }
    lockWhilePlaying();
    // The level and progress come from the home subject, not from the turn, so the bar shows what
    // the hero has by now.
    if (turn_.match) raiseBar(turn_.symbol);
    playWaiting();
}

/** Fills the bar once for each level, with a limit. */
void CHomeLifeSoulLayer::raiseBar(int soul) {
    constexpr int kMostSteps = 10;
    const auto home = heroSubject<QVHomeSubject>();
    const auto unit = units_ ? units_->unit() : nullptr;
    CProgressTimer* bar = bars_[size_t(soul)];
    if (!home || !unit || !bar) return;
    const QVLifeSoulUnit* souls = FindLifeSouls(home->LifeSouls, unit->GetBuddyIdentify());
    const int level = LifeSoulLevel(souls, soul);
    const float share = LifeSoulProgress(souls, soul);
    int& shown = shownLevels_[size_t(soul)];
    // A rise that is cut off leaves shownLevels_ at the last bar filled, and the new one starts
    // from there.
    bar->stopAllMotions();
    // No new level: the bar only glides to its share. A level below the shown one is taken over at
    // once.
    if (level <= shown) {
        shown = level;
        bar->run(eased(pane::progressTo(1, share)));
        return;
    }
    if (size_t(soul) < theAtt.LifeSoul_BD.size()) {
        const LifeSoulBDAttribute& gain = theAtt.LifeSoul_BD[size_t(soul)];
        constexpr int64_t kMost = 10'000; // the server may send any level
        // Subtracting in 64 bits and capping the result keeps the difference from overflowing int.
        const auto levels = int(std::min(int64_t(level) - shown, kMost));
        home->BDAttChgEvent(gain.Kind, levels * gain.ValuePerLevel);
    }
    // Skips ahead so that at most ten fills are played. From level 2 to 30, shown becomes 20 and
    // the bar fills ten times, in 3 s. The gain above is computed first, as it needs the full
    // difference of 28.
    shown = std::max(shown, level - kMostSteps);
    std::vector<pane::Finite*> steps;
    float from = bar->percentage();
    for (int step = shown; step < level; ++step) {
        // The first fill starts where the bar stands, the later ones at 0. onBarFull counts
        // shownLevels_ up after each, so it equals level when the sequence ends.
        steps.push_back(eased(pane::progressFromTo(0.3f, std::exchange(from, 0.f), 100)));
        steps.push_back(pane::callWithNode({this, &CHomeLifeSoulLayer::onBarFull}));
    }
    steps.push_back(pane::progressFromTo(0.4f, 0, share));
    bar->run(Sequence::create(steps));
    showStatisticsSoon();
}

void CHomeLifeSoulLayer::onBarFull(pane::Node* bar) {
    // The motion passes only the node, so the soul is found by its position in bars_, which shares
    // its index with levels_ and shownLevels_.
    const auto found = std::ranges::find(bars_, bar, &pane::Weak<CProgressTimer>::get);
    if (found == bars_.end()) return;
    const auto soul = size_t(found - bars_.begin());
    ++shownLevels_[soul];
    SetText(levels_[soul], PYX::FormatTranslated("%d级", shownLevels_[soul]));
}

// Series of turns

void CHomeLifeSoulLayer::Push20Times(const NetPacket_LifeSoulPushTimes& packet) {
    // Plays a series of results from the server. Each series adds an entry to rows_, true if it
    // won points, and onRowEnds takes the entries off from the front. A single turn still rolling
    // is finished first.
    if (!visible()) return;
    std::vector<LifeSoulPull> turns;
    int points = 0;
    for (const uint8_t result : packet.results) {
        turns.push_back(LifeSoulPull::of(result));
        points += turns.back().points();
    }
    // Points of the last series may still fly, and would be added to those of this one.
    if (rows_.empty()) removeFlying();
    rows_.push_back(points > 0);
    if (rolling_) onTaught();
    stopWaiting();
    if (won_) won_->setValue(0);

    constexpr size_t kFew = 20;
    const bool few = turns.size() <= kFew;
    // Up to 20 turns take 0.4 s each, longer series 1/15 s each. 20 turns end after 1.61 + 19 *
    // 0.4 = 9.21 s, 100 turns after about 0.27 + 99 / 15 = 6.87 s.
    const float interval = few ? 0.4f : 1 / 15.f, lead = few ? 1.61f : 0.26833335f;
    if (isStill()) {
        flyPoints(points, 0);
        return onRowEnds();
    }
    spinFor(turns, interval);
    // The size becomes a float before 1 is subtracted, so an empty series gives -1 instead of a
    // huge unsigned number.
    const float seconds = lead + (float(turns.size()) - 1) * interval;
    // The clock carries the tag kFlying, so removeFlying also cancels the pending onRowEnds. That
    // is why flying nodes are removed above only while rows_ is empty.
    pane::Node* clock = pane::Node::create();
    addChild(clock, 0, kFlying);
    clock->run(
        Sequence::create({pane::delay(seconds), pane::call({this, &CHomeLifeSoulLayer::onRowEnds}),
                          pane::removeSelf()}));
}

// Schedules the whole series in advance: cards and points are created now with a delay as long as
// the start of their turn, while the reels turn evenly behind them.
void CHomeLifeSoulLayer::spinFor(const std::vector<LifeSoulPull>& turns, float interval) {
    constexpr float kApart = 0.6f; // as long as a symbol jumps; prizes in between fly together
    const float last = (float(turns.size()) - 1) * interval;
    float next = 0;
    int gathered = 0;
    for (size_t i = 0; i < turns.size(); ++i) {
        const LifeSoulPull turn = turns[i];
        const float start = float(i) * interval;
        unsigned mask = turn.match == LifeSoulPull::kPair ? anyPair() : kAllReels;
        // Only the last turn decides where the reels stop, so its cards must match ends_; earlier
        // pairs may use any two reels. This comes before the check below, which skips a turn
        // without prizes.
        if (i + 1 == turns.size()) {
            setEnds(turn);
            mask = matching(ends_);
        }
        gathered += turn.points();
        // Prizes less than kApart after the last flight are added up. At 1/15 s per turn, after a
        // flight at 0 s the wins from 0.07 to 0.53 s leave together at about 0.6 s. The last turn
        // doesn't wait, so no points are left over.
        if (!gathered || (start < next && i + 1 < turns.size())) continue;
        flyPoints(std::exchange(gathered, 0), start);
        next = start + kApart;
        if (turn.match) popSymbols(turn, mask, start);
    }
    for (size_t i = 0; i < kReels; ++i) {
        if (!reels_[i]) continue;
        reels_[i]->setDataInfinite(float(i) * kReelsApart);
        // The delay counts from each reel's own start. For 20 turns last is 7.6, so the reels stop
        // at about 7.3, 7.6 and 7.9 s. A constant turn doesn't call the listener; the clock in
        // Push20Times ends the series.
        reels_[i]->setInfiniteEndIndex(ends_[i], last - kReelsApart);
    }
}

/** The matching symbols jump out of their reels, on cards that hide the turning ones. */
void CHomeLifeSoulLayer::popSymbols(LifeSoulPull turn, unsigned mask, float start) {
    constexpr float kLarge = 1.1f, kRise = 50;
    pane::Texture* picture =
        pane::TextureStore::shared().load(numberedPicture(Picture_LifeSoul, turn.symbol));
    for (size_t i = 0; picture && i < kReels; ++i) {
        if (!(mask >> i & 1)) continue;
        pane::Node* card =
            UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName("life_soul_card", nullptr);
        if (!card) return;
        const pane::Size size = card->contentSize();
        pane::Sprite* symbol = pane::Sprite::create(picture);
        symbol->setPosition({size.width / 2, size.height / 2});
        card->addChild(symbol);
        card->setAnchor({0.5f, 0.5f});
        card->setVisible(false);
        card->setPosition({placeOfReel(i).x, popUpHeight()});
        addChild(card, kAboveAll, kFlying);
        // 0.4 s of growing and 0.2 s of shrinking make up the 0.6 s of kApart, so the cards of one
        // prize are gone when the next ones appear.
        card->run(Sequence::create(
            {pane::delay(start), pane::show(), eased(pane::scaleTo(0.4f, kLarge, kLarge)),
             Together::create({pane::scaleTo(0.2f, 1, 1), pane::moveBy(0.1f, {0, kRise})}),
             pane::hide(), pane::removeSelf()}));
    }
}

/** Points rise from below the middle reel to the sum of the series. */
void CHomeLifeSoulLayer::flyPoints(int points, float start) {
    auto* balloon = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<IconValueCtl>(
        "life_soul_points", nullptr);
    if (!balloon) return;
    balloon->initData(ValueIcon_LifeSoul, points);
    balloon->setValue(points);
    balloon->setVisible(false);
    constexpr float kBelowSymbol = 90;
    const Vec2 from{placeOfReel(1).x, popUpHeight() - kBelowSymbol};
    balloon->setPosition(from);
    addChild(balloon, kAboveAll + 1, kFlying);
    const Vec2 to = won_ ? won_->position() : Vec2{from.x, from.y + 200};
    // The points arrive 0.8 s after their start. onPointsArrive has to come before removeSelf
    // because it reads the value from this node.
    balloon->run(Sequence::create(
        {pane::delay(start), pane::show(), eased(pane::scaleTo(0.4f, 1.9f, 1.9f)),
         Together::create({eased(pane::moveTo(0.4f, to)), pane::scaleTo(0.4f, 1.5f, 1.5f)}),
         pane::hide(), pane::callWithNode({this, &CHomeLifeSoulLayer::onPointsArrive}),
         pane::removeSelf()}));
}

// A little below the top edge of the marker node, or the height of the middle reel if there is no
// marker.
float CHomeLifeSoulLayer::popUpHeight() const {
    constexpr float kBelow = 100;
    return popUpHeight_ ? popUpHeight_->position().y + popUpHeight_->contentSize().height - kBelow
                        : placeOfReel(1).y;
}

/** After the series the amount may have increased by more than the prize. */
void CHomeLifeSoulLayer::onPointsArrive(pane::Node* points) {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home || !amount_) return;
    const int all = int(home->LifeSouls.Amount);
    const int more = static_cast<IconValueCtl*>(points)->value();
    if (won_) {
        won_->setValue(won_->value() + more);
        won_->setVisible(true);
        won_->blink();
    }
    // While a series runs, the amount grows with each arrival but not beyond what the hero owns:
    // 100 shown plus 30 is cut to 120 if he has 120. After the last series it is set to what he
    // owns.
    amount_->setValue(rows_.empty() ? all : std::min(amount_->value() + more, all));
}

void CHomeLifeSoulLayer::onRowEnds() {
    if (rows_.empty()) return;
    const bool won = rows_.front();
    rows_.erase(rows_.begin());
    // The reels are shared by all series, so they stop only after the last one. In a long series
    // this comes before the last points land: with 100 turns the row ends at about 6.87 s and the
    // points arrive at 7.4 s.
    if (rows_.empty()) {
        for (LifeSoulCasinoUnitCtl* reel : reels_)
            if (reel) reel->stop();
        // The hero already owns the points that are still flying, and may have spent them.
        if (const auto home = heroSubject<QVHomeSubject>())
            showAmount(int(home->LifeSouls.Amount), 0);
    }
    if (!won) refuse(TR("衰神附体。。。你什么都没有抽到"));
    lockWhilePlaying();
    playWaiting();
}

// Many nodes carry the same tag, so removal is repeated until none is found.
void CHomeLifeSoulLayer::removeFlying() {
    while (childByTag(kFlying)) removeChildByTag(kFlying);
}

// Both queues are emptied and turn_ is replaced before onTaught runs; otherwise it would start the
// next waiting turn or raise the bar for the interrupted one. stop doesn't call the listener, so
// the reels don't report back here.
void CHomeLifeSoulLayer::endAll() {
    rows_.clear();
    waiting_.clear();
    stopWaiting();
    turn_ = {};
    removeFlying();
    SetShown(won_.get(), false);
    for (LifeSoulCasinoUnitCtl* reel : reels_)
        if (reel) reel->stop();
    onTaught();
}

} // namespace Hollowmere
