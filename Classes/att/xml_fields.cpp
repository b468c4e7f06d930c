/*
 * Reads and writes numbers as decimal attribute text, single or in pairs. A zero, or a pair of
 * zeros, is left out when writing, and a missing integer reads as zero.
 */
#include "Classes/att/xml_fields.h"

#include "Classes/att/point_text.h"

#include <cstdio>
#include <cstdlib>
#include <tuple>

namespace Hollowmere {

void XmlFields::Decimal(const char* name, int32_t& value) {
    if (load_) {
        const pyx_singlebyte::XString* text = node_.FindAttrib(name);
        value = text ? atoi(*text) : 0;
    } else if (value) {
        node_.AddAttrib(name).Format("%d", value);
    }
}

void XmlFields::Pair(const char* name, int32_t& first, int32_t& second) {
    if (load_) {
        first = second = 0;
        // The skipped set takes commas, semicolons and blanks: "7; 3" gives 7 and 3, while "7"
        // leaves second at 0.
        if (const pyx_singlebyte::XString* text = node_.FindAttrib(name))
            sscanf(*text, "%d%*[,; \t]%d", &first, &second);
    } else if (first || second) {
        node_.AddAttrib(name).Format("%d; %d", first, second);
    }
}

void XmlFields::Pair(const char* name, float& first, float& second) {
    if (load_) {
        std::tie(first, second) = readNumberPair(node_.FindAttribValue(name));
    } else if (first != 0 || second != 0) {
        char text[130];
        // __ftoa returns the end of its text, where the semicolon replaces the terminator and the
        // second number continues.
        char* end = __ftoa(text, first);
        *end++ = ';';
        __ftoa(end, second);
        node_.AddAttrib(name) = text;
    }
}

} // namespace Hollowmere
