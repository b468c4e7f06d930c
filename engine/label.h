#pragma once

#include "engine/canvas.h"
#include "engine/node.h"
#include "engine/tinted.h"

#include <string>
#include <vector>

namespace pane {

enum class HAlign { Left, Center, Right };
enum class VAlign { Top, Center, Bottom };

/** A text. Without dimensions it has its natural size, with a width it wraps, with width and height
 *  it fills a box and the end of a text that does not fit is cut, whatever the alignment. The
 *  content size is correct as soon as a setter returns. */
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
    float fontSize() const { return fontSize_; }
    virtual void setFontSize(float size);
    Size dimensions() const { return dimensions_; }
    virtual void setDimensions(Size dimensions);
    HAlign hAlign() const { return hAlign_; }
    VAlign vAlign() const { return vAlign_; }
    /** Draws a dark outline, for text on pictures of any colour. */
    void setOutlined(bool outlined) { outlined_ = outlined; }
    void draw() override;

private:
    struct Run {
        const Texture* page;
        int quads;
    };
    void measure();
    void makeGlyphs();
    void drawGlyphs(Vec2 offset, Rgba color) const;

    std::string text_, font_;
    float fontSize_ = 0;
    Size dimensions_;
    HAlign hAlign_ = HAlign::Center;
    VAlign vAlign_ = VAlign::Top;
    bool outlined_ = false;
    Size box_; // the box in which the text is aligned
    // Created by the first drawing, so that measuring needs no graphics.
    std::vector<Run> runs_;
    std::vector<Vertex> corners_; // the vertices of all runs, in this node's space
    unsigned glyphAge_ = 0;       // 0 when the vertices must be computed again
    float growth_ = 1;            // the scale for which they were computed
    float lastGrowth_ = 1;        // the scale at the last drawing
};

} // namespace pane
