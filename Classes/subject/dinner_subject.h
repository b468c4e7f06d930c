#pragma once

#include "Classes/netpkt/Forward.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

namespace Hollowmere {

/** How far the hero has eaten at the banquet. */
class QVDinnerSubject : public QVSubject {
public:
    static constexpr uint32_t kDishes = 18; // on a table

    PYX::MultDelegate<void(QVDinnerSubject*, int event)> DinnerChanged; // always 1

    const char* get_SubjectName() const override { return "Dinner"; }
    int SerializeXml(XmlNode& node, int load) override;

    void FeedNextDish();
    void FeedNextTable();
    /** Begins the table anew. The dialog has asked whether the player wants to pay. */
    void FlushCounter();

    void FlushRecord(const NetPacket_FlushDinner& packet);

    uint32_t MostDishes = 0; // that were eaten before: so far it goes by itself
    uint32_t Table = 0;
    uint32_t Dishes = 0; // eaten on this table
    uint32_t Resets = 0; // today
};

} // namespace Hollowmere
