#include "engine/font.h"

#include "engine/canvas.h"
#include "engine/file_utils.h"
#include "engine/gl_state.h"
#include "engine/loop.h"
#include "framework/log.h"

#include <GLES2/gl2.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_OUTLINE_H

#include <algorithm>
#include <cmath>
#include <memory>
#include <unordered_map>

namespace pane {

/** A font file. It remembers the width of each character, as a fraction of the font size, and where
 *  its picture is. */
class Face {
public:
    Face(FT_Face face, ByteArray* file) : face_(face), file_(file) {}

    FT_Face get() const { return face_; }
    bool has(char32_t character) const { return FT_Get_Char_Index(face_, character) != 0; }

    float advance(char32_t character) {
        const auto [place, isNew] = advances_.try_emplace(character, 0.f);
        if (isNew) {
            FT_Fixed units = 0;
            FT_Get_Advance(face_, FT_Get_Char_Index(face_, character), FT_LOAD_NO_SCALE, &units);
            place->second = float(units) / float(face_->units_per_EM);
        }
        return place->second;
    }

    const Glyph& glyph(char32_t character, float pixelSize);
    void forgetGlyphs() { glyphs_.clear(); }

private:
    FT_Face face_;
    FileBytes file_; // the face reads from these bytes
    std::unordered_map<char32_t, float> advances_;
    std::unordered_map<uint32_t, Glyph> glyphs_;
};

namespace {

constexpr char kBundledFont[] = "font/default.ttf";
constexpr size_t kMostPages = 16;
constexpr float kLargestGlyph = 500; // pixels

/** All fonts that were opened and all characters that were drawn, for the whole run. */
struct Library {
    FT_Library freeType = nullptr;
    std::unordered_map<std::string, std::unique_ptr<Face>> faces; // null for a file that is no font
    std::unordered_map<std::string, Font> fonts;

    std::vector<Own<GlyphPage>> pages;
    unsigned age = 1;
    unsigned contextAge = 0;
    float scale = 0;

    Library() { FT_Init_FreeType(&freeType); }

    Face* open(const std::string& path) {
        const auto [place, isNew] = faces.try_emplace(path);
        if (!isNew) return place->second.get();
        ByteArray* file = FileUtils::sharedFileUtils()->getFileData(path.c_str(), "rb", true);
        if (!file) return nullptr;
        FT_Face face = nullptr;
        if (FT_New_Memory_Face(freeType, file->data(), FT_Long(file->length()), 0, &face) ||
            !FT_IS_SCALABLE(face)) {
            PYX::Log("Not a font: \"%s\"", path.c_str());
            file->release();
            return nullptr;
        }
        place->second = std::make_unique<Face>(face, file);
        return place->second.get();
    }
};

Library& library() {
    static Library& instance = *new Library; // never destroyed: static objects may contain labels
    return instance;
}

/** White texels with alpha 0: the edge of a character may fade in alpha only, not in colour. */
std::vector<uint8_t> whiteTexels(int count) {
    std::vector<uint8_t> texels(size_t(count) * 2, 0);
    for (int i = 0; i < count; ++i) texels[size_t(i) * 2] = 255;
    return texels;
}

/** Turns a character by half, so that it stands where it stood before. */
void turn(FT_GlyphSlot slot) {
    const FT_Matrix half{-0x10000, 0, 0, -0x10000};
    FT_BBox box;
    FT_Outline_Get_CBox(&slot->outline, &box);
    FT_Outline_Transform(&slot->outline, &half);
    FT_Outline_Translate(&slot->outline, slot->advance.x, box.yMin + box.yMax);
}

/** Widens the strokes a little to both sides: those of the usual font are thin on a dark screen. */
void strengthen(FT_GlyphSlot slot, float pixelSize) {
    constexpr float kWider = 0.024f; // of the size
    const auto wider = FT_Pos(pixelSize * kWider * 64);
    FT_Outline_Embolden(&slot->outline, wider);
    FT_Outline_Translate(&slot->outline, -wider / 2, -wider / 2);
}

Glyph drawGlyph(FT_Face face, unsigned index, float pixelSize, bool turned) {
    FT_Set_Char_Size(face, 0, FT_F26Dot6(pixelSize * 64), 0, 0);
    if (FT_Load_Glyph(face, index, FT_LOAD_TARGET_LIGHT)) return {};
    const FT_GlyphSlot slot = face->glyph;
    if (turned) turn(slot);
    if (!(face->style_flags & FT_STYLE_FLAG_BOLD)) strengthen(slot, pixelSize);
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_LIGHT)) return {};
    const FT_Bitmap& bitmap = slot->bitmap;
    Glyph glyph{nullptr,         0, 0, int(bitmap.width), int(bitmap.rows), slot->bitmap_left,
                slot->bitmap_top};
    if (bitmap.width == 0 || bitmap.rows == 0 || bitmap.pixel_mode != FT_PIXEL_MODE_GRAY)
        return glyph;
    auto& pages = library().pages;
    const auto add = [&] {
        return pages.back()->add(glyph.width, glyph.height, bitmap.pitch, bitmap.buffer, glyph.x,
                                 glyph.y);
    };
    if (pages.empty() || !add()) {
        pages.push_back(GlyphPage::create());
        if (!add()) return glyph;
    }
    glyph.page = pages.back();
    return glyph;
}

} // namespace

const Glyph& Face::glyph(char32_t character, float pixelSize) {
    const unsigned index = FT_Get_Char_Index(face_, character);
    const float size = std::min(pixelSize, kLargestGlyph);
    // The key holds the index of the glyph in 16 bits and the size in 64ths of a pixel above them.
    const auto [place, isNew] = glyphs_.try_emplace(uint32_t(size * 64) << 16 | index);
    if (!isNew) return place->second;
    // The bundled font writes the 9 like a q, which leans beside the other digits.
    const bool isNine = character == U'9';
    place->second = drawGlyph(face_, isNine ? FT_Get_Char_Index(face_, U'6') : index, size, isNine);
    return place->second;
}

GlyphPage* GlyphPage::create() {
    return pooled<GlyphPage>();
}

bool GlyphPage::init() {
    upload(kSide, kSide, GL_LUMINANCE_ALPHA, whiteTexels(kSide * kSide).data());
    return true;
}

bool GlyphPage::add(int width, int height, int pitch, const uint8_t* coverage, int& x, int& y) {
    constexpr int gap = 1; // without a gap the texture filter would show the neighbour's edge
    if (rowEnd_ + width + gap > kSide) {
        rowTop_ += rowHeight_;
        rowEnd_ = rowHeight_ = 0;
    }
    if (width + gap > kSide || rowTop_ + height + gap > kSide) return false;
    x = rowEnd_;
    y = rowTop_;
    rowEnd_ += width + gap;
    rowHeight_ = std::max(rowHeight_, height + gap);

    std::vector<uint8_t> texels = whiteTexels(width * height);
    for (int row = 0; row < height; ++row)
        for (int column = 0; column < width; ++column)
            texels[size_t(row * width + column) * 2 + 1] = coverage[row * pitch + column];
    gl::useTexture(name());
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_LUMINANCE_ALPHA, GL_UNSIGNED_BYTE,
                    texels.data());
    return true;
}

const Font& Font::named(const std::string& name) {
    Library& all = library();
    const auto [place, isNew] = all.fonts.try_emplace(name);
    Font& font = place->second;
    if (!isNew) return font;
    font.fallback_ = all.open(kBundledFont);
    // A bare name means the font folder; a search elsewhere first would report a missing file.
    if (!name.empty() && name.find('/') == name.npos) font.face_ = all.open("font/" + name);
    if (!name.empty() && !font.face_) font.face_ = all.open(name);
    if (!font.face_) font.face_ = font.fallback_;
    if (!font.face_) PYX::Log("No font for \"%s\"", name.c_str());
    return font;
}

Face* Font::faceFor(char32_t character) const {
    const bool lacks = face_ && fallback_ && !face_->has(character) && fallback_->has(character);
    return lacks ? fallback_ : face_;
}

/** Characters that only modify the one before them, such as a skin colour, draw nothing. */
char32_t Font::drawable(char32_t character) const {
    if (character < 0x200D || (character > 0x27BF && character < 0xFE00)) return character;
    const bool modifies = character == 0x200D || (character >= 0xFE00 && character <= 0xFE0F) ||
                          (character >= 0x1F3FB && character <= 0x1F3FF);
    if (modifies) return 0;
    const bool isPicture = (character >= 0x2600 && character <= 0x27BF) ||
                           (character >= 0x1F000 && character <= 0x1FAFF);
    return isPicture && face_ && !faceFor(character)->has(character) ? U'☆' : character;
}

float Font::advance(char32_t character, float size) const {
    character = drawable(character);
    if (character < ' ' && character != '\t') return 0;
    Face* face = faceFor(character == '\t' ? U' ' : character);
    return face ? face->advance(character == '\t' ? U' ' : character) * size : size / 2;
}

float Font::ascent(float size) const {
    return face_ ? float(face_->get()->ascender) / float(face_->get()->units_per_EM) * size : size;
}

float Font::lineHeight(float size) const {
    if (!face_) return std::ceil(size);
    const FT_Face face = face_->get();
    return std::ceil(float(face->ascender - face->descender) / float(face->units_per_EM) * size);
}

const Glyph& Font::glyph(char32_t character, float pixelSize) const {
    static const Glyph nothing;
    character = drawable(character);
    Face* face = faceFor(character);
    return face && character > ' ' && pixelSize > 0 ? face->glyph(character, pixelSize) : nothing;
}

unsigned currentGlyphAge() {
    Library& all = library();
    const float scale = Loop::shared().view().scale();
    if (all.contextAge != gl::contextAge() || all.scale != scale || all.pages.size() > kMostPages) {
        Canvas::shared().flush(); // the canvas may hold quads that use the old pages
        all.pages.clear();
        for (const auto& [path, face] : all.faces)
            if (face) face->forgetGlyphs();
        all.contextAge = gl::contextAge();
        all.scale = scale;
        ++all.age;
    }
    return all.age;
}

} // namespace pane
