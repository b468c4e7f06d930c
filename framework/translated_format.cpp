#include "framework/translation.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <optional>
#include <string>

namespace {

/** Takes the next conversion from a printf format and returns it. Skips "%%"; empty at the end. */
std::string_view NextConversion(std::string_view& format) {
    for (;;) {
        format.remove_prefix(std::min(format.find('%'), format.size()));
        const size_t end = format.find_first_not_of("0123456789$*.'#+- hjlLqtz", 1);
        const std::string_view conversion = format.substr(0, end == format.npos ? end : end + 1);
        format.remove_prefix(conversion.size());
        if (conversion != "%%") return conversion;
    }
}

/** Each argument's conversion without its number; no value where printf would be undefined. */
std::optional<std::map<int, std::string>> ConversionsByArgument(std::string_view format) {
    std::map<int, std::string> conversions;
    bool numbered = false, counted = false;
    for (std::string_view next; !(next = NextConversion(format)).empty();) {
        std::string conversion(next);
        int argument = int(conversions.size()) + 1;
        const size_t dollar = conversion.find('$');
        if (dollar == conversion.npos) {
            counted = true;
        } else {
            numbered = true;
            argument = 0;
            const char* const begin = conversion.data();
            if (std::from_chars(begin + 1, begin + dollar, argument).ptr != begin + dollar)
                return {};
            conversion.erase(1, dollar);
        }
        const bool takesWidth = conversion.find('*') != conversion.npos;
        if ((numbered && (counted || takesWidth)) ||
            conversions.try_emplace(argument, conversion).first->second != conversion)
            return {};
    }
    return conversions;
}

} // namespace

bool PYX::SameConversions(const char* format, const char* other) {
    const auto conversions = ConversionsByArgument(format);
    return conversions && conversions == ConversionsByArgument(other);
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

pyx_singlebyte::XString PYX::FormatGiven(const char* format, const char* pattern, ...) {
    if (!SameConversions(pattern, format)) return format;
    pyx_singlebyte::XString text;
    va_list arguments;
    va_start(arguments, pattern);
    text.FormatV(format, arguments);
    va_end(arguments);
    return text;
}
