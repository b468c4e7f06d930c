#pragma once

#include "engine/texture.h"

#include <string>

namespace pane {

class Face;

/** A texture that holds many characters: white, with their shape as alpha. */
class GlyphPage : public Texture {
public:
    static constexpr int kSide = 1024;
    static GlyphPage* create();
    bool init();
    /** Copies a picture into free room of the page; false when the page is full. `coverage` has one
     *  byte for each pixel. */
    bool add(int width, int height, int pitch, const uint8_t* coverage, int& x, int& y);

private:
    int rowTop_ = 0, rowHeight_ = 0, rowEnd_ = 0; // characters are placed in rows
};

/** A character at one size, in pixels. */
struct Glyph {
    const GlyphPage* page = nullptr; // null for a character without a shape
    int x = 0, y = 0;                // position in the page, from the top left corner
    int width = 0, height = 0;
    int left = 0, top = 0; // from the pen to the picture's upper left corner, y upward
};

/** A font face, with the bundled one for characters that it lacks. Emoji, which neither face has,
 *  are shown as stars. Lengths are in the unit of `size` and do not depend on the frame. */
class Font {
public:
    /** A font file by the name that a layout gives; the bundled font replaces a missing one. */
    static const Font& named(const std::string& name);

    float advance(char32_t character, float size) const;
    float ascent(float size) const;
    float lineHeight(float size) const; // rounded to whole points
    const Glyph& glyph(char32_t character, float pixelSize) const;

private:
    Face* faceFor(char32_t character) const;
    char32_t drawable(char32_t character) const;

    Face* face_ = nullptr;
    Face* fallback_ = nullptr;
};

/** Changes whenever the glyph pages were emptied: after a lost context, after a change of the
 *  frame's scale, and when there were too many pages. Glyphs of an older age are invalid. */
unsigned currentGlyphAge();

} // namespace pane
