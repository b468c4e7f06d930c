#pragma once

#include "engine/node.h"
#include "engine/tinted.h"

#include <string>

namespace pane {

enum class HAlign { Left, Center, Right };
enum class VAlign { Top, Center, Bottom };

/** Text. Without dimensions it has its natural size, with a width it wraps, with both it fills a
 *  box and what does not fit is cut. The content size is right as soon as a setter returns. */
class Label : public Node, public TintedBase {
public:
    Label();
    static Label* create(const char* text, const char* font, float fontSize, Size dimensions = {},
                         HAlign hAlign = HAlign::Center, VAlign vAlign = VAlign::Top);
    virtual bool init(const char* text, const char* font, float fontSize, Size dimensions = {},
                      HAlign hAlign = HAlign::Center, VAlign vAlign = VAlign::Top);

    const std::string& text() const { return text_; }
    virtual void setText(const char* text);
    const std::string& font() const { return font_; }
    void setFont(const char* font);
    float fontSize() const { return fontSize_; }
    virtual void setFontSize(float size);
    Size dimensions() const { return dimensions_; }
    void setDimensions(Size dimensions);
    HAlign hAlign() const { return hAlign_; }
    VAlign vAlign() const { return vAlign_; }
    void setAlignment(HAlign hAlign, VAlign vAlign);
    void draw() override;

private:
    struct Glyph {
        Rect place, source;
        const class GlyphPage* page;
    };
    void layOut();

    std::string text_, font_;
    float fontSize_ = 0;
    Size dimensions_;
    HAlign hAlign_ = HAlign::Center;
    VAlign vAlign_ = VAlign::Top;
    std::vector<Glyph> glyphs_;
    unsigned atlasAge_ = 0; // glyph pages are made anew after a lost context
};

} // namespace pane
