#include "engine/text_layout.h"

#include "engine/font.h"
#include "framework/utf8.h"

#include <algorithm>
#include <cmath>

namespace pane {
namespace {

/** A line may break before and after these: Chinese, Japanese and full-width characters. */
bool isChinese(char32_t character) {
    return character >= 0x2E80;
}

/** Punctuation that never begins a line, and punctuation that never ends one. */
bool isClosing(char32_t character) {
    return std::u32string_view(U"，。！？；：、…）》」』】”’").find(character) !=
           std::u32string_view::npos;
}
bool isOpening(char32_t character) {
    return std::u32string_view(U"（《「『【“‘").find(character) != std::u32string_view::npos;
}

/** Whether a line may end between two characters. */
bool mayBreak(char32_t before, char32_t after) {
    return before == ' ' ||
           ((isChinese(before) || isChinese(after)) && !isOpening(before) && !isClosing(after));
}

struct Line {
    size_t end;  // end of the visible part of the line
    size_t next; // start of the following line
    float width;
};

/** A wrapped line never starts with spaces: they stay at the end of the line before. */
Line lineFrom(std::string_view text, size_t begin, const Font& font, float size, float wrapWidth) {
    constexpr float kRounding = 0.01f;
    Line breakable{begin, begin, 0};
    float pen = 0, inkEnd = 0; // inkEnd is the pen's position before trailing spaces
    size_t inkEndByte = begin;
    char32_t before = 0;
    int step = 0;
    for (size_t at = begin; at < text.size(); at += step) {
        const char32_t character = PYX::Utf8Decode(text.substr(at), step);
        if (character == '\n') return {at - (before == '\r'), at + 1, pen};
        const float end = pen + font.advance(character, size);
        if (character != ' ') {
            if (mayBreak(before, character)) breakable = {inkEndByte, at, inkEnd};
            if (wrapWidth > 0 && end > wrapWidth + kRounding && at > begin)
                return breakable.next > begin ? breakable : Line{at, at, pen};
            inkEnd = end;
            inkEndByte = at + step;
        }
        pen = end;
        before = character;
    }
    return {text.size(), text.size(),
            wrapWidth > 0 ? std::max(inkEnd, std::min(pen, wrapWidth)) : pen};
}

} // namespace

std::vector<TextLine> breakLines(std::string_view text, const std::string& font, float fontSize,
                                 float wrapWidth) {
    const Font& face = Font::named(font);
    std::vector<TextLine> lines;
    for (size_t begin = 0; begin < text.size();) {
        const Line line = lineFrom(text, begin, face, fontSize, wrapWidth);
        lines.push_back({int(begin), int(line.end), std::ceil(line.width)});
        begin = line.next;
    }
    return lines;
}

Size measureText(std::string_view text, const std::string& font, float fontSize, float wrapWidth) {
    Size size;
    const float height = lineHeight(font, fontSize);
    for (const TextLine& line : breakLines(text, font, fontSize, wrapWidth)) {
        size.width = std::max(size.width, line.width);
        size.height += height;
    }
    return size;
}

FittedLine fitLine(std::string_view text, float maxWidth, const std::string& font, float fontSize) {
    if (text.empty()) return {};
    const Line line = lineFrom(text, 0, Font::named(font), fontSize, std::max(maxWidth, 1.f));
    return {int(line.next), {std::ceil(line.width), lineHeight(font, fontSize)}};
}

float lineHeight(const std::string& font, float fontSize) {
    return Font::named(font).lineHeight(fontSize);
}

} // namespace pane
