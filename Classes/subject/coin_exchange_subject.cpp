/*
 * Computes the price and the yield of an exchange and checks the limits before it asks the server.
 * The price follows from the exchanges already made, the yield from the hero's level and home, and
 * the daily maximum from his VIP capability. A request leaves Exchanges unchanged; OnExchanged
 * sets it and tells the listeners.
 */
#include "Classes/subject/coin_exchange_subject.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/xml_fields.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/coin_exchange_rules.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/vip.h"

#include <algorithm>

namespace Hollowmere {

int QVYearnHometown::SerializeXml(XmlNode& node, int load) {
    XmlFields(node, load)("EC", Exchanges);
    return 1;
}

int QVYearnHometown::get_CostGold() const {
    // The exchanges made so far are the row of the next price, so the first one uses row 0. The
    // cap keeps a large count from turning negative in the cast to int.
    const int32_t* price =
        RowOrLast(theAtt.HometownCostGold, int(std::min<uint32_t>(Exchanges, INT32_MAX)));
    return Owner && price ? *price : 0;
}

int QVYearnHometown::get_ExchangeMoney() const {
    const int32_t* money =
        Owner ? RowOrLast(theAtt.HometownExchangeCopper, Owner->get_Level()) : nullptr;
    return money ? *money : 0;
}

int64_t QVYearnHometown::get_WholeMoney() const {
    const int64_t money = get_ExchangeMoney();
    const auto home = Owner ? Owner->get_Home() : nullptr;
    return home ? WithHomeBonus(money, *home) : money;
}

unsigned QVYearnHometown::get_MaxExchange() const {
    const VipCapability* vip = VipOf(Owner);
    return vip ? unsigned(vip->HometownExchanges) : 0;
}

bool QVYearnHometown::IsEnableExchange() const {
    // The change is positive: the test is whether the hero can take in the money, not whether he
    // can pay.
    return Exchanges < get_MaxExchange() &&
           Owner->TestChgCurrency(Money_Paper, get_ExchangeMoney(), false);
}

bool QVYearnHometown::MakeExchanged() {
    if (Exchanges >= get_MaxExchange()) return false;
    if (Owner->get_Currency(Money_Ingots) < get_CostGold()) return false;
    // Tests the sum with the home's bonus, and sends the request only if that passes.
    return Owner->TestChgCurrency(Money_Paper, get_WholeMoney(), false) && Request::ExchangeCoins();
}

void QVYearnHometown::OnExchanged(uint32_t exchanges, bool lucky) {
    Exchanges = exchanges;
    ExchangeChanged(this, lucky);
}

} // namespace Hollowmere
