/*
 * Connects the sky-lamp rules to the hero: it feeds the hero's lamps and ingots into the inherited
 * checks, and sends a request when they pass. Requests do not alter the state; FlushCard and
 * FlushLeftTime store what arrives and then notify listeners.
 */
#include "Classes/subject/sky_lamp_subject.h"

#include "Classes/application/messages.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

namespace Hollowmere {

int32_t QVSkylampSubject::lamps() const {
    // Without a hero the count is reported as full, which makes the checks for room fail.
    return Owner ? Owner->get_SingleValue(SingleValue_SkyLamps) : kMostLamps;
}

int32_t QVSkylampSubject::ingots() const {
    return Owner ? Owner->get_Currency(Money_Ingots) : 0;
}

bool QVSkylampSubject::CanFlip() const {
    return MayFlip(lamps());
}

bool QVSkylampSubject::IsFlipable(unsigned card) const {
    return MayFlip(lamps(), card);
}

bool QVSkylampSubject::FlipCard(unsigned card) {
    if (!Owner) return false;
    // Room and turns are tested separately so that each refusal has its own message; IsFlipable
    // then covers the card.
    if (!HasRoom(lamps())) return refuse(TR("天灯已满"));
    if (!IsBelow(Turns, kTurns)) return refuse(TR("吹天灯次数已到上限"));
    return IsFlipable(card) && Request::FlipSkylampCard(int(card));
}

bool QVSkylampSubject::IsBlownable() const {
    return MayBlow(lamps(), ingots());
}

bool QVSkylampSubject::Blown() {
    return HasRoom(lamps()) && CanPayBlow(ingots()) && Request::BlowSkylamp();
}

bool QVSkylampSubject::IsDoubleable() const {
    return MayDouble(lamps(), ingots());
}

bool QVSkylampSubject::OpenDouble() {
    if (!Owner) return false;
    // Comes before the checks of room and price, so an open doubling succeeds even with no ingots
    // left.
    if (Double) return true;
    return HasRoom(lamps()) && ingots() >= kDoublePrice && Request::DoubleSkylamp();
}

void QVSkylampSubject::SynchCard() {
    Request::SkylampCards();
}

void QVSkylampSubject::SynchLeftTime() {
    Request::SkylampTurns();
}

void QVSkylampSubject::FlushCard(const NetPacket_SkylampCard& packet) {
    Blows = int32_t(packet.blows);
    Turns = int32_t(packet.turns);
    Cards = packet.cards;
    Double = packet.doubled != 0;
    // Comes last so that listeners see all four fields of one packet together.
    SkylampChanged(this, kCardsCame);
}

void QVSkylampSubject::FlushLeftTime(const NetPacket_Int& packet) {
    Turns = packet.value;
    SkylampChanged(this, kTurnsCame);
}

} // namespace Hollowmere
