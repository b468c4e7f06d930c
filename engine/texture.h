#pragma once

#include "engine/geometry.h"
#include "engine/image.h"
#include "engine/object.h"

#include <memory>
#include <string>

namespace pane {

/** A picture on the graphics side; one pixel is one design point. One that was made of a file knows
 *  its size at once and is decoded when it is first drawn or hit. Pictures with transparency keep a
 *  mask that tells where they can be hit. */
class Texture : public Object {
public:
    static Texture* create(const Image& image);
    /** From the bytes of a PNG or JPEG file; null when they are none. */
    static Texture* create(std::string file);
    ~Texture() override;
    bool init(const Image& image);
    /** Also makes a texture whole again after a lost context. */
    bool init(std::string file);

    int width() const { return width_; }
    int height() const { return height_; }
    Size size() const { return {float(width_), float(height_)}; }
    /** Whether nothing shows through anywhere. */
    bool solid() const { return solid_; }
    /** Of the graphics library; 0 after a lost context until there are new pixels. */
    unsigned name() const;
    /** Bytes that all textures take on the graphics side. */
    static size_t memoryOfAll();
    /** From the top left corner; false outside, true everywhere without a mask. */
    bool hitTest(int x, int y) const;
    bool hitTestF(float u, float v) const;

protected:
    /** `format` is the GL one; null pixels leave the content open. */
    void upload(int width, int height, unsigned format, const void* pixels);

private:
    bool isOnGraphicsSide() const;
    void upload(const Image& image);
    void decode();

    int width_ = 0, height_ = 0;
    bool solid_ = false;
    unsigned name_ = 0;
    unsigned contextAge_ = 0;   // of the context in which the name means this texture
    size_t memory_ = 0;         // bytes on the graphics side
    std::vector<uint8_t> mask_; // one bit a pixel, lowest first; empty when all is solid
    std::string file_;          // that is still to be decoded
};

/** A part of a texture, in its points from the top left corner. */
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

/** The textures of all files, shared by path. Those that nobody else holds stay for the next time,
 * as long as all textures together keep within a budget; the longest unused ones go first. */
class TextureStore {
public:
    static TextureStore& shared();
    /** Ends the decoder thread and drops everything. */
    static void destroy();

    Texture* load(const char* path); // null when it can't be had
    Texture* find(const char* path) const;
    /** One answer to each request, on the engine's thread: at once when the texture is there, else
     *  in a later frame; null on failure. The target is held until then. */
    void loadAsync(const char* path, Link<Texture*> answer);
    void loadAsync(const char* path); // only to have it warm
    void remove(const char* path);
    void removeUnused();
    /** After a lost context, for all that are in use. */
    void reloadAll();

    struct Report {
        int held;
        int total; // held and still waited for
    };
    Report report() const;
    /** Uploads what was decoded and answers, for a few milliseconds, and keeps the budget. The loop
     *  calls it. */
    void deliver();

private:
    TextureStore();
    ~TextureStore();
    struct State;
    std::unique_ptr<State> state_;
};

} // namespace pane
