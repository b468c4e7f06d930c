#include "Classes/subject/guild_war_subject.h"

#include "Classes/netpkt/requests.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/refuse.h"
#include "framework/translation.h"

namespace Hollowmere {

QVGuildWarUnit::QVGuildWarUnit(const GuildWarUnitNetDefine& define)
    : Guild(define.guild), Server(define.server), Flag(define.flag), Level(define.level),
      MemberCount(define.memberCount) {}

bool QVGuildWarSubject::Entered() {
    if (HasEntered || !Owner || Owner->get_Level() < kHeroLevel || !Owner->get_Guild())
        return false;
    if (!Owner->get_Guild()->HasGuild()) return refuse(TR("您还没有加入鬼盟，请加入鬼盟后再来"));
    return Request::EnterGuildWar();
}

bool QVGuildWarSubject::AnteUp(unsigned unit) {
    return TestAnteUp(unit) && Request::BackInGuildWar(int(unit));
}

void QVGuildWarSubject::QueryAllMatchUnit() {
    Request::GuildWarTeams(0u, 0u, Backings);
}

void QVGuildWarSubject::QueryMatchRecord(unsigned round, unsigned match) {
    Request::GuildWarRecord(round, match, Backings);
}

void QVGuildWarSubject::QueryMatchUnitDetail(unsigned unit) {
    if (unit < kUnits) Request::GuildWarMembers(unit, 0u, Backings);
}

void QVGuildWarSubject::FlushTeams(const NetPacket_GuildWar_TeamList& packet) {
    std::array<Unit, kUnits> units;
    if (packet.step >= kFirstKnockout)
        for (size_t i = 0; i < kUnits; ++i)
            units[i] = std::make_shared<QVGuildWarUnit>(packet.units[i]);
    UpdateMatchUnits(packet.step, packet.stepFlag, packet.stageResults, units);
}

void QVGuildWarSubject::FlushRecord(const NetPacket_GuildWar_KnockoutRecord& packet) {
    Record record{packet.match, packet.flag, {}, packet.fights};
    if (packet.match >= 0)
        for (size_t i = 0; i < record.sides.size(); ++i)
            record.sides[i] = std::make_shared<QVGuildWarUnit>(packet.sides[i]);
    UpdateMatchRecord(std::move(record));
}

void QVGuildWarSubject::UpdateMatchGuildMembers(const NetPacket_GuildWar_TeamDetail& packet) {
    detail_ = packet.members.empty() ? nullptr : &packet;
    MatchChanged(this, kMembersCame);
    detail_ = nullptr;
}

} // namespace Hollowmere
