#pragma once

#include "Classes/netpkt/Forward.h"
#include "Classes/rules/sky_lamp_rules.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

namespace Hollowmere {

/** The hero's game for sky lamps, which are his steps in the samsara tower. Without a hero nothing
 *  can be done. */
class QVSkylampSubject : public QVSubject, public SkylampState {
public:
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

private:
    int32_t lamps() const;
    int32_t ingots() const;
};

} // namespace Hollowmere
