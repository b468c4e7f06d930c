#pragma once

#include "Classes/subject/subject.h"
#include "framework/delegate.h"

namespace Hollowmere {

/** Exchanges ingots for paper money, a limited number of times a day. */
class QVYearnHometown : public QVSubject {
public:
    PYX::MultDelegate<void(QVYearnHometown*, bool lucky)> ExchangeChanged;

    const char* get_SubjectName() const override { return "YearnHometown"; }
    int SerializeXml(XmlNode& node, int load) override;

    int get_CostGold() const;      // ingots for the next exchange
    int get_ExchangeMoney() const; // without the bonus of the home
    int64_t get_WholeMoney() const;
    unsigned get_MaxExchange() const;
    /** Whether the button is enabled. If the player lacks ingots, the exchange tells him. */
    bool IsEnableExchange() const;
    bool MakeExchanged();

    void OnExchanged(uint32_t exchanges, bool lucky);

    uint32_t Exchanges = 0; // exchanges made today
};

} // namespace Hollowmere
