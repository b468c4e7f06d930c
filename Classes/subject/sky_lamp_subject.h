#pragma once

#include "Classes/netpkt/Forward.h"
#include "Classes/rules/sky_lamp_rules.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

namespace Hollowmere {

/** The hero's sky-lamp game; the lamps are steps in the samsara tower. Without a hero all functions
 *  fail. */
class QVSkylampSubject : public QVSubject, public SkylampState {
public:
    enum Event { kCardsCame = 0, kTurnsCame = 2 };

    PYX::MultDelegate<void(QVSkylampSubject*, int event)> SkylampChanged;

    const char* get_SubjectName() const override { return "Skylamp"; }
    /** There is no document: the cards are requested when the subject is created. */
    int SerializeXml(XmlNode&, int) override { return 1; }
    void FinishSerializeXml() override { SynchCard(); }

    bool CanFlip() const;
    bool IsFlipable(unsigned card) const;
    bool FlipCard(unsigned card);
    bool IsBlownable() const;
    /** Does not check turns and cards: call IsBlownable first. */
    bool Blown();
    bool IsDoubleable() const;
    /** Returns true without a request when doubling is already on. */
    bool OpenDouble();
    void SynchCard();
    void SynchLeftTime();

    void FlushCard(const NetPacket_SkylampCard& packet);
    void FlushLeftTime(const NetPacket_Int& packet);

private:
    int32_t lamps() const;
    int32_t ingots() const;
};

} // namespace Hollowmere
