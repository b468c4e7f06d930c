/*
 * Sends the hero's requests for the tournament of guilds and passes the server's answers to
 * listeners. The queries send Backings along, and the Flush methods have the base class handle the
 * packets with QVGuildWarUnit as the entry type. Member details are not stored: they can be read
 * only while MatchChanged runs.
 */
#include "Classes/subject/guild_war_subject.h"

#include "Classes/application/messages.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

namespace Hollowmere {

QVGuildWarUnit::QVGuildWarUnit(const GuildWarUnitNetDefine& define)
    : Guild(define.guild), Server(define.server), Flag(define.flag), Level(define.level),
      MemberCount(define.memberCount) {}

bool QVGuildWarSubject::Entered() {
    // These cases fail silently; only a missing guild gives the player a message. The pointer test
    // must precede HasGuild.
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
    FlushTeamsOf<QVGuildWarUnit>(packet);
}

void QVGuildWarSubject::FlushRecord(const NetPacket_GuildWar_KnockoutRecord& packet) {
    FlushRecordOf<QVGuildWarUnit>(packet);
}

void QVGuildWarSubject::UpdateMatchGuildMembers(const NetPacket_GuildWar_TeamDetail& packet) {
    // Points into the caller's packet, so it is cleared after the event. Listeners must copy what
    // they keep.
    detail_ = packet.members.empty() ? nullptr : &packet;
    MatchChanged(this, kMembersCame);
    detail_ = nullptr;
}

} // namespace Hollowmere
