#pragma once

#include "Classes/netpkt/Forward.h"
#include "Classes/subject/match_subject.h"

namespace Hollowmere {

struct GuildWarUnitNetDefine;

/** A guild in the tournament of guilds. */
struct QVGuildWarUnit : QVMatchUnit {
    explicit QVGuildWarUnit(const GuildWarUnitNetDefine& define);

    XString Guild;
    XString Server;
    uint8_t Flag = 0;
    uint32_t Level = 0;
    uint32_t MemberCount = 0;
};

/** The tournament of guilds. */
class QVGuildWarSubject : public QVMatchSubject {
public:
    enum { kMembersCame = kThresholdPassed }; // both events use the same number

    QVGuildWarSubject() : QVMatchSubject(Mark_GuildWar, "巅峰盟战进行中") {}
    const char* get_SubjectName() const override { return "GuildWar"; }

    /** If the hero has no guild, tells the player. */
    bool Entered() override;
    bool AnteUp(unsigned unit) override;
    void QueryAllMatchUnit() override;
    void QueryMatchRecord(unsigned round, unsigned match) override;
    void QueryMatchUnitDetail(unsigned unit);

    void FlushTeams(const NetPacket_GuildWar_TeamList& packet);
    void FlushRecord(const NetPacket_GuildWar_KnockoutRecord& packet);
    void UpdateMatchGuildMembers(const NetPacket_GuildWar_TeamDetail& packet);

    /** The members of a guild, only during kMembersCame; else null, and null without members. */
    const NetPacket_GuildWar_TeamDetail* get_TeamDetail() const { return detail_; }

private:
    const NetPacket_GuildWar_TeamDetail* detail_ = nullptr;
};

} // namespace Hollowmere
