#include "framework/translation.h"

#include <algorithm>

namespace {

/** Cuts the next conversion off a printf format, "%%" left out; empty after the last one. */
std::string_view NextConversion(std::string_view& format) {
    for (;;) {
        format.remove_prefix(std::min(format.find('%'), format.size()));
        const size_t end = format.find_first_not_of("0123456789$*.'#+- hjlLqtz", 1);
        const std::string_view conversion = format.substr(0, end == format.npos ? end : end + 1);
        format.remove_prefix(conversion.size());
        if (conversion != "%%") return conversion;
    }
}

} // namespace

bool PYX::SameConversions(const char* format, const char* other) {
    std::string_view left = format;
    std::string_view right = other;
    for (;;) {
        const std::string_view conversion = NextConversion(left);
        if (conversion != NextConversion(right)) return false;
        if (conversion.empty()) return true;
    }
}

pyx_singlebyte::XString PYX::FormatTranslated(const char* literal, ...) {
    const char* translation = __language_translate_utf8(literal);
    pyx_singlebyte::XString text;
    va_list arguments;
    va_start(arguments, literal);
    text.FormatV(SameConversions(literal, translation) ? translation : literal, arguments);
    va_end(arguments);
    return text;
}
