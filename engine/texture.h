#pragma once

#include "engine/geometry.h"
#include "engine/image.h"
#include "engine/object.h"

#include <memory>

namespace pane {

/** A picture on the graphics side; one pixel is one design point. Pictures with transparency keep a
 *  mask that tells where they can be hit. */
class Texture : public Object {
public:
    static Texture* create(const Image& image);
    ~Texture() override;
    bool init(const Image& image);
    /** Uploads again, after a lost context. */
    void upload(const Image& image);

    int width() const { return width_; }
    int height() const { return height_; }
    Size size() const { return {float(width_), float(height_)}; }
    /** Of the graphics library; 0 after a lost context until it was uploaded again. */
    unsigned name() const;
    /** From the top left corner; false outside, true everywhere without a mask. */
    bool hitTest(int x, int y) const;
    bool hitTestF(float u, float v) const;

protected:
    /** `format` is the GL one; null pixels leave the content open. */
    void upload(int width, int height, unsigned format, const void* pixels);

private:
    int width_ = 0, height_ = 0;
    unsigned name_ = 0;
    unsigned contextAge_ = 0;   // of the context in which the name means this texture
    std::vector<uint8_t> mask_; // one bit a pixel, lowest first; empty when all is solid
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

/** The textures of all files, shared by path. */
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
    void reloadAll();

    struct Report {
        int held;
        int total; // held and still waited for
    };
    Report report() const;
    /** Uploads what was decoded and answers, within a time budget. The loop calls it. */
    void deliver();

private:
    TextureStore();
    ~TextureStore();
    struct State;
    std::unique_ptr<State> state_;
};

} // namespace pane
