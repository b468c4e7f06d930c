/*
 * Manages textures on the graphics side, their opacity masks and a running total of their memory.
 * A texture made from an Image is uploaded at once; one made from a file is just measured, and
 * name() or hitTest() decodes it when first needed. decodeAll() does this ahead of time for many
 * files: threads decode, then the calling thread uploads. A name counts as long as its context age
 * is the current one.
 */
#include "engine/texture.h"

#include "engine/gl_state.h"
#include "framework/log.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <mutex>
#include <thread>
#include <utility>

namespace pane {

static size_t allMemory = 0; // bytes
static unsigned allFiles = 0;

static size_t bytesPerPixel(unsigned format) {
    // The other format is uploaded as 5-6-5 pixels, which take 16 bits.
    return format == GL_RGBA ? 4 : 2;
}

Texture* Texture::create(const Image& image) {
    return pooled<Texture>(image);
}

Texture* Texture::create(std::string file) {
    return pooled<Texture>(std::move(file));
}

Texture::~Texture() {
    allMemory -= memory_;
    // A name from a lost context must not be deleted, since the new context may have given the
    // same number to another texture.
    if (!isOnGraphicsSide()) return;
    Canvas::shared().flush(); // the canvas may still have to draw this texture
    gl::deleteTexture(name_);
}

size_t Texture::memoryOfAll() {
    return allMemory;
}

bool Texture::isOnGraphicsSide() const {
    return name_ && contextAge_ == gl::contextAge();
}

unsigned Texture::name() const {
    // decode() empties file_, so a damaged file is not tried again at each call.
    if (!file_.empty()) const_cast<Texture*>(this)->decode();
    return isOnGraphicsSide() ? name_ : 0;
}

bool Texture::init(const Image& image) {
    if (image.width <= 0 || image.height <= 0) return false;
    upload(image);
    return true;
}

bool Texture::init(std::string file) {
    Image image;
    // Fails before any member changes, so the texture keeps its earlier state.
    if (!measureImage(file, image)) return false;
    width_ = image.width;
    height_ = image.height;
    solid_ = !image.hasAlpha;
    mask_.clear();
    file_ = std::move(file);
    ++allFiles;
    // A texture still on the graphics side keeps its storage until the next upload, so its memory
    // stays counted. After a lost context there is nothing left to count.
    if (!isOnGraphicsSide()) allMemory -= std::exchange(memory_, 0);
    return true;
}

unsigned Texture::filesLoaded() {
    return allFiles;
}

void Texture::decode() {
    const std::string file = std::exchange(file_, {});
    Image image;
    decodePacked(file, image);
    finish(image);
}

void Texture::decodeAll(std::vector<Own<Texture>> textures) {
    if (textures.empty()) return;
    size_t bytes = 0;
    for (const Own<Texture>& texture : textures) bytes += texture->bytesWhenDecoded();
    // Room is made for the whole batch before any of it is uploaded.
    TextureStore::shared().makeRoom(bytes);

    // The helpers begin with the largest pictures and this thread with the smallest ones, so that
    // no thread is still busy with a large one when all others are done.
    std::sort(textures.begin(), textures.end(), [](const auto& one, const auto& other) {
        return one->bytesWhenDecoded() > other->bytesWhenDecoded();
    });
    std::vector<Image> images(textures.size());
    std::mutex mutex;
    size_t first = 0, end = textures.size(); // those that nobody has begun
    const auto work = [&](bool isHelper) {
        while (true) {
            std::unique_lock lock(mutex);
            if (first == end) return;
            // Both ends move under the lock, so each index goes to one thread, which alone writes
            // images[i]. The slow decoding runs after the unlock.
            const size_t i = isHelper ? first++ : --end;
            lock.unlock();
            decodePacked(textures[i]->file_, images[i]);
        }
    };
    constexpr size_t kMostHelpers = 3; // as many processors as even small phones have
    // This thread works too: five textures get three helpers, two get one, and a single one gets
    // none.
    std::vector<std::thread> helpers(std::min(textures.size(), kMostHelpers + 1) - 1);
    for (std::thread& helper : helpers) helper = std::thread(work, true);
    work(false);
    for (std::thread& helper : helpers) helper.join();
    // Runs after all joins: the helpers read file_, and the GL calls in finish() need the thread
    // that has the context.
    for (size_t i = 0; i < textures.size(); ++i) {
        textures[i]->file_.clear();
        textures[i]->finish(images[i]);
    }
}

void Texture::finish(const Image& image) {
    if (image.rgba.empty() && image.packed.empty())
        PYX::Log("A picture of %d x %d is damaged", width_, height_);
    else
        upload(image);
}

void Texture::upload(const Image& image) {
    solid_ = !image.hasAlpha;
    mask_ = image.mask.empty() ? opacityMask(image) : image.mask;
    if (image.packed.empty())
        upload(image.width, image.height, GL_RGBA, image.rgba.data());
    else
        upload(image.width, image.height, GL_RGB, image.packed.data());
}

void Texture::upload(int width, int height, unsigned format, const void* pixels) {
    width_ = width;
    height_ = height;
    // A name that is still valid is reused, so a repeated upload replaces the old pixels.
    if (!isOnGraphicsSide()) {
        glGenTextures(1, &name_);
        contextAge_ = gl::contextAge();
    }
    const size_t before = std::exchange(memory_, size_t(width) * height * bytesPerPixel(format));
    // The unsigned difference may wrap when the picture shrinks, but the sum still comes out
    // right: from 400 to 100 bytes takes off 300.
    allMemory += memory_ - before;
    gl::useTexture(name_);
    // OpenGL ES requires clamped edges and no mipmaps for sizes that are not powers of two.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    // Rows are tightly packed. With GL's default of 4, a 5-6-5 row of 3 pixels would be read as 8
    // bytes instead of 6.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, int(format), width, height, 0, format,
                 format == GL_RGB ? GL_UNSIGNED_SHORT_5_6_5 : GL_UNSIGNED_BYTE, pixels);
}

bool Texture::hitTest(int x, int y) const {
    if (x < 0 || y < 0 || x >= width_ || y >= height_) return false;
    if (mask_.empty()) name(); // name() decodes the file, which also creates the mask
    // Without a mask even after decoding, the whole rectangle counts as hit.
    if (mask_.empty()) return true;
    // One bit per pixel, lowest bit first: at width 10, the point (3, 2) is pixel 23, which is bit
    // 7 of byte 2.
    const size_t pixel = size_t(y) * width_ + x;
    return mask_[pixel / 8] >> (pixel % 8) & 1;
}

bool Texture::hitTestF(float u, float v) const {
    // At width 200, u = 0.5 gives x = 100, while u = 1 gives 200, which is already outside.
    return hitTest(int(float(width_) * u), int(float(height_) * v));
}

Cutout* Cutout::create(Texture* texture, const Rect& rect) {
    return pooled<Cutout>(texture, rect);
}

bool Cutout::init(Texture* texture, const Rect& rect) {
    texture_ = texture;
    rect_ = rect;
    return true;
}

} // namespace pane
