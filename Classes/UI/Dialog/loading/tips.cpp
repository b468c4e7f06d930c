/*
 * Reads the tips from an XML file and picks one at random, translated from the txt attribute of
 * its element.
 */
#include "Classes/UI/Dialog/loading/tips.h"

#include "Classes/att/attributes.h"
#include "framework/data_file.h"

#include <cstdlib>

namespace Hollowmere {

bool Tips::load() {
    return LoadXmlFromFile(document_, "db/tips.xml", true, true);
}

pyx_singlebyte::XString Tips::random() const {
    const auto tips = document_.Elements();
    // Without this return, the modulus below would divide by zero.
    if (tips.empty()) return {};
    return ConvertLanguageString(tips[size_t(lrand48()) % tips.size()]->FindAttribValue("txt"));
}

} // namespace Hollowmere
