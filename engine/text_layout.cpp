#include "engine/text_layout.h"

#include "engine/font.h"
#include "engine/words.h"
#include "framework/utf8.h"

#include <algorithm>
#include <climits>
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

/** Chooses where the lines of a paragraph end. It gets as many lines as when each is as full as
 *  possible, but they rather end after a mark than inside a word. A few lines become about equally
 *  long, so that no single word is left for the last one. */
class Paragraph {
public:
    Paragraph(std::string_view text, size_t begin, size_t end, const Font& font, float size) {
        const std::vector<size_t> words = wordStarts(text.substr(begin, end - begin));
        int step = 0;
        float pen = 0;
        for (size_t at = begin; at < end; at += size_t(step)) {
            const char32_t character = PYX::Utf8Decode(text.substr(at, end - at), step);
            characters_.push_back(
                {character, at, pen, std::ranges::binary_search(words, at - begin)});
            pen += font.advance(character, size);
        }
        characters_.push_back({0, end, pen, true});
    }

    void breakInto(std::vector<TextLine>& lines, float wrapWidth) {
        constexpr int kFew = 4;
        const size_t count = characters_.size() - 1;
        chooseStarts(wrapWidth);
        if (starts_[count].lines <= kFew) {
            evenWidth_ = width(0, count) / float(starts_[count].lines);
            chooseStarts(wrapWidth);
        }
        const size_t first = lines.size();
        for (size_t next = count; next > 0; next = starts_[next].previous)
            lines.insert(lines.begin() + ptrdiff_t(first), line(starts_[next].previous, next));
    }

private:
    struct Character {
        char32_t character;
        size_t at; // byte offset in the text
        float pen; // before it
        bool beginsWord;
    };
    static constexpr int kNever = INT_MAX;
    /** The best way to let a line start at a character. */
    struct Start {
        int lines = kNever; // before it
        float cost = 0;
        size_t previous = 0; // start of the line before
    };

    /** The end without the spaces before the next line. */
    size_t inkEnd(size_t start, size_t next) const {
        while (next > start && characters_[next - 1].character == ' ') --next;
        return next;
    }
    float width(size_t start, size_t next) const {
        return characters_[inkEnd(start, next)].pen - characters_[start].pen;
    }
    TextLine line(size_t start, size_t next) const {
        return {int(characters_[start].at), int(characters_[inkEnd(start, next)].at),
                std::ceil(width(start, next))};
    }

    void chooseStarts(float wrapWidth) {
        const size_t count = characters_.size() - 1;
        starts_.assign(count + 1, {});
        starts_[0].lines = 0;
        for (size_t start = 0; start < count; ++start)
            if (starts_[start].lines != kNever) tryLinesFrom(start, wrapWidth);
    }

    void tryLinesFrom(size_t start, float wrapWidth) {
        const size_t count = characters_.size() - 1;
        size_t fits = start + 1;
        bool breaks = false;
        for (size_t next = start + 1; next <= count; ++next) {
            if (next > start + 1 && tooWide(start, next, wrapWidth)) break;
            fits = next;
            if (next < count &&
                (characters_[next].character == ' ' ||
                 !mayBreak(characters_[next - 1].character, characters_[next].character)))
                continue;
            breaks = true;
            offer(start, next, wrapWidth);
        }
        if (!breaks) offer(start, fits, wrapWidth);
    }
    bool tooWide(size_t start, size_t next, float wrapWidth) const {
        constexpr float kRounding = 0.01f;
        return characters_[next - 1].character != ' ' &&
               characters_[next].pen - characters_[start].pen > wrapWidth + kRounding;
    }

    /** How much the length of a line disturbs. The last one of many lines may be short. */
    float unevenness(float width, bool isLast, float wrapWidth) const {
        constexpr float kUneven = 6, kEmptiness = 3, kLonely = 0.5f, kOneWord = 0.15f;
        const float uneven = (evenWidth_ - width) / wrapWidth, empty = 1 - width / wrapWidth;
        if (evenWidth_ > 0) return kUneven * uneven * uneven;
        if (isLast) return width < kOneWord * wrapWidth ? kLonely : 0;
        return kEmptiness * empty * empty;
    }

    /** Whether the character is a whole word. */
    bool isWord(size_t index) const {
        return characters_[index].beginsWord && characters_[index + 1].beginsWord;
    }
    bool isOneOf(std::u32string_view words, size_t index) const {
        return isWord(index) && words.find(characters_[index].character) != words.npos;
    }

    /** Whether the word before this character counts what follows, such as 一盏 or 那只. */
    bool endsWithCount(size_t next) const {
        constexpr std::u32string_view kNumbers = U"一两三四五六七八九十几这那每哪",
                                      kMeasures = U"个只件根盏条位团把张碗句封双颗道";
        return next >= 2 && characters_[next - 2].beginsWord && !characters_[next - 1].beginsWord &&
               kNumbers.find(characters_[next - 2].character) != kNumbers.npos &&
               kMeasures.find(characters_[next - 1].character) != kMeasures.npos;
    }

    /** How much the end of a line before this character disturbs the reader: not at all after a
     *  mark, most where it tears a word apart. Some words belong to the next one, or to the one
     *  before. Two others of a single character may be a name, which no dictionary has. */
    float disturbance(size_t next) const {
        constexpr std::u32string_view kForward =
            U"不没很太更最再就也都还又别请把被在从向和与或是这那每第一两几可才会能要让给该";
        constexpr std::u32string_view kBackward =
            U"的了着过吗呢吧啊们个只件根盏里上下中外后前边头子得级次天点条些样种位面";
        const char32_t before = characters_[next - 1].character;
        if (before == ' ' || isClosing(before) || isOpening(characters_[next].character)) return 0;
        if (!characters_[next].beginsWord) return 4;
        if ((before >= '0' && before <= '9') || isOneOf(kForward, next - 1) ||
            isOneOf(kBackward, next) || endsWithCount(next))
            return 2;
        const bool mayBeName = isWord(next - 1) && isWord(next) && !isOneOf(kBackward, next - 1) &&
                               !isOneOf(kForward, next);
        return mayBeName ? 1.5f : 1;
    }

    void offer(size_t start, size_t next, float wrapWidth) {
        const bool isLast = next + 1 == characters_.size();
        const float cost = starts_[start].cost + unevenness(width(start, next), isLast, wrapWidth) +
                           (isLast ? 0 : disturbance(next));
        const int lines = starts_[start].lines + 1;
        Start& known = starts_[next];
        if (lines < known.lines || (lines == known.lines && cost < known.cost))
            known = {lines, cost, start};
    }

    std::vector<Character> characters_; // and the end
    std::vector<Start> starts_;         // for each character, and for the end
    float evenWidth_ = 0;               // of a few lines; 0 while their number is not known
};

} // namespace

bool tearsWords(std::string_view text, const std::vector<TextLine>& lines) {
    const std::vector<size_t> words = wordStarts(text);
    return std::ranges::any_of(lines, [&words](const TextLine& line) {
        return line.begin < line.end && !std::ranges::binary_search(words, size_t(line.begin));
    });
}

std::vector<TextLine> breakLines(std::string_view text, const std::string& font, float fontSize,
                                 float wrapWidth) {
    const Font& face = Font::named(font);
    std::vector<TextLine> lines;
    for (size_t begin = 0; begin < text.size();) {
        const Line line = lineFrom(text, begin, face, fontSize, wrapWidth);
        const size_t end = std::min(text.find('\n', begin), text.size());
        if (line.next <= end && line.next < text.size()) { // it wraps
            const bool hasReturn = end < text.size() && text[end - 1] == '\r';
            Paragraph(text, begin, end - hasReturn, face, fontSize).breakInto(lines, wrapWidth);
            begin = end + 1;
            continue;
        }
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
