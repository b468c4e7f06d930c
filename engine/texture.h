#pragma once

#include "engine/geometry.h"
#include "engine/image.h"
#include "engine/object.h"

#include <memory>
#include <string>
#include <vector>

namespace pane {

/** A picture in graphics memory; one pixel is one design point. A texture from a file knows its
 *  size at once and is decoded when it is first drawn or hit. Pictures with transparency keep a
 *  mask for the hit test. */
class Texture : public Object {
public:
    static Texture* create(const Image& image);
    /** From the bytes of a PNG or JPEG file; null when the format is unknown. */
    static Texture* create(std::string file);
    ~Texture() override;
    bool init(const Image& image);
    /** Also restores a texture after a lost context. */
    bool init(std::string file);

    int width() const { return width_; }
    int height() const { return height_; }
    Size size() const { return {float(width_), float(height_)}; }
    /** Whether all pixels are opaque. */
    bool solid() const { return solid_; }
    /** Decodes textures that are not decoded yet, each given once, on several processors. */
    static void decodeAll(std::vector<Own<Texture>> textures);
    bool isDecoded() const { return file_.empty(); }
    /** Counts the files that were loaded; they are decoded later. */
    static unsigned filesLoaded();
    /** The OpenGL name; 0 after a lost context until pixels are uploaded again. */
    unsigned name() const;
    /** Bytes that all textures use in graphics memory. */
    static size_t memoryOfAll();
    /** Measured from the top left corner. False outside; true everywhere inside without a mask. */
    bool hitTest(int x, int y) const;
    bool hitTestF(float u, float v) const;

protected:
    /** `format` is the OpenGL one; null pixels leave the content undefined. */
    void upload(int width, int height, unsigned format, const void* pixels);

private:
    bool isOnGraphicsSide() const;
    void upload(const Image& image);
    void decode();
    void finish(const Image& decoded);
    size_t bytesWhenDecoded() const { return size_t(width_) * size_t(height_) * (solid_ ? 2 : 4); }

    int width_ = 0, height_ = 0;
    bool solid_ = false;
    unsigned name_ = 0;
    unsigned contextAge_ = 0;   // the context in which the name is valid
    size_t memory_ = 0;         // bytes in graphics memory
    std::vector<uint8_t> mask_; // one bit for each pixel, lowest first; empty when opaque
    std::string file_;          // the file's bytes while it is not decoded
};

/** A part of a texture, measured in points from its top left corner. */
class Cutout : public Object {
public:
    static Cutout* create(Texture* texture, const Rect& rect);
    bool init(Texture* texture, const Rect& rect);
    Texture* texture() const { return texture_; }
    const Rect& rect() const { return rect_; }

private:
    Own<Texture> texture_;
    Rect rect_;
};

/** The textures of all files, shared by path. Textures without another owner stay cached while all
 *  textures together keep within a budget; the least recently used ones are dropped first. */
class TextureStore {
public:
    static TextureStore& shared();
    /** Ends the decoder thread and releases all textures. */
    static void destroy();

    Texture* load(const char* path); // null when it can't be loaded
    Texture* find(const char* path) const;
    /** Answers each request once, on the engine's thread: at once when the texture is loaded, else
     *  in a later frame; null on failure. The target is retained until then. */
    void loadAsync(const char* path, Link<Texture*> answer);
    void loadAsync(const char* path); // only fills the cache
    void remove(const char* path);
    void removeUnused();
    /** Drops unused textures until new ones of this size fit into the budget. */
    void makeRoom(size_t bytes);
    /** Restores all textures in use after a lost context. */
    void reloadAll();

    struct Report {
        int held;
        int total; // textures retained and requests still open
    };
    Report report() const;
    /** Uploads decoded pictures and answers their requests, for a few milliseconds; then applies
     *  the budget. The loop calls it. */
    void deliver();

private:
    TextureStore();
    ~TextureStore();
    struct State;
    std::unique_ptr<State> state_;
};

} // namespace pane
