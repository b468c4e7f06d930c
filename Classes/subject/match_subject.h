#pragma once

#include "Classes/application/screen_marks.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/rules/match_rules.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

#include <array>

namespace Hollowmere {

/** An entrant of a tournament: a player or a guild. */
struct QVMatchUnit {
    virtual ~QVMatchUnit() = default;
};

/** Common base of both tournaments. In each knockout the hero may back one entrant. */
class QVMatchSubject : public QVSubject, public MatchRules {
public:
    enum Event {
        kLoaded = 0,
        kGoldChanged = 1,
        kUnitsChanged = 2,
        kRecordCame = 3,
        kBacked = 4,
        kStepChanged = 5,
        kThresholdPassed = 6, // the hero can back another entrant
    };
    using Unit = std::shared_ptr<QVMatchUnit>;
    /** A match between two entrants, with its fights. */
    struct Record {
        int32_t round = -1; // negative: no match
        int32_t match = 0;  // index within the round
        std::array<Unit, 2> sides;
        std::vector<FightRecordEntry> fights;
    };

    PYX::MultDelegate<void(QVMatchSubject*, int event)> MatchChanged;

    bool Initialize(QVHeroUnit* owner, uint32_t dirtyBit, QVSubject* parent) override;
    int SerializeXml(XmlNode& node, int load) override;
    /** `gold` is the amount spent since the tournament began, counted by the server. */
    void OnOwnerCostGold(int gold) override;
    /** Shows the mark on the main screen while the tournament is running. */
    void SetAni() override;

    // Requests. They return false, and send nothing, when the action is not allowed.
    virtual bool Entered() = 0;
    bool TestAnteUp(unsigned unit) const;
    virtual bool AnteUp(unsigned unit) = 0;
    /** Backs one of the two entrants of the watched match, if it has arrived and belongs to this
     *  knockout. */
    bool AnteUpWatched(bool second);
    virtual void QueryAllMatchUnit() = 0;
    virtual void QueryMatchRecord(unsigned round, unsigned match) = 0;

    // Messages of the server
    void OnMatchStart();
    void ChangeStep(uint32_t step, int32_t flag);
    /** All entrants, and the winners of each round. */
    void UpdateMatchUnits(uint32_t step, int32_t flag,
                          const std::array<uint32_t, kKnockouts>& results,
                          const std::array<Unit, kUnits>& units);
    void UpdateMatchRecord(Record record);
    /** Called before another match is requested. */
    void ForgetMatchRecord() { Watched = {}; }
    /** `backings` has one byte for each knockout; the first is the lowest. */
    void OnAnteUp(int32_t backings, const XString& text);

    uint32_t get_Step() const { return step_; }
    bool get_Open() const { return step_ >= kEntering && step_ <= kFinal; }
    /** Negative while entrants can be backed. */
    int32_t get_StepFlag() const { return stepFlag_; }
    /** Empty until the tournament is over. */
    const Unit& get_Champion() const { return champion_; }

    int32_t GoldSpent = 0;
    bool HasEntered = false;
    bool ServerFlag = false;                    // the hero's chat messages are marked
    std::vector<FightRecordEntry> OwnFights;    // fights of the hero
    std::array<int32_t, kKnockouts> Backings{}; // 0: no entrant backed in that knockout
    XString BackingText;
    std::array<Unit, kUnits> Units;
    std::array<uint32_t, kKnockouts> Results{}; // bit n: the n-th entrant of that round has won
    Record Watched;

protected:
    QVMatchSubject(EventMark mark, const char* running) : mark_(mark), running_(running) {}

    // The packets of the two tournaments have different data for an entrant.
    template <class Entrant, class Packet>
    void FlushTeamsOf(const Packet& packet) {
        std::array<Unit, kUnits> units;
        if (packet.step >= kFirstKnockout)
            for (size_t i = 0; i < kUnits; ++i)
                units[i] = std::make_shared<Entrant>(packet.units[i]);
        UpdateMatchUnits(packet.step, packet.stepFlag, packet.stageResults, units);
    }
    template <class Entrant, class Packet>
    void FlushRecordOf(const Packet& packet) {
        Record record{packet.match, packet.flag, {}, packet.fights};
        if (packet.match >= 0)
            for (size_t i = 0; i < record.sides.size(); ++i)
                record.sides[i] = std::make_shared<Entrant>(packet.sides[i]);
        UpdateMatchRecord(std::move(record));
    }

private:
    void _clearData();
    void UpdateChampion();

    const EventMark mark_;
    const char* const running_; // text shown while the tournament is running
    uint32_t step_ = kNoMatch;
    int32_t stepFlag_ = 0;
    Unit champion_;
};

} // namespace Hollowmere
