#pragma once

#include "Classes/subject/subject.h"
#include "framework/delegate.h"

namespace Hollowmere {

/** Exchanges ingots for paper money, some times a day. */
class QVYearnHometown : public QVSubject {
public:
    PYX::MultDelegate<void(QVYearnHometown*, bool lucky)> ExchangeChanged;

    const char* get_SubjectName() const override { return "YearnHometown"; }
    int SerializeXml(XmlNode& node, int load) override;

    int get_CostGold() const;      // ingots for the next exchange
    int get_ExchangeMoney() const; // without what the home adds
    int64_t get_WholeMoney() const;
    unsigned get_MaxExchange() const;
    /** Whether the button works. The player may still be short of ingots, and is told then. */
    bool IsEnableExchange() const;
    bool MakeExchanged();

    void OnExchanged(uint32_t exchanges, bool lucky);

    uint32_t Exchanges = 0; // made today
};

} // namespace Hollowmere
