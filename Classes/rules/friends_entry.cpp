/*
 * Stores an entry as five comma-separated numbers in one attribute, and reads them back in the
 * same order.
 */
#include "Classes/rules/friends_entry.h"

#include <cstdio>

namespace Hollowmere {

void SocietyAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    if (!load) {
        node.AddAttrib("A").Format("%u,%u,%u,%u,%u", look, flags, level, value, homeLevel);
        return;
    }
    // Numbers missing at the end keep these defaults: "3,1" leaves the level at 1.
    unsigned theLook = 0, theFlags = 0, theLevel = 1, theValue = 0, theHomeLevel = 0;
    sscanf(node.FindAttribValue("A"), "%u,%u,%u,%u,%u", &theLook, &theFlags, &theLevel, &theValue,
           &theHomeLevel);
    *this = {theValue, uint16_t(theLevel), uint8_t(theLook), uint8_t(theHomeLevel),
             uint8_t(theFlags)};
}

} // namespace Hollowmere
