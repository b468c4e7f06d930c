#pragma once

#include "Classes/netpkt/Forward.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

namespace Hollowmere {

/** A card that gives ingots every day for a month. */
class QVMonthlyCardSubject : public QVSubject {
public:
    enum Event { kRefreshed = 0, kCardAdded = 1, kGoldTaken = 2 };

    PYX::MultDelegate<void(QVMonthlyCardSubject*, int event)> MonthlyCardChanged;

    const char* get_SubjectName() const override { return "MonthlyCard"; }
    int SerializeXml(XmlNode& node, int load) override;

    /** Whether the next card can already be bought. */
    bool CanAddCard() const;
    bool TestGetDayGold(bool tip) const;
    bool GetDayGold();
    void GetAll();

    void RefreshAll(const NetPacket_IntInt& packet);
    void RefreshAddCard(const NetPacket_Int& packet);
    void RefreshGetDayGold(const NetPacket_IntInt& packet);

    int32_t DaysLeft = 0;
    int32_t Taken = 0; // whether today's ingots were taken
};

} // namespace Hollowmere
