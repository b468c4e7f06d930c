#pragma once

#include "Classes/netpkt/Forward.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

#include <array>

namespace Hollowmere {

/** Releasing sky lamps wins steps for the samsara tower: the hero blows them up, and then turns one
 *  of three cards. */
class QVSkylampSubject : public QVSubject {
public:
    static constexpr int kMostLamps = 100, kMostBlows = 10, kTurns = 5;
    static constexpr int kBlowPrice = 20, kDoublePrice = 30; // ingots; the first blow is free
    enum Event { kCardsCame = 0, kTurnsCame = 2 };

    PYX::MultDelegate<void(QVSkylampSubject*, int event)> SkylampChanged;

    const char* get_SubjectName() const override { return "Skylamp"; }
    /** It has no document: it asks for the cards when it is made. */
    int SerializeXml(XmlNode&, int) override { return 1; }
    void FinishSerializeXml() override { SynchCard(); }

    bool CanFlip() const;
    bool IsFlipable(unsigned card) const;
    bool FlipCard(unsigned card);
    bool IsBlownable() const;
    /** Does not look at turns and cards: ask IsBlownable first. */
    bool Blown();
    bool IsDoubleable() const;
    /** True without a request when it is open. */
    bool OpenDouble();
    void SynchCard();
    void SynchLeftTime();

    void FlushCard(const NetPacket_SkylampCard& packet);
    void FlushLeftTime(const NetPacket_Int& packet);

    int32_t Blows = 0;
    int32_t Turns = 0; // used today
    bool Double = false;
    std::array<int32_t, 3> Cards{}; // the lamps that each shows; negative: gone

private:
    bool hasRoom() const;
    bool canPayBlow() const;
};

} // namespace Hollowmere
