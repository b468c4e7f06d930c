#pragma once

#include "Classes/att/Forward.h"
#include "Classes/netpkt/Forward.h"
#include "Classes/subject/match_subject.h"

namespace Hollowmere {

struct Match1V1UnitNetDefine;

/** An entrant in the tournament of players. */
struct QVMatchUnit1V1 : QVMatchUnit {
    explicit QVMatchUnit1V1(const Match1V1UnitNetDefine& define);

    XString Name;
    uint8_t Value = 0;
    int16_t Number = 0; // shown beside the name
    uint32_t Extra = 0;
    uint8_t ProfessionAndSex = 0;        // the profession in the high four bits
    const HeroAttribute* Hero = nullptr; // record from which such a hero is created, or null
};

/** The tournament of players. */
class QVMatch1V1Subject : public QVMatchSubject {
public:
    QVMatch1V1Subject() : QVMatchSubject(Mark_Match1V1, "鬼道会进行中") {}
    const char* get_SubjectName() const override { return "Match1V1"; }

    bool Entered() override;
    bool AnteUp(unsigned unit) override;
    void QueryAllMatchUnit() override;
    void QueryMatchRecord(unsigned round, unsigned match) override;

    void FlushTeams(const NetPacket_Match1V1Team& packet);
    void FlushRecord(const NetPacket_Match1V1Record& packet);

    /** Whether the hero's chat messages are shown in a special colour. */
    bool get_MarksChat() const { return ServerFlag; }
};

} // namespace Hollowmere
