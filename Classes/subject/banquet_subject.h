#pragma once

#include "Classes/netpkt/Forward.h"
#include "Classes/rules/banquet_rules.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

namespace Hollowmere {

/** The hero's progress at the banquet. */
class QVDinnerSubject : public QVSubject, public DinnerState {
public:
    PYX::MultDelegate<void(QVDinnerSubject*, int event)> DinnerChanged; // `event` is always 1

    const char* get_SubjectName() const override { return "Dinner"; }
    int SerializeXml(XmlNode& node, int load) override;

    bool FeedNextDish();
    void FeedNextTable();
    /** Restarts the table. The dialog has already asked whether the player wants to pay. */
    void FlushCounter();

    void FlushRecord(const NetPacket_FlushDinner& packet);
};

} // namespace Hollowmere
