#include "engine/label.h"

#include "engine/font.h"
#include "engine/loop.h"
#include "engine/text_layout.h"
#include "framework/utf8.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace pane {
namespace {

// From this font size on, the strokes and the outline of outlined text are widened by these
// fractions of the size. More would close the gaps of characters with many strokes.
constexpr float kHeavyFrom = 48, kHeavyStroke = 0.012f, kHeavyOutline = 0.07f;
constexpr Vec2 kAround[] = {{-1, 0},        {1, 0},        {0, -1},       {0, 1},
                            {-0.7f, -0.7f}, {0.7f, -0.7f}, {-0.7f, 0.7f}, {0.7f, 0.7f}};

/** The offset of a text in the free space, for the alignments 0, 1 and 2. */
float lead(int alignment, float space) {
    return space * 0.5f * float(alignment);
}

/** The size at which a node is drawn, if letters of that size are worth having: text in a window
 *  that is larger on tablets. Otherwise 1. */
float growthOf(const Affine& transform) {
    constexpr float kMost = 1.8f; // larger ones are short animations
    const bool upright = transform.b == 0 && transform.c == 0 && transform.a == transform.d;
    return upright && transform.a > 1 && transform.a < kMost ? transform.a : 1;
}

/** The font size for a text in a box of one line: a number that is too long gets smaller letters,
 *  for nobody would see that digits are missing. */
float sizeWithAllDigits(const std::string& text, const std::string& font, float fontSize,
                        Size box) {
    constexpr float kSmallest = 0.6f, kLines = 1.5f;
    const bool oneLine = box.height > 0 && box.height < kLines * lineHeight(font, fontSize);
    if (!oneLine || box.width <= 0) return fontSize;
    const size_t fits = fitLine(text, box.width, font, fontSize).bytes;
    if (text.find_first_of("0123456789", fits) == std::string::npos) return fontSize;
    const float part = box.width / measureText(text, font, fontSize).width;
    return part < kSmallest ? fontSize : std::floor(fontSize * std::min(part, 1.f));
}

/** Moves a node to whole pixels, where letters are sharp, unless it is rotated or scaled otherwise
 *  than its letters. */
Affine onPixels(Affine transform, float growth) {
    const bool upright = transform.b == 0 && transform.c == 0;
    if (!upright || transform.a != growth || transform.d != growth) return transform;
    const View& view = Loop::shared().view();
    const Vec2 origin = view.viewport().origin;
    const float scale = view.scale();
    transform.tx = (std::round(origin.x + transform.tx * scale) - origin.x) / scale;
    transform.ty = (std::round(origin.y + transform.ty * scale) - origin.y) / scale;
    return transform;
}

} // namespace

Label::Label() {
    setAnchor({0.5f, 0.5f});
}

Label* Label::create(const char* text, const char* font, float fontSize, Size dimensions,
                     HAlign hAlign, VAlign vAlign) {
    return pooled<Label>(text, font, fontSize, dimensions, hAlign, vAlign);
}

bool Label::init(const char* text, const char* font, float fontSize, Size dimensions, HAlign hAlign,
                 VAlign vAlign) {
    text_ = text ? text : "";
    font_ = font ? font : "";
    fontSize_ = fontSize;
    dimensions_ = dimensions;
    hAlign_ = hAlign;
    vAlign_ = vAlign;
    measure();
    return true;
}

void Label::setText(const char* text) {
    if (text_ == (text ? text : "")) return;
    text_ = text ? text : "";
    measure();
}

void Label::setFontSize(float size) {
    fontSize_ = size;
    measure();
}

void Label::setDimensions(Size dimensions) {
    dimensions_ = dimensions;
    measure();
}

void Label::measure() {
    glyphAge_ = 0;
    box_ = dimensions_;
    if (box_.width <= 0 || box_.height <= 0) {
        const Size natural = measureText(text_, font_, fontSize_, dimensions_.width);
        if (box_.width <= 0) box_.width = natural.width;
        if (box_.height <= 0) box_.height = natural.height;
    }
    setContentSize(box_);
}

void Label::makeGlyphs() {
    runs_.clear();
    corners_.clear();
    const Font& font = Font::named(font_);
    const float scale = Loop::shared().view().scale() * growth_;
    const float fontSize = sizeWithAllDigits(text_, font_, fontSize_, dimensions_);
    const float height = font.lineHeight(fontSize);
    const std::vector<TextLine> lines = breakLines(text_, font_, fontSize, dimensions_.width);
    const float space = std::max(0.f, box_.height - height * float(lines.size()));
    float top = box_.height - lead(int(vAlign_), space);

    for (const TextLine& line : lines) {
        const float middle = top - height / 2; // a line whose middle is outside is not drawn
        const bool shows = middle > 0 && middle < box_.height;
        const float baseline = std::round((top - font.ascent(fontSize)) * scale);
        float pen = lead(int(hAlign_), box_.width - line.width);
        top -= height;
        if (!shows) continue;
        int step = 0;
        for (int at = line.begin; at < line.end; at += step) {
            const char32_t character =
                PYX::Utf8Decode(std::string_view(text_).substr(at, line.end - at), step);
            const Glyph& glyph = font.glyph(character, fontSize * scale);
            const float left = std::round(pen * scale) + float(glyph.left);
            pen += font.advance(character, fontSize);
            if (!glyph.page) continue;
            if (runs_.empty() || runs_.back().page != glyph.page) runs_.push_back({glyph.page, 0});
            ++runs_.back().quads;
            for (const int up : {0, 1})
                for (const int right : {0, 1}) {
                    const float x = left + float(right * glyph.width);
                    const float y = baseline + float(glyph.top - (1 - up) * glyph.height);
                    corners_.push_back({x / scale,
                                        y / scale,
                                        float(glyph.x + right * glyph.width) / GlyphPage::kSide,
                                        float(glyph.y + (1 - up) * glyph.height) / GlyphPage::kSide,
                                        {}});
                }
        }
    }
}

void Label::drawGlyphs(Vec2 offset, Rgba color) const {
    static std::vector<Vertex> corners; // static, so that its memory is reused by all labels
    corners = corners_;
    for (Vertex& corner : corners) {
        corner.x += offset.x;
        corner.y += offset.y;
        corner.color = color;
    }
    toView(corners.data(), int(corners.size()), onPixels(drawTransform(), growth_));
    const Vertex* next = corners.data();
    for (const Run& run : runs_) {
        Canvas::shared().quads(run.page, next, run.quads);
        next += run.quads * 4;
    }
}

void Label::draw() {
    if (opacity() > 0 && !text_.empty()) {
        // Letters follow when the size is the same as before, not during an animation.
        const float growth = growthOf(drawTransform());
        if (growth == std::exchange(lastGrowth_, growth) && growth != growth_) {
            growth_ = growth;
            glyphAge_ = 0;
        }
        if (const unsigned age = currentGlyphAge(); glyphAge_ != age) {
            makeGlyphs();
            glyphAge_ = age;
        }
        if (outlined_ && fontSize_ >= kHeavyFrom) {
            for (const Vec2 side : kAround)
                drawGlyphs(side * (fontSize_ * kHeavyOutline), {12, 10, 22, opacity()});
            for (const Vec2 side : kAround) drawGlyphs(side * (fontSize_ * kHeavyStroke), tint());
        } else if (outlined_) {
            constexpr Vec2 kRing[] = {{-2, 0},  {2, 0},  {0, -2}, {0, 2},
                                      {-1, -1}, {1, -1}, {-1, 1}, {1, 1}};
            for (const Vec2 side : kRing) drawGlyphs(side, {12, 10, 22, opacity()});
            drawGlyphs({}, tint()); // twice, else the outline shines through thin strokes
        }
        drawGlyphs({}, tint());
    }
    Node::draw();
}

} // namespace pane
