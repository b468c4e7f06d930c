#pragma once

#include "Classes/netpkt/Forward.h"
#include "Classes/rules/arena_rules.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

#include <array>

namespace Hollowmere {

struct FightRecordEntry;

/** The hero's progress in the arena. */
class QVAthleticsSubject : public QVSubject {
public:
    enum Event { kNewRank = 0, kSameRank = 1, kOpponentsCame = 2, kHistoryCame = 3 };
    struct Opponent {
        XString Name; // empty: no opponent
        uint32_t Value = 0;
        uint16_t Rank = 0;
        uint16_t Level = 0;
        uint32_t Shown = 0; // number shown beside the name
        uint8_t Look = 0;   // bits 0 to 2 the profession, bits 4 to 7 the sex
    };

    PYX::MultDelegate<void(QVAthleticsSubject*, int event)> AthleticsChanged;

    QVAthleticsSubject();
    ~QVAthleticsSubject() override;
    const char* get_SubjectName() const override { return "Athletics"; }
    int SerializeXml(XmlNode& node, int load) override;
    void FinishSerializeXml() override;

    /** The first opponent has the number 1. */
    bool Challenge(unsigned opponent);
    /** Asks the player before it pays, unless he has switched the question off. */
    bool AddChallengeCount();
    /** Whether the hero's VIP level allows to end the waiting time. */
    bool HasCoolDown() const;
    /** Tells the player when his VIP level doesn't allow to end the waiting time. */
    bool MayCoolDown() const;
    /** Costs an ingot for each minute begun. True without a request when no time is left. */
    bool ResetCoolDown();
    void QueryForward();
    void QueryHistory();

    void FlushRecord(const NetPacket_AthleticsRecord& packet);
    void FlushForward(const NetPacket_AthleticsForward& packet);
    void FlushHistory(const NetPacket_AthleticsHistory& packet);

    uint32_t Rank = 0;
    uint32_t Used = 0;        // challenges today
    uint32_t Bought = 0;      // challenges bought today
    uint64_t CooldownEnd = 0; // seconds since 1970
    uint64_t RewardTime = 0;  // see PYX::WallClock
    std::array<Opponent, kArenaOpponents> Opponents;
    std::vector<FightRecordEntry> History;
};

} // namespace Hollowmere
