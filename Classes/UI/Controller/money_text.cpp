/*
 * Both functions apply one rule and differ only in the largest amount that is still written out in
 * full.
 */
#include "Classes/UI/Controller/money_text.h"

#include "framework/translation.h"

#include <cinttypes>

namespace Hollowmere {

namespace {

pyx_singlebyte::XString shorten(int64_t amount, int64_t longest) {
    // The division drops the remainder, so 129999 gives 12. A negative amount is below either
    // limit and keeps all its digits.
    if (amount > longest) return PYX::FormatTranslated("%d万", int(amount / 10000));
    pyx_singlebyte::XString digits;
    digits.Format("%" PRId64, amount);
    return digits;
}

} // namespace

pyx_singlebyte::XString MoneyConvert(int64_t amount) {
    return shorten(amount, 99999);
}

pyx_singlebyte::XString IconMoneyConvert(int64_t amount) {
    return shorten(amount, 9999);
}

} // namespace Hollowmere
