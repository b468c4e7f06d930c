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

/** What both tournaments share. In each knockout the hero may back one entrant. */
class QVMatchSubject : public QVSubject, public MatchRules {
public:
    enum Event {
        kLoaded = 0,
        kGoldChanged = 1,
        kUnitsChanged = 2,
        kRecordCame = 3,
        kBacked = 4,
        kStepChanged = 5,
        kThresholdPassed = 6, // one more can be backed
    };
    using Unit = std::shared_ptr<QVMatchUnit>;
    /** A match of two entrants, and the fights that it had. */
    struct Record {
        int32_t round = -1; // negative: it can't be told yet
        int32_t match = 0;  // within the round
        std::array<Unit, 2> sides;
        std::vector<FightRecordEntry> fights;
    };

    PYX::MultDelegate<void(QVMatchSubject*, int event)> MatchChanged;

    bool Initialize(QVHeroUnit* owner, uint32_t dirtyBit, QVSubject* parent) override;
    int SerializeXml(XmlNode& node, int load) override;
    /** The server has counted what was spent since the tournament began. */
    void OnOwnerCostGold(int gold) override;
    /** The mark on the main screen shows while it runs. */
    void SetAni() override;

    // Requests. False, and nothing is sent, when it is not allowed.
    virtual bool Entered() = 0;
    bool TestAnteUp(unsigned unit) const;
    virtual bool AnteUp(unsigned unit) = 0;
    /** One of the two in the match that is watched, once it has come and if it is of this knockout.
     */
    bool AnteUpWatched(bool second);
    virtual void QueryAllMatchUnit() = 0;
    virtual void QueryMatchRecord(unsigned round, unsigned match) = 0;

    // What the server says
    void OnMatchStart();
    void ChangeStep(uint32_t step, int32_t flag);
    /** All of them, and who won in which round. */
    void UpdateMatchUnits(uint32_t step, int32_t flag,
                          const std::array<uint32_t, kKnockouts>& results,
                          const std::array<Unit, kUnits>& units);
    void UpdateMatchRecord(Record record);
    /** Another one is asked for. */
    void ForgetMatchRecord() { Watched = {}; }
    /** A byte for each knockout, the first one the lowest. */
    void OnAnteUp(int32_t backings, const XString& text);

    uint32_t get_Step() const { return step_; }
    bool get_Open() const { return step_ >= kEntering && step_ <= kFinal; }
    /** Negative while entrants can be backed. */
    int32_t get_StepFlag() const { return stepFlag_; }
    /** Empty until there is one. */
    const Unit& get_Champion() const { return champion_; }

    int32_t GoldSpent = 0;
    bool HasEntered = false;
    bool ServerFlag = false;                    // marks what the hero says in the chat
    std::vector<FightRecordEntry> OwnFights;    // the hero's
    std::array<int32_t, kKnockouts> Backings{}; // 0: nobody in that knockout
    XString BackingText;
    std::array<Unit, kUnits> Units;
    std::array<uint32_t, kKnockouts> Results{}; // bit n: the n-th of that round won
    Record Watched;

protected:
    QVMatchSubject(EventMark mark, const char* running) : mark_(mark), running_(running) {}

    // The packets of both tournaments differ in what they tell of an entrant.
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
    const char* const running_; // what is told when it runs
    uint32_t step_ = kNoMatch;
    int32_t stepFlag_ = 0;
    Unit champion_;
};

} // namespace Hollowmere
