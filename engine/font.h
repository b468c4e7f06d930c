#pragma once

#include "engine/texture.h"

#include <string>

namespace pane {

class Face;

/** A texture of many characters, white with their shape as alpha. */
class GlyphPage : public Texture {
public:
    static constexpr int kSide = 1024;
    static GlyphPage* create();
    bool init();
    /** Finds room for a picture and puts it there; false when the page is full. `coverage` has a
     *  byte a pixel. */
    bool add(int width, int height, int pitch, const uint8_t* coverage, int& x, int& y);

private:
    int rowTop_ = 0, rowHeight_ = 0, rowEnd_ = 0; // characters stand in rows
};

/** One character at one size, in pixels. */
struct Glyph {
    const GlyphPage* page = nullptr; // null when there is nothing to see
    int x = 0, y = 0;                // in the page, from the top left corner
    int width = 0, height = 0;
    int left = 0, top = 0; // from the pen to the picture's upper left corner, y upward
};

/** A face and, for characters that it lacks, the bundled one. Coloured pictures, which neither has,
 *  become stars. Lengths are in the unit of `size`, and do not depend on the frame. */
class Font {
public:
    /** A font file as a layout names it; the bundled one stands in for what is not found. */
    static const Font& named(const std::string& name);

    float advance(char32_t character, float size) const;
    float ascent(float size) const;
    float lineHeight(float size) const; // whole points
    const Glyph& glyph(char32_t character, float pixelSize) const;

private:
    Face* faceFor(char32_t character) const;
    char32_t drawable(char32_t character) const;

    Face* face_ = nullptr;
    Face* fallback_ = nullptr;
};

/** Changes whenever the glyph pages were emptied: after a lost context, when the frame's scale has
 *  changed, and when they had grown too many. Pictures from an older age are gone. */
unsigned currentGlyphAge();

} // namespace pane
