/*
 * Runs the sky-lamp game for the hero: blows, card turns and doubling. Each action checks the
 * owner's lamps and ingots against the stored counters, then sends a request. The counters and
 * cards change only in FlushCard and FlushLeftTime, which notify listeners afterwards.
 */
#include "Classes/subject/skylamp_subject.h"

#include "Classes/netpkt/requests.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/refuse.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

/** A negative number is above every limit. */
bool isBelow(int32_t value, int limit) {
    // As unsigned, -1 becomes 4294967295 and fails the test. The limit must not be negative.
    return uint32_t(value) < uint32_t(limit);
}

} // namespace

bool QVSkylampSubject::hasRoom() const {
    return Owner && isBelow(Owner->get_SingleValue(SingleValue_SkyLamps), kMostLamps);
}

// Uses Owner unchecked, so hasRoom has to be tested before it. With Blows at 0 the price is 0,
// from 1 to 9 it is kBlowPrice, and at 10 blowing is closed.
bool QVSkylampSubject::canPayBlow() const {
    return isBelow(Blows, kMostBlows) &&
           Owner->get_Currency(Money_Ingots) >= (Blows == 0 ? 0 : kBlowPrice);
}

bool QVSkylampSubject::CanFlip() const {
    return hasRoom() && isBelow(Turns, kTurns);
}

bool QVSkylampSubject::IsFlipable(unsigned card) const {
    // The index is tested before the card is read. A card showing 0 can still be turned; only a
    // negative one is gone.
    return CanFlip() && card < Cards.size() && Cards[card] >= 0;
}

bool QVSkylampSubject::FlipCard(unsigned card) {
    if (!Owner) return false;
    if (!hasRoom()) return refuse(TR("天灯已满"));
    if (!isBelow(Turns, kTurns)) return refuse(TR("吹天灯次数已到上限"));
    return IsFlipable(card) && Request::FlipSkylampCard(int(card));
}

bool QVSkylampSubject::IsBlownable() const {
    // At most one card may be gone: {5, -1, 7} allows a blow, {-1, -1, 3} does not.
    return CanFlip() && canPayBlow() &&
           std::count_if(Cards.begin(), Cards.end(), [](int32_t card) { return card < 0; }) <= 1;
}

bool QVSkylampSubject::Blown() {
    return hasRoom() && canPayBlow() && Request::BlowSkylamp();
}

bool QVSkylampSubject::IsDoubleable() const {
    // CanFlip also proves that there is an owner, so it must stand before the currency is read.
    return !Double && CanFlip() && Owner->get_Currency(Money_Ingots) >= kDoublePrice;
}

bool QVSkylampSubject::OpenDouble() {
    if (!Owner) return false;
    if (Double) return true;
    return hasRoom() && Owner->get_Currency(Money_Ingots) >= kDoublePrice &&
           Request::DoubleSkylamp();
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
    SkylampChanged(this, kCardsCame);
}

void QVSkylampSubject::FlushLeftTime(const NetPacket_Int& packet) {
    Turns = packet.value;
    SkylampChanged(this, kTurnsCame);
}

} // namespace Hollowmere
