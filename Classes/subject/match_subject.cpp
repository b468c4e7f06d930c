/*
 * Keeps the state that both tournaments share: the step, the entrants and results, the hero's
 * backings and the watched match. Server messages and the loaded document overwrite this state,
 * and MatchChanged then tells listeners which part is new. Fields are set before the event is
 * sent, so listeners can read the new values. The tests for backing an entrant rely on the step,
 * so a watched match from another round can't be backed.
 */
#include "Classes/subject/match_subject.h"

#include "Classes/application/messages.h"
#include "Classes/att/xml_fields.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

bool QVMatchSubject::Initialize(QVHeroUnit* owner, uint32_t dirtyBit, QVSubject* parent) {
    _clearData();
    // _clearData leaves this flag alone because it also runs when a new tournament starts, where
    // the flag is to survive; only a new owner resets it.
    ServerFlag = false;
    return QVSubject::Initialize(owner, dirtyBit, parent);
}

void QVMatchSubject::_clearData() {
    GoldSpent = 0;
    HasEntered = false;
    OwnFights.clear();
    Backings = {};
    BackingText.Empty();
    step_ = kNoMatch;
    stepFlag_ = 0;
    Units = {};
    Results = {};
    champion_ = nullptr;
    Watched = {};
}

/** The document contains the tournament's step, which is never written. */
int QVMatchSubject::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    if (load) {
        fields("STE", step_);
        fields("STA", stepFlag_);
    }
    fields("CG", GoldSpent);
    fields("E", HasEntered);
    fields("C", ServerFlag);
    fields("A", BackingText);
    fields("AU", Backings);
    if (!load) {
        for (FightRecordEntry& fight : OwnFights) {
            XmlFields child(*node.AddNode("R"), load);
            child("g", fight.guid);
            child("d", fight.text);
        }
        return 1;
    }
    // Loading again must replace the fights, not append to them. Entries without text are dropped
    // below.
    OwnFights.clear();
    for (int cursor = 0; XmlNode* child = node.FindNextNode(cursor, "R");) {
        FightRecordEntry fight;
        XmlFields(*child, load)("g", fight.guid);
        XmlFields(*child, load)("d", fight.text);
        if (!fight.text.IsEmpty()) OwnFights.push_back(fight);
    }
    MatchChanged(this, kLoaded);
    SetAni();
    return 1;
}

void QVMatchSubject::OnOwnerCostGold(int gold) {
    if (gold <= 0 || gold == GoldSpent) return;
    // This must run before GoldSpent is overwritten. With a threshold of 100, going from 50 to 120
    // passes it, while going from 120 to 150 does not.
    const bool passed = std::ranges::any_of(sm_AnteNeedCostGold, [&](int32_t threshold) {
        return GoldSpent < threshold && threshold <= gold;
    });
    GoldSpent = gold;
    MatchChanged(this, kGoldChanged);
    if (passed) MatchChanged(this, kThresholdPassed);
}

void QVMatchSubject::SetAni() {
    const bool isNew = ShowEventMark(mark_, get_Open());
    // The message needs a newly shown mark, a running tournament and a hero of sufficient level;
    // the mark itself is updated without regard to the level.
    if (isNew && get_Open() && Owner && Owner->get_Level() >= kHeroLevel) inform(TR(running_));
}

bool QVMatchSubject::TestAnteUp(unsigned unit) const {
    return Owner && CanBack(step_, stepFlag_, {Owner->get_Level(), GoldSpent, Backings}, unit);
}

bool QVMatchSubject::AnteUpWatched(bool second) {
    // The round is checked for being negative before it is converted to unsigned. Entrants are
    // numbered in pairs, so the second side of match 3 is entrant 7.
    return Watched.round >= 0 && uint32_t(Watched.round) + kFirstKnockout == step_ &&
           Watched.sides[second] && AnteUp(unsigned(Watched.match) * 2 + second);
}

void QVMatchSubject::OnMatchStart() {
    _clearData();
    // The step is set after the clearing, which resets it to kNoMatch.
    step_ = kEntering;
    MatchChanged(this, kStepChanged);
}

void QVMatchSubject::ChangeStep(uint32_t step, int32_t flag) {
    step_ = step;
    stepFlag_ = flag;
    MatchChanged(this, kStepChanged);
    SetAni();
}

void QVMatchSubject::UpdateMatchUnits(uint32_t step, int32_t flag,
                                      const std::array<uint32_t, kKnockouts>& results,
                                      const std::array<Unit, kUnits>& units) {
    step_ = step;
    stepFlag_ = flag;
    Results = results;
    Units = units;
    UpdateChampion();
    MatchChanged(this, kUnitsChanged);
}

// Starts from the full field and feeds the list left by each round into the next; the first entry
// after the last round is the champion. Units and Results must both be stored before this runs.
void QVMatchSubject::UpdateChampion() {
    std::vector<Unit> round(Units.begin(), Units.end());
    for (const uint32_t winners : Results) round = Advance(round, winners);
    champion_ = round.front();
}

void QVMatchSubject::UpdateMatchRecord(Record record) {
    Watched = std::move(record);
    MatchChanged(this, kRecordCame);
}

void QVMatchSubject::OnAnteUp(int32_t backings, const XString& text) {
    for (size_t i = 0; i < Backings.size(); ++i)
        Backings[i] = int32_t(uint32_t(backings) >> 8 * i & 0xFF);
    BackingText = text;
    MatchChanged(this, kBacked);
}

} // namespace Hollowmere
