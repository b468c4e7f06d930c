#include "framework/utf8.h"

#include <cstdint>
#include <cstring>

namespace {

constexpr char32_t kNoCharacter = 0xFFFD;

bool IsSurrogate(char32_t point) {
    return point >= 0xD800 && point < 0xE000;
}

void Append(std::string& text, char32_t point) {
    if (point < 0x80) {
        text += char(point);
        return;
    }
    constexpr int kLead[] = {0, 0xC0, 0xE0, 0xF0};
    const int further = point < 0x800 ? 1 : point < 0x10000 ? 2 : 3;
    text += char(kLead[further] | int(point >> 6 * further));
    for (int i = further - 1; i >= 0; --i) text += char(0x80 | (point >> 6 * i & 0x3F));
}

/** The length of the sequence that a lead byte announces; 0 for an invalid lead byte. */
int SequenceLength(uint8_t lead) {
    if (lead < 0x80) return 1;
    if (lead >> 5 == 0b110) return 2;
    if (lead >> 4 == 0b1110) return 3;
    if (lead >> 3 == 0b11110) return 4;
    return 0;
}

/** The length of the complete sequence at the start; 0 when it is incomplete or invalid. */
int CompleteSequence(std::string_view text) {
    const int length = text.empty() ? 0 : SequenceLength(uint8_t(text[0]));
    if (size_t(length) > text.size()) return 0;
    for (int i = 1; i < length; ++i)
        if (uint8_t(text[size_t(i)]) >> 6 != 0b10) return 0;
    return length;
}

} // namespace

const char* _pyxCheckUtf8(const char* text, int length) {
    if (!text) return nullptr;
    std::string_view rest(text, length < 0 ? strlen(text) : size_t(length));
    while (!rest.empty()) {
        const int step = CompleteSequence(rest);
        if (!step) return nullptr;
        rest.remove_prefix(size_t(step));
    }
    return text;
}

int PYX::Utf8Step(std::string_view text) {
    const int length = CompleteSequence(text);
    return length || text.empty() ? length : 1;
}

char32_t PYX::Utf8Decode(std::string_view text, int& step) {
    step = Utf8Step(text);
    if (!CompleteSequence(text)) return kNoCharacter;
    if (step == 1) return char32_t(text[0]);
    char32_t point = uint8_t(text[0]) & (0x7Fu >> step);
    for (int i = 1; i < step; ++i) point = point << 6 | (uint8_t(text[size_t(i)]) & 0x3Fu);
    constexpr char32_t kSmallest[] = {0, 0, 0x80, 0x800, 0x10000};
    return point < kSmallest[step] || IsSurrogate(point) || point > 0x10FFFF ? kNoCharacter : point;
}

std::string PYX::Utf8From(std::u16string_view units) {
    std::string text;
    text.reserve(units.size() * 3);
    for (size_t i = 0; i < units.size(); ++i) {
        char32_t point = units[i];
        if (IsSurrogate(point)) {
            const char16_t low = i + 1 < units.size() ? units[i + 1] : u'\0';
            const bool isPair = point < 0xDC00 && low >= 0xDC00 && low < 0xE000;
            point = isPair ? 0x10000 + ((point - 0xD800) << 10) + (low - 0xDC00) : kNoCharacter;
            i += isPair;
        }
        Append(text, point);
    }
    return text;
}
