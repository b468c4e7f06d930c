#pragma once

#include "framework/xstring.h"

#include <functional>

namespace Hollowmere {

class CTTFLabel;

/** Writes a number as the label's text. */
using NumberText = std::function<pyx_singlebyte::XString(int)>;
pyx_singlebyte::XString PlainNumber(int number);

/** Counts up to the number, if it has risen, while the label swells for a moment. Null is
 *  ignored. */
void growNumber(CTTFLabel* label, int from, int to, const NumberText& text = PlainNumber);

} // namespace Hollowmere
