#pragma once

#include "engine/geometry.h"

#include <string>
#include <string_view>
#include <vector>

namespace pane {

struct TextLine {
    int begin, end; // byte offsets in the text
    float width;
};

/** Breaks a text as a label shows it: at line ends, at spaces, and between any two characters of
 *  which one is Chinese, but no line begins with a closing mark or ends with an opening one; a
 *  longer word breaks anywhere. Sizes are whole points, rounded up. Width 0 does not wrap. */
std::vector<TextLine> breakLines(std::string_view text, const std::string& font, float fontSize,
                                 float wrapWidth);
/** Whether one of these lines begins inside a word. */
bool tearsWords(std::string_view text, const std::vector<TextLine>& lines);
Size measureText(std::string_view text, const std::string& font, float fontSize,
                 float wrapWidth = 0);

struct FittedLine {
    int bytes; // at least one character, unless the text is empty
    Size size;
};
/** The part of the text that fits on its first line. */
FittedLine fitLine(std::string_view text, float maxWidth, const std::string& font, float fontSize);

float lineHeight(const std::string& font, float fontSize);

} // namespace pane
