/*
 * Adds to the common tournament base what is special to players: their requests, and entrants
 * built from the server's records. The Flush methods pass packets to the base's templates, which
 * create the entrants, store them and announce the change.
 */
#include "Classes/subject/match_1v1_subject.h"

#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/unit/hero_unit.h"

namespace Hollowmere {

// One byte holds two numbers: 0x31 is split into profession 3 and sex 1 to find the hero record.
QVMatchUnit1V1::QVMatchUnit1V1(const Match1V1UnitNetDefine& define)
    : Name(define.name), Value(define.value), Number(define.number), Extra(uint32_t(define.extra)),
      ProfessionAndSex(define.professionAndSex),
      Hero(theAtt.FindHero(define.professionAndSex >> 4, define.professionAndSex & 15)) {}

bool QVMatch1V1Subject::Entered() {
    // The request is the last condition, so it is sent only if the others hold. HasEntered is not
    // set here.
    return !HasEntered && Owner && Owner->get_Level() >= kHeroLevel && Request::EnterMatch();
}

bool QVMatch1V1Subject::AnteUp(unsigned unit) {
    return TestAnteUp(unit) && Request::BackInMatch(int(unit));
}

void QVMatch1V1Subject::QueryAllMatchUnit() {
    Request::MatchTeams();
}

void QVMatch1V1Subject::QueryMatchRecord(unsigned round, unsigned match) {
    // Round and match share one number, the round in the higher byte: round 2, match 5 gives
    // 0x0205, which is 517.
    Request::MatchRecord(int((round & 0xFF) << 8 | (match & 0xFF)));
}

void QVMatch1V1Subject::FlushTeams(const NetPacket_Match1V1Team& packet) {
    FlushTeamsOf<QVMatchUnit1V1>(packet);
}

void QVMatch1V1Subject::FlushRecord(const NetPacket_Match1V1Record& packet) {
    FlushRecordOf<QVMatchUnit1V1>(packet);
}

} // namespace Hollowmere
