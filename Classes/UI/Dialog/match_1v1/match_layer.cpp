/*
 * Runs the tournament screen that the kinds of tournament share: the bracket, the support and look
 * buttons, the gold bar and the pages opened over it. While the screen is shown it is subscribed
 * to the subject; each event redraws, through the _flush methods, the parts that depend on what
 * changed. Buttons check the step first, then open a page and fill it from the subject, or tell
 * the player why not. A step counts as open for support while its flag is negative, and the place
 * of an entrant is his index in Units.
 */
#include "Classes/UI/Dialog/match_1v1/match_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "engine/sprite.h"
#include "framework/translation.h"

#include <algorithm>
#include <optional>

namespace Hollowmere {

namespace {

constexpr int kFirstLook = 81070, kRoundStep = 10; // tags of the buttons; each round has ten tags
constexpr int kUnitsOfBothSides = 81001;           // the next tag belongs to the other side
constexpr int kUnitsOfSide = 8;
constexpr int kLitPlate = 1; // of a button
constexpr pane::Rgb kLoser{150, 158, 168}, kServerColour{194, 212, 218},
    kLosersServer{126, 136, 148};

enum CellTag { kName = 1, kPicture = 2, kOwn = 3, kServer = 4 };

template <class Part>
Part* partOf(pane::Node* cell, CellTag tag) {
    // Null if the cell is missing, lacks the tag or has another type there, so callers must check
    // unless they pass the result to a helper that accepts null.
    return cell ? dynamic_cast<Part*>(NodeUtil::getDeepChildByTag(cell, tag)) : nullptr;
}

/** The knockout that the entrant has lost; none before the results of its match are known. */
std::optional<size_t> lostIn(const QVMatchSubject& match, size_t place) {
    for (size_t round = 0; round < match.Results.size(); ++round) {
        // Opponents are neighbours, and each has a bit in the results. For place 5 the mask is 3
        // << 4, bits 4 and 5. If neither is set, the match is still open; if only bit 4 is set,
        // place 5 has lost.
        const uint32_t winners = match.Results[round], both = 3u << (place & ~size_t(1));
        if (!(winners & both)) return {};
        if (!(winners >> place & 1)) return round;
        // The winner of places 4 and 5 goes on as place 2 of the next round.
        place /= 2;
    }
    // Reached by whoever has won every knockout.
    return {};
}

/** What the next support costs: in the present round, until it has been fought, or else in a later
 *  one. */
XString hintOf(const QVMatchSubject& match) {
    constexpr const char* kRounds[] = {"十六强", "八强", "四强", "决赛"};
    const auto& needed = QVMatchSubject::sm_AnteNeedCostGold;
    constexpr uint32_t kFirst = QVMatchSubject::kFirstKnockout;
    const uint32_t step = match.get_Step();
    // Before the knockouts the step is raised to the first one, so the subtraction cannot wrap and
    // the hint speaks of the first round.
    size_t round = std::max(step, kFirst) - kFirst;
    // Once the flag is no longer negative, this round takes no more support, so the next one
    // counts. This must agree with isSupportTime.
    if (step >= kFirst && match.get_StepFlag() >= 0) ++round;
    if (round >= needed.size()) return TR("比完了，下回再来支持");
    while (round < needed.size() && needed[round] <= match.GoldSpent) ++round;
    // The gold already suffices for all rounds that are left, so there is nothing to ask for.
    if (round >= needed.size()) return " ";
    // If the threshold were 300 and 120 were spent, the hint would ask for 180 more.
    return PYX::FormatTranslated("再消费%d元宝，%s就能支持一位", needed[round] - match.GoldSpent,
                                 TR(kRounds[round]));
}

constexpr const char* kNotPlayedYet = "比赛还未进行，请耐心等待...";

bool notPlayedYet() {
    return refuse(TR(kNotPlayedYet));
}

} // namespace

// The parts and callbacks common to the tournaments; a derived layer joins them to its own with
// with(). The look buttons of successive rounds begin ten tags apart because btnLook works out the
// round from the tag.
const LayoutNeeds MatchLayer::kMatch = NeedsOf<MatchLayer>("")
                                           .part(kUnitsOfBothSides, &MatchLayer::units_)
                                           .part(81020, &MatchLayer::champion_)
                                           .part(81070, &MatchLayer::look1_)
                                           .part(81080, &MatchLayer::look2_)
                                           .part(81090, &MatchLayer::look3_)
                                           .part(81100, &MatchLayer::look4_)
                                           .part(81104, &MatchLayer::enter_)
                                           .part(81106, &MatchLayer::gold_)
                                           .part(81108, &MatchLayer::step_)
                                           .part(81109, &MatchLayer::thresholds_)
                                           .part(81113, &MatchLayer::hint_)
                                           .part(81114, &MatchLayer::fate_)
                                           .part(81115, &MatchLayer::prize_)
                                           .part(81118, &MatchLayer::beforeDraw_)
                                           .part(81119, &MatchLayer::bracket_)
                                           .part(81121, &MatchLayer::rise1_)
                                           .part(81151, &MatchLayer::rise2_)
                                           .part(81161, &MatchLayer::rise3_)
                                           .part(81165, &MatchLayer::rise4_)
                                           .part(81170, &MatchLayer::winners_)
                                           .part(81184, &MatchLayer::prizes_)
                                           .callback("btnRule", &MatchLayer::btnRule)
                                           .callback("btnLook", &MatchLayer::btnLook)
                                           .callback("btnSupport", &MatchLayer::btnSupport)
                                           .callback("btnSelfFight", &MatchLayer::btnSelfFight)
                                           .callback("btnSelfSupport", &MatchLayer::btnSelfSupport)
                                           .callback("btnEnter", &MatchLayer::btnEnter);

bool MatchLayer::initAfterCreate() {
    for (const auto& grid : units_) {
        if (!grid) continue;
        // Emptied first, so that a second call would not double the cells.
        grid->clear();
        for (int place = 0; place < kUnitsOfSide; ++place) {
            auto* cell = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<CMenuTTFLabel>(
                cellTemplate(), grid);
            // The grid then has fewer cells, which _flushTeames tolerates because partOf accepts a
            // null cell.
            if (!cell) break;
            cell->setCallback({this, &MatchLayer::btnMember});
            // The place within the side, 0 to 7, serves as the tag by which _flushTeames finds the
            // cell and unitOf recognises it.
            grid->addUnit(cell, unsigned(place), place, false);
        }
        grid->placeUnits(false);
    }
    for (size_t i = 0; i < prizes_.size(); ++i) SetText(prizes_[i], MatchRules::kPrizes[i]);
    for (size_t i = 0; i < thresholds_.size(); ++i)
        SetText(thresholds_[i], MatchRules::sm_AnteNeedCostGold[i]);
    return true;
}

// Each showing starts without open pages or a selected player. What the subject already knows is
// drawn at once, and a query for fresh data follows.
void MatchLayer::setVisible(bool shown) {
    PlayerMenuLayer::setVisible(shown);
    HideOtherLayer();
    CancelSelect();
    // Dropped before anything else is decided, so that a hidden screen gets no events and a
    // repeated call does not leave two subscriptions.
    subscription_ = {};
    const auto match = shown ? subject() : nullptr;
    if (!match) return;
    subscription_ = match->MatchChanged.subscribe({this, &MatchLayer::OnMatchEventChanged});
    _flushStatus(*match);
    _flushGold(*match);
    _flushTeames(*match);
    _flushRise(*match);
    // Asked after subscribing, so that the change it brings reaches OnMatchEventChanged.
    match->QueryAllMatchUnit();
}

// Events

void MatchLayer::OnMatchEventChanged(QVMatchSubject* match, int event) {
    if (!match) return;
    const uint32_t step = match->get_Step();
    const bool comesOrGoes =
        event == QVMatchSubject::kLoaded || event == QVMatchSubject::kStepChanged;
    // The tournament is over or was called off, so the screen closes itself and must not go on
    // drawing.
    if (comesOrGoes && step == QVMatchSubject::kNoMatch)
        return GameDialogs::shared()->popTopmostUI(this);
    // Requests results that are new, or that were missed during a connection loss.
    if (comesOrGoes && step >= QVMatchSubject::kFirstKnockout) match->QueryAllMatchUnit();
    switch (event) {
    case QVMatchSubject::kLoaded:
        _flushStatus(*match);
        _flushGold(*match);
        _flushAnteUp(*match);
        return _flushRecord(*match);
    case QVMatchSubject::kGoldChanged:
        return _flushGold(*match);
    case QVMatchSubject::kUnitsChanged:
        // New units can bring new results as well, so the names, the lines, the own backings and
        // the champion are all drawn again.
        _flushTeames(*match);
        _flushRise(*match);
        flushPage(kOwnBackings, *match);
        return _flushStatus(*match);
    case QVMatchSubject::kRecordCame:
        // The answer to the query that btnLook sent.
        return _flushWatch(*match);
    case QVMatchSubject::kBacked:
        SetShown(pages_[kSupport].get(), false); // once in each round
        return _flushAnteUp(*match);
    case QVMatchSubject::kStepChanged:
        SetShown(pages_[kSupport].get(), false); // backing is no longer possible
        // The hint depends on the step as well as on the gold, so it has to be renewed although no
        // gold was spent.
        _flushGold(*match);
        _flushRise(*match);
        return _flushStatus(*match);
    }
}

void MatchLayer::_flushStatus(const QVMatchSubject& match) {
    const uint32_t step = match.get_Step();
    if (enter_) {
        enter_->setVisible(step == QVMatchSubject::kEntering);
        enter_->setEnabled(!match.HasEntered);
        enter_->setString(TR(match.HasEntered ? "已报名" : "报名"));
    }
    const bool isDrawn = step >= QVMatchSubject::kFirstKnockout;
    SetShown(beforeDraw_.get(), !isDrawn);
    SetShown(bracket_.get(), isDrawn);
    for (const auto& grid : units_) SetShown(grid.get(), isDrawn);
    // The text is right for two steps only; the next line hides the label in all others.
    SetText(step_, TR(step == QVMatchSubject::kPoints ? "积分比赛中" : "报名中"));
    SetShown(step_.get(), step == QVMatchSubject::kEntering || step == QVMatchSubject::kPoints);
    // Before the end there is none, and the prize takes the place of the champion.
    const auto* champion = step >= QVMatchSubject::kFinished ? match.get_Champion().get() : nullptr;
    SetShown(champion_.get(), champion);
    SetShown(prize_.get(), !champion);
    if (champion) {
        const XString server = serverOf(*champion);
        // Without a server name the line break is left out too.
        SetText(champion_, nameOf(*champion) + (server.IsEmpty() ? server : "\n" + server));
    }
    showChampion(champion);
}

void MatchLayer::_flushGold(const QVMatchSubject& match) {
    constexpr pane::Rgb kReached = text_colors::kGood, kAhead = text_colors::kChosen;
    const auto& needed = QVMatchSubject::sm_AnteNeedCostGold;
    // The bar is full at the last threshold. The conversion to float comes before the
    // multiplication, so a large sum cannot overflow an int.
    if (gold_) gold_->setPercentage(float(match.GoldSpent) * 100 / float(needed.back()));
    for (size_t i = 0; i < needed.size(); ++i)
        if (thresholds_[i])
            thresholds_[i]->setColor(match.GoldSpent >= needed[i] ? kReached : kAhead);
    SetText(hint_, hintOf(match).c_str());
}

void MatchLayer::_flushTeames(const QVMatchSubject& match) {
    for (size_t i = 0; i < match.Units.size(); ++i) {
        // Place 11 is cell 3 of the second side: 11 / 8 = 1 and 11 % 8 = 3.
        CommonGrid* grid = units_[i / kUnitsOfSide].get();
        if (!grid) return;
        const auto& unit = match.Units[i];
        pane::Node* cell = grid->getUnitByTag(int(i % kUnitsOfSide));
        auto* name = partOf<CTTFLabel>(cell, kName);
        auto* picture = partOf<pane::Sprite>(cell, kPicture);
        // An empty place is never the hero's own, since isOwn needs a unit.
        const bool lost = lostIn(match, i).has_value(), own = unit && isOwn(*unit);
        SetText(name, unit ? nameOf(*unit).c_str() : " ");
        if (auto* server = partOf<CTTFLabel>(cell, kServer)) {
            server->setText(unit ? serverOf(*unit).c_str() : "");
            server->setColor(lost && !own ? kLosersServer : kServerColour);
        }
        // Being the hero's own goes before having lost, so he still finds his name after a defeat.
        // The server's colour above follows the same rule.
        if (name) name->setColor(own ? text_colors::kChosen : lost ? kLoser : text_colors::kPlain);
        SetShown(partOf<pane::Node>(cell, kOwn), own);
        SetShown(picture, unit != nullptr);
        if (unit && picture) showEntrant(picture, *unit, !lost);
    }
}

// Lines, buttons, pictures of winners and the hero's fate all follow from the results, so they are
// renewed together. The index is the knockout, from 0 for the first to 3 for the final.
void MatchLayer::_flushRise(const QVMatchSubject& match) {
    flushKnockout(match, 0, rise1_, look1_);
    flushKnockout(match, 1, rise2_, look2_);
    flushKnockout(match, 2, rise3_, look3_);
    flushKnockout(match, 3, rise4_, look4_);
    showWinners(match);
    showFate(match);
}

void MatchLayer::showFate(const QVMatchSubject& match) {
    constexpr const char* kEnds[] = {"止步十六强", "止步八强", "止步四强", "止步决赛"};
    const auto own = std::ranges::find_if(
        match.Units, [this](const auto& unit) { return unit && isOwn(*unit); });
    // This stands if the hero is not among the entrants of the first knockout.
    const char* fate = "没进十六强";
    if (own != match.Units.end()) {
        const auto lost = lostIn(match, size_t(own - match.Units.begin()));
        // The index is the round he lost: 1 gives the text for the last eight. No lost round means
        // that he is still in, or that his match is undecided.
        fate = lost ? kEnds[*lost] : "还在台上";
    }
    const uint32_t step = match.get_Step();
    // The first unit tells whether the entrants have arrived. Without this check a hero who did
    // qualify would read that he did not until they come.
    SetShown(fate_.get(), match.HasEntered && match.Units[0] &&
                              step >= QVMatchSubject::kFirstKnockout &&
                              step < QVMatchSubject::kFinished);
    SetText(fate_, (std::string(ownTitle()) + TR(fate)).c_str());
}

void MatchLayer::showWinners(const QVMatchSubject& match) {
    std::vector<QVMatchSubject::Unit> round(match.Units.begin(), match.Units.end());
    auto next = winners_.begin();
    // Stops before the final, whose winner is shown as the champion.
    for (size_t knockout = 0; knockout + 1 < match.Results.size(); ++knockout) {
        round = MatchRules::Advance(round, match.Results[knockout]);
        for (const auto& winner : round) {
            // The pictures lie in one row for all rounds, 8, 4 and 2 for sixteen entrants. The
            // iterator moves on for an undecided match too, or the later winners would slip into
            // the wrong places.
            pane::Sprite* picture = (next++)->get();
            SetShown(picture, winner != nullptr);
            if (winner && picture) showEntrant(picture, *winner, true);
        }
    }
}

/** A match can be viewed from its round on. While entrants can be backed, its button does that. */
template <size_t units, size_t matches>
void MatchLayer::flushKnockout(const QVMatchSubject& match, size_t round,
                               const std::array<Lines, units>& lines,
                               const std::array<Buttons, matches>& buttons) {
    // Bit i of the results belongs to line i, so the way of a winner lights up and that of a loser
    // does not.
    for (size_t i = 0; i < units; ++i) SetShown(lines[i].get(), match.Results[round] >> i & 1);
    const uint32_t step = QVMatchSubject::kFirstKnockout + uint32_t(round);
    const bool support = isSupportTime(match, step);
    // While support is open, the button appears only if TestAnteUp allows it. After that it
    // appears in any case, to view the match.
    const bool shown = match.get_Step() >= step && (!support || match.TestAnteUp(0));
    for (const Buttons& button : buttons) {
        SetShown(button.get(), shown);
        if (!button) continue;
        button->setString(TR(support ? "支持" : "查"));
        SetShown(NodeUtil::getDeepChildByTag(button.get(), kLitPlate), support);
    }
}

bool MatchLayer::isSupportTime(const QVMatchSubject& match, uint32_t step) const {
    // A step begins with a negative flag, while support is possible; afterwards its matches can
    // only be viewed.
    return match.get_Step() == step && match.get_StepFlag() < 0;
}

// Pages

CommonLayer* MatchLayer::openPage(Page page) {
    HideOtherLayer();
    // A page is made when it is first needed and used again later, so it may still hold old data.
    // Callers that show match data fill it after opening.
    if (!pages_[page]) pages_[page] = makePage(page);
    SetShown(pages_[page].get(), true);
    // May be null if the page could not be made.
    return pages_[page].get();
}

void MatchLayer::HideOtherLayer() {
    for (const auto& page : pages_) SetShown(page.get(), false);
}

void MatchLayer::flushPage(Page page, const QVMatchSubject& match) {
    // Hidden pages are skipped, so a page has to be opened before it is filled. The cast also
    // passes over pages that take no match data.
    auto* shown = dynamic_cast<MatchPage*>(pages_[page].get());
    if (shown && pages_[page]->visible()) shown->SetData(match);
}

void MatchLayer::_flushWatch(const QVMatchSubject& match) {
    // A negative round means that there is no match to show, so both pages that wait for one are
    // closed.
    if (match.Watched.round < 0) {
        notPlayedYet();
        SetShown(pages_[kSupport].get(), false);
        SetShown(pages_[kLook].get(), false);
        return;
    }
    // openPage leaves at most one of the two visible, and only that one is filled.
    flushPage(kSupport, match);
    flushPage(kLook, match);
}

void MatchLayer::_flushRecord(const QVMatchSubject& match) {
    flushPage(kOwnFights, match);
}

void MatchLayer::_flushAnteUp(const QVMatchSubject& match) {
    // A backing changes what TestAnteUp answers, and so which support buttons are shown.
    _flushRise(match);
    flushPage(kOwnBackings, match);
}

void MatchLayer::btnRule(pane::Object*) {
    openPage(kRules);
}

void MatchLayer::btnLook(pane::Object* sender) {
    const auto match = subject();
    const auto* button = dynamic_cast<pane::Node*>(sender);
    // A smaller tag would wrap in the unsigned arithmetic below.
    if (!match || !button || button->tag() < kFirstLook) return;
    // Tag 81092 gives 22, which is round 2 and match 2.
    const auto round = unsigned(button->tag() - kFirstLook) / kRoundStep,
               number = unsigned(button->tag() - kFirstLook) % kRoundStep;
    const uint32_t step = QVMatchSubject::kFirstKnockout + round;
    if (match->get_Step() < step) {
        notPlayedYet();
        return;
    }
    const Page page = isSupportTime(*match, step) ? kSupport : kLook;
    if (!openPage(page)) return;
    // Forgotten before the page is filled, or it would show the previous match until the answer to
    // the query comes.
    match->ForgetMatchRecord();
    flushPage(page, *match);
    match->QueryMatchRecord(round, number);
}

void MatchLayer::btnSupport(pane::Object*) {
    const auto match = subject();
    if (!match) return;
    const uint32_t step = match->get_Step();
    // Before the first knockout this wraps to a huge number, which the comparison with kKnockouts
    // rejects. For that reason isTime has to be tested before round is used as an index.
    const size_t round = step - QVMatchSubject::kFirstKnockout;
    const bool isTime = round < QVMatchSubject::kKnockouts && isSupportTime(*match, step);
    const int missing = isTime ? QVMatchSubject::sm_AnteNeedCostGold[round] - match->GoldSpent : 0;
    // The reasons are tried in a fixed order, so that the player reads the one that applies:
    // already backed, too little gold, level, wrong time, no match chosen.
    if (isTime && match->Backings[round]) {
        refuse(TR("这一轮已经支持过了"));
    } else if (missing > 0) {
        refuse(PYX::FormatTranslated("再消费%d元宝可增加一次支持机会", missing));
    } else if (isTime && !match->TestAnteUp(0)) {
        // An earlier backing and missing gold are ruled out by now, so the refusal is put down to
        // the level.
        refuse(levelRefusal());
    } else if (!isTime) {
        refuse(TR("现在没有可以支持的比赛"));
    } else if (!pages_[kSupport] || match->Watched.round != int32_t(round)) {
        // The page needs a match of the present round; one watched in an earlier round does not
        // count.
        refuse(TR("点台上的“支持”，挑一场"));
    } else {
        openPage(kSupport);
        flushPage(kSupport, *match); // the player may have selected another match
    }
}

void MatchLayer::btnSelfFight(pane::Object*) {
    const auto match = subject();
    if (!match) return;
    // A hero with recorded fights gets the page even if he is not marked as entered. Without
    // fights the message depends on whether he entered.
    if (!match->HasEntered && match->OwnFights.empty()) {
        refuse(notEntered());
        return;
    }
    if (match->OwnFights.empty()) {
        refuse(noFightsYet());
        return;
    }
    openPage(kOwnFights);
    flushPage(kOwnFights, *match);
}

XString MatchLayer::notEntered() const {
    return PYX::FormatTranslated("%s没有报名，没有自己的比赛", ownTitle());
}

XString MatchLayer::noFightsYet() const {
    return TR(kNotPlayedYet);
}

void MatchLayer::btnSelfSupport(pane::Object*) {
    const auto match = subject();
    if (!match) return;
    // Three phases: before the points stage nothing has been played, during it the sixteen are not
    // known yet, and from the first knockout on the page opens.
    if (match->get_Step() < QVMatchSubject::kPoints) {
        notPlayedYet();
        return;
    }
    if (match->get_Step() == QVMatchSubject::kPoints) {
        refuse(TR("请等待积分赛完成，决出16强后方可支持"));
        return;
    }
    openPage(kOwnBackings);
    flushPage(kOwnBackings, *match);
}

void MatchLayer::btnEnter(pane::Object*) {
    const auto hero = leadHero();
    if (!hero) return;
    // The level is checked here first, so a hero below it gets the reason and no entry is sent.
    if (hero->get_Level() < QVMatchSubject::kHeroLevel)
        refuse(levelRefusal());
    else if (const auto match = subject())
        match->Entered();
}

// Entrants

std::array<CommonGrid*, 2> MatchLayer::cardGrids() const {
    return {units_[0].get(), units_[1].get()};
}

int MatchLayer::unitOf(const pane::Node& cell) const {
    for (size_t side = 0; side < units_.size(); ++side)
        if (units_[side] && cell.parent() == units_[side].get())
            return int(side) * kUnitsOfSide + cell.tag();
    // The node is no cell of the bracket; callers have to test for this before they use the result
    // as an index.
    return -1;
}

} // namespace Hollowmere
