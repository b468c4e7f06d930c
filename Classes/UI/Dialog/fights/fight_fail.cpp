/*
 * Builds the screen after a lost fight: a comparison of powers, a piece of advice, and cards that
 * lead to ways of becoming stronger. initAfterCreate makes a general version, which the setters
 * then refine. SetMistake only stores what tellReason will need, and SetMonsterLv is the call that
 * runs tellReason, so the mistake and the recommended power have to be set before it. Advice goes
 * through advise, which writes the tip, sorts the cards again and spreads everything over the
 * pile. A click on a card opens its way and then leaves the fight.
 */
#include "Classes/UI/Dialog/fights/fight_fail.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/game_actions.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/node_corner.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/dungeons/remedy.h"
#include "Classes/UI/Dialog/fights/fight_result_layer.h"
#include "Classes/UI/Dialog/fights/ways_to_strength.h"
#include "Classes/UI/Dialog/guild/guild_popup.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/missions/mission_way.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/battle/fight_config.h"
#include "Classes/rules/level_penalty.h"
#include "Classes/rules/opening_rules.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

#include <algorithm>
#include <vector>

namespace Hollowmere {

namespace {

constexpr float kPowerLeft = 14; // of the own power in its row, beside the recommended one

// An empty text hides the label, so callers pass an empty string to remove a line. A missing label
// is ignored.
void write(CTTFLabel* label, const XString& text) {
    if (!label) return;
    label->setText(text);
    label->setVisible(!text.IsEmpty());
}

} // namespace

const LayoutNeeds FightFail::kNeeds = NeedsOf<FightFail>("ui/config/ui_config_fight_fail.xml")
                                          .part(3, &FightFail::open_)
                                          .part(4, &FightFail::power_)
                                          .part(5, &FightFail::closed_)
                                          .part(6, &FightFail::recommended_)
                                          .part(7, &FightFail::monsters_)
                                          .part(8, &FightFail::comparison_)
                                          .part(9, &FightFail::share_)
                                          .part(10, &FightFail::pile_)
                                          .part(11, &FightFail::powers_)
                                          .part(13, &FightFail::reason_)
                                          .part(14, &FightFail::short_)
                                          .part(15, &FightFail::best_)
                                          .part(9001, &FightFail::speech_)
                                          .part(9002, &FightFail::tip_)
                                          .callback("btnCallback", &FightFail::btnCallback);

bool FightFail::initAfterCreate() {
    // offerWays and spreadPile use the four grids without a test, so the layer cannot exist
    // without them; the other parts are optional.
    if (!best_ || !open_ || !short_ || !closed_) return false;
    const Feature best = BestWay();
    offerWays(best);
    if (KnowsNoWay())
        SetTip(best == Feature::Bag ? TR("这个太凶。\n吃饱穿暖了再来")
                                    : TR("这个太凶。\n先跟着任务长本事"));
    // The height is noted before comparePowers, because that calls spreadPile, which starts from
    // it.
    if (pile_) room_ = pile_->contentSize().height;
    if (const auto hero = leadHero()) {
        ownPower_ = hero->GetFormationFightPower();
        write(power_, PYX::FormatTranslated("当前战力：%d", ownPower_));
    }
    // The place from the layout has to be noted before comparePowers first moves the label.
    if (power_) besideRecommended_ = power_->position();
    comparePowers(false);
    return true;
}

// The index is the distance from the start of kWaysToStrength, so `way` must refer to an element
// of that table and never to a copy. The same index chooses the texts of the card.
template <class Row>
static void addWay(CommonGrid& grid, const WayToStrength& way) {
    auto* row = makeFromLayout<Row>(nullptr);
    if (!row) return;
    const int index = int(&way - kWaysToStrength.data());
    row->show(index);
    grid.addUnit(row, unsigned(grid.units().size()), index, false);
}

// Starts from empty grids each time, so it can be called again whenever another way turns out to
// be the best. Changes made to single cards are lost then and have to follow this call.
void FightFail::offerWays(Feature best) {
    constexpr size_t kExplained = 2; // more texts would be as loud as the best way
    for (CommonGrid* grid : {best_.get(), open_.get(), short_.get(), closed_.get()}) grid->clear();
    const WayToStrength* next = NextWay();
    std::vector<const WayToStrength*> others;
    for (const WayToStrength& one : kWaysToStrength) {
        // A way stays if it is the best one, is of use now, or is the next one to come.
        if (one.feature != best && !one.isOfUse() && &one != next) continue;
        if (hasAllies_ && one.feature == Feature::Formation) continue; // they have one of their own
        // This is asked before the best way is: if that one is still closed, it lands among the
        // closed cards and the middle stays empty.
        if (!IsFeatureOpen(one.feature))
            addWay<FightFailClosed>(*closed_, one);
        else if (one.feature == best)
            addWay<FightFailUnit>(*best_, one);
        else
            others.push_back(&one);
    }
    // Two other ways get full cards with a text; from three on, all of them get short ones.
    for (const WayToStrength* one : others)
        if (others.size() <= kExplained)
            addWay<FightFailUnit>(*open_, *one);
        else
            addWay<FightFailShort>(*short_, *one);
    if (!others.empty()) closed_->clear(); // it would only distract from them
    GridAtt cells = short_->cells();
    // Four cards in three columns would stand as 3 and 1, so they get two columns.
    cells.columns = short_->units().size() == 4 ? 2 : 3; // no card stands alone
    short_->initWithData(cells);
}

/** Without a recommendation, the own power stands in the middle of its row, which is lower then. */
void FightFail::comparePowers(bool compare) {
    constexpr float kRow = 66, kLowRow = 38;
    SetShown(comparison_, compare);
    if (!power_ || !powers_) return;
    // The sizes are copied before the row changes, because the background is adjusted from the old
    // size.
    const pane::Size before = powers_->contentSize(), own = power_->contentSize();
    powers_->setContentSize({before.width, compare ? kRow : kLowRow});
    NodeUtil::updateBgImageSize(powers_, before);
    // The label is taken to rest at 14 from the left and at the full height of the row. In a row
    // 300 wide, a label of 100 by 20 moves by (86, -37).
    const pane::Vec2 toMiddle{(before.width - own.width) / 2 - kPowerLeft,
                              (own.height + kLowRow) / 2 - kRow};
    // Counting from the noted place keeps repeated calls from adding up, and takes back a shift
    // made by compareWith.
    power_->setPosition(besideRecommended_ + (compare ? pane::Vec2{} : toMiddle));
    spreadPile();
}

/** What the player should do now stands in the middle, larger than the rest if there is room. */
void FightFail::spreadPile() {
    constexpr float kBest = 1.5f, kNarrowest = 8, kWidest = 30;
    if (!powers_ || !pile_) return;
    float room = room_;
    // The order of this list is the order on the screen from top to bottom; hidden parts take no
    // room.
    std::vector<pane::Node*> parts{powers_};
    if (reason_ && reason_->visible()) parts.push_back(reason_);
    for (CommonGrid* grid : {best_.get(), open_.get(), short_.get(), closed_.get()}) {
        grid->placeUnits(true);
        grid->setVisible(!grid->units().empty());
        if (grid->visible()) parts.push_back(grid);
    }
    // The middle grid is left out for now, because its height depends on the scale that is chosen
    // from the remaining room.
    for (const pane::Node* part : parts)
        if (part != best_) room -= part->contentSize().height;
    const float height = best_->contentSize().height;
    // With 200 left, four parts and a grid 100 high, 168 are free after the narrowest gaps. That
    // would allow 1.68, so the scale stops at 1.5.
    const float free = room - kNarrowest * float(parts.size());
    best_->setScale(std::clamp(free / height, 1.0f, kBest));
    if (best_->visible()) room -= height * best_->scaleY();
    // In that example 50 remain, which makes gaps of 12.5. If the parts need more than there is,
    // the gap becomes negative and they overlap instead of leaving the pile.
    const float gap = std::min(kWidest, room / float(parts.size()));
    // Room beyond the widest gaps is halved between top and bottom: with 200 left for four parts,
    // the gaps take 120 and the first part starts 40 lower.
    float top = pile_->contentSize().height - (room - gap * float(parts.size())) / 2;
    for (pane::Node* part : parts) {
        const pane::Size size = part->contentSize() * part->scaleY();
        placeCorner(*part, {(pile_->contentSize().width - size.width) / 2, top - size.height});
        top -= size.height + gap;
    }
}

// The bubble disappears together with an empty text. The pointer is read here, so it must not be
// null.
void FightFail::SetTip(const char* text) {
    write(tip_, text);
    SetShown(speech_, *text != 0);
}

// Nothing changes on the screen yet; tellReason decides later whether the mistake is worth naming.
// isSpecial_ keeps it from giving the general advice about positions.
void FightFail::SetMistake(Feature way, const XString& text, Units needy) {
    needy_ = std::move(needy);
    mending_ = way;
    mistake_ = text;
    isSpecial_ = true;
}

void FightFail::SetRecommendFightPower(unsigned power) {
    compareWith(power, PYX::FormatTranslated("推荐战力：%d", int(power)));
    recommendedPower_ = int(power);
}

// recommendedPower_ is left alone here, and tellReason stays silent as long as that is 0.
void FightFail::SetOpponentPower(unsigned power) {
    compareWith(power, PYX::FormatTranslated("对手战力：%d", int(power)));
}

/** The card in the middle. */
static FightFailUnit* bestIn(const CommonGrid& middle) {
    // The middle is empty when the best way is not open yet, so callers have to test for null.
    return middle.units().empty() ? nullptr : dynamic_cast<FightFailUnit*>(middle.units().front());
}

void FightFail::SetFighters(int own, int others) {
    const auto hero = leadHero();
    if (own >= others || !hero) return;
    // The hero is one of the own fighters. With three of them and three buddies, one buddy rests
    // and the formation can be changed; with two buddies everybody already fights, so hiring is
    // the way.
    const bool someRest = int(hero->get_Buddies().size()) >= own;
    offerWays(someRest ? Feature::Formation : kHiring);
    const XString reason = PYX::FormatTranslated("对面%d位，你们才%d位", others, own);
    // The reason can be written only after offerWays, which has just made the card.
    if (FightFailUnit* best = bestIn(*best_)) best->explain(reason);
    spreadPile();
}

/** Whether the hero's guild has nobody else who could fight beside him. */
static bool isWholeGuild(int fighters) {
    // A guild whose Count is 0 is not taken for complete.
    const auto guild = guildOfHero();
    return guild && guild->Count && int(guild->Count) <= fighters;
}

void FightFail::SetAllies(int fighters) {
    constexpr int kTeam = 4;
    // Has to be set before advise, because offerWays then leaves out the hero's own formation.
    hasAllies_ = true;
    if (isWholeGuild(fighters))
        return advise(TR("盟里的人都来了：\n再长几级，下回就赢"), Feature::Missions);
    // Three fighters are told to call one more; with four or more the advice is to bring stronger
    // allies.
    advise(fighters < kTeam ? PYX::FormatTranslated("你们才%d位，它吃得消：\n再叫%d位同盟来",
                                                    fighters, kTeam - fighters)
                            : XString(TR("人齐了，力气还差点：\n换几位厉害的同盟来")),
           Feature::FriendBattles);
}

void FightFail::compareWith(unsigned power, const XString& text) {
    // A power of 0 means that there is nothing to compare: the label, the bar and the higher row
    // all go.
    write(recommended_, power ? text : XString());
    const auto hero = leadHero();
    comparePowers(power && hero);
    if (!power || !hero || !power_ || !share_) return;
    // Equal powers count as enough.
    power_->setColor(ownPower_ < int(power) ? text_colors::kBad : text_colors::kGood);
    // An own power of 800 against 1000 fills the bar to 80.
    share_->setPercentage(100 * float(ownPower_) / float(power));
    if (ownPower_ < int(power)) return;
    // A full bar looks unfinished, because it ends before its row does.
    constexpr float kLower = 17; // to the middle of the row
    SetShown(comparison_, false);
    for (pane::Node* label : {power_.get(), recommended_.get()})
        if (label) label->setPosition(label->position() - pane::Vec2{0, kLower});
}

void FightFail::SetMonsterLv(unsigned level) {
    const auto hero = leadHero();
    // Without a penalty the line about the level of the monsters is hidden.
    const int penalty = hero ? LevelPenalty(int(level), hero->get_Level()) : 0;
    write(monsters_,
          penalty ? PYX::FormatTranslated("怪物等级  %d级\n等级惩罚  %d%%", int(level), penalty)
                  : XString());
    monsterLevel_ = int(level);
    // Comes last, because it reads the level just stored as well as the power and the mistake set
    // earlier.
    tellReason();
}

/** Whether the team is strong enough to win without that mistake, and can mend it. */
bool FightFail::lostByMistake() const {
    constexpr int kNearly = 60; // per cent of the recommended power
    // Named units need a remedy at the forge that fits them. Forging without names needs some lack
    // in the equipment, and another way only has to be open.
    const bool canMend = !needy_.empty() ? FindForgeRemedy(false, needy_).text != nullptr
                         : mending_ == Feature::Forging ? !EquipmentLack().text.IsEmpty()
                                                        : IsFeatureOpen(mending_);
    // Multiplying instead of dividing keeps the limit exact: against 1000, an own power of 600
    // passes and 599 does not.
    return !mistake_.IsEmpty() && canMend && ownPower_ * 100 >= recommendedPower_ * kNearly;
}

/** The words of the keeper and the way in the middle always mean the same. Too low a level comes
 *  before all else, because only levels help against it. */
void FightFail::tellReason() {
    const auto hero = leadHero();
    // Without a recommended power there is no measure, so the general advice stays.
    if (!hero || !open_ || !recommendedPower_) return;
    const int missing = recommendedPower_ - ownPower_;
    if (const int penalty = LevelPenalty(monsterLevel_, hero->get_Level())) {
        // Climbs from the hero's level to the first one without a penalty. The loop relies on
        // LevelPenalty reaching 0 at some higher level.
        int fairLevel = hero->get_Level();
        while (LevelPenalty(monsterLevel_, fairLevel)) ++fairLevel;
        write(reason_, PYX::FormatTranslated("升到%d级再来", fairLevel));
        advise(missing > 0
                   ? PYX::FormatTranslated("等级低，伤害少%d%%，\n战力也还差%d", penalty, missing)
                   : PYX::FormatTranslated("战力够了，差在等级：\n你们的伤害少%d%%", penalty),
               Feature::Missions);
    } else if (KnowsNoWay()) {
        // The tip from initAfterCreate already fits a player who knows no way, so it remains.
        return;
    } else if (lostByMistake()) {
        advise(mistake_, mending_);
        // The card was made anew by advise, so only now can it be told which units it should
        // serve.
        if (FightFailUnit* best = bestIn(*best_)) best->dress(needy_);
    } else if (missing > 0) {
        // A lack found in the team is named together with its own way; otherwise the advice is
        // general and WayToPower chooses the card.
        if (const Lack lack = TeamLack(); !lack.text.IsEmpty())
            advise(PYX::FormatTranslated("战力还差%d：\n%s", missing, lack.text.c_str()), lack.way);
        else
            advise(PYX::FormatTranslated("战力还差%d\n可以通过以下途径提升自己", missing),
                   WayToPower());
    } else if (const Lack lack = EquipmentLack(); !lack.text.IsEmpty()) {
        // From here on the power was sufficient, so the equipment is examined first, then the
        // positions, and luck is what remains.
        advise(PYX::FormatTranslated("战力够了，差在装备：\n%s", lack.text.c_str()), lack.way);
    } else if (!isSpecial_ && FightResultLayer::fighters().size() > 1) {
        // Positions matter only with more than one fighter, and the advice is withheld when a
        // mistake was reported.
        advise(TR("战力够了，差在站位：\n皮厚的站前排，怕疼的站后排"), Feature::Formation);
    } else {
        advise(TR("战力够了，差在运气：\n再长一级，就不用靠它"), Feature::Missions);
    }
}

// The order counts: spreadPile measures the parts, so the tip and the cards have to be finished
// before it.
void FightFail::advise(const XString& text, Feature way) {
    SetTip(text);
    offerWays(way);
    spreadPile();
}

void FightFail::btnCallback(pane::Object*) {
    setVisible(false);
    FightResultLayer::ExitFightScene(this);
}

FightFail* createFightFailLayer(pane::Node* parent) {
    return makeFromLayout<FightFail>(parent);
}

// The rows

const LayoutNeeds FightFailUnit::kNeeds =
    NeedsOf<FightFailUnit>("ui/config/ui_config_fight_fail_unit.xml")
        .part(1, &FightFailUnit::picture_)
        .part(2, &FightFailUnit::title_)
        .part(3, &FightFailUnit::text_);

// Index 2 reads img2, title2 and str2 from the configuration. For the missions these texts are
// only a start and are replaced by the quest that is due.
void FightFailUnit::show(int index) {
    index_ = index;
    if (picture_) replacePicture(*picture_, FightConfig("FightFail/img%d", index));
    write(title_, ConvertLanguageString(FightConfig("FightFail/title%d", index)));
    write(text_, ConvertLanguageString(FightConfig("FightFail/str%d", index)));
    if (kWaysToStrength[index].feature != Feature::Missions) return;
    if (const MissionAttribute* quest = FindQuestAfterDefeat()) {
        // A finished quest only waits for its reward, so the title changes while the text still
        // names the quest.
        if (IsFinished(*quest)) write(title_, TR("去领赏"));
        explain(PYX::FormatTranslated("「%s」", quest->Name.c_str()));
    } else {
        explain(TR("看看今日还能做什么"));
    }
}

// This card has no part for a text, which `write` accepts as a missing label.
const LayoutNeeds FightFailShort::kNeeds =
    NeedsOf<FightFailShort>("ui/config/ui_config_fight_fail_short.xml")
        .part(1, &FightFailShort::picture_)
        .part(2, &FightFailShort::title_);

const LayoutNeeds FightFailClosed::kNeeds =
    NeedsOf<FightFailClosed>("ui/config/ui_config_fight_fail_closed.xml")
        .part(1, &FightFailClosed::picture_)
        .part(2, &FightFailClosed::title_)
        .part(7, &FightFailClosed::opening_);

void FightFailClosed::show(int index) {
    // The shared part comes first, since it stores the index and fills the picture and the title;
    // only the condition for opening is added here.
    FightFailUnit::show(index);
    const Feature feature = kWaysToStrength[index].feature;
    write(opening_, OpeningMission(feature).IsEmpty()
                        ? PYX::FormatTranslated("%d级开放", OpeningLevel(feature))
                        : XString(TR("随任务开放")));
}

void FightFailUnit::explain(const XString& text) {
    write(text_, text);
}

unsigned FightFailUnit::qkOnNativeTouchEvent(pane::Vec2, unsigned event, pane::Touch*) {
    constexpr float kMoment = 0.05f; // the rows stay visible this long while they disappear
    // The grid is hidden by the first click, so a second one during the short delay does nothing.
    if (event == kTouchClick && parent() && parent()->visible()) {
        const WayToStrength& way = kWaysToStrength[index_];
        // A way that is still closed takes the click but leaves the screen as it is. Forging is
        // exempt and goes on to look for a remedy.
        if (way.feature != Feature::Forging && !IsFeatureOpen(way.feature, true)) return 1;
        // If there is a remedy for the units handed over by `dress`, it opens in place of the
        // general way.
        const Remedy dressing = FindForgeRemedy(/* forWeapons */ false, needy_);
        if (CMainGameLayer* screen = mainScreen())
            dressing.text ? dressing.open(*screen) : way.open(*screen);
        parent()->setVisible(false);
        // The target is opened first and the fight is left a moment later, as a separate action on
        // this card.
        runAfter(*this, kMoment,
                 InvokeAction::create([this] { FightResultLayer::ExitFightScene(this); }));
    }
    return event & touchFlags();
}

} // namespace Hollowmere
