#include "engine/texture.h"

#include "engine/gl_state.h"

#include <GLES2/gl2.h>

namespace pane {

Texture* Texture::create(const Image& image) {
    return pooled<Texture>(image);
}

Texture::~Texture() {
    if (!name()) return;
    Canvas::shared().flush(); // it may be about to draw this one
    gl::deleteTexture(name_);
}

unsigned Texture::name() const {
    return contextAge_ == gl::contextAge() ? name_ : 0;
}

bool Texture::init(const Image& image) {
    if (image.width <= 0 || image.height <= 0) return false;
    upload(image);
    return true;
}

void Texture::upload(const Image& image) {
    mask_ = image.mask.empty() ? opacityMask(image) : image.mask;
    upload(image.width, image.height, GL_RGBA, image.rgba.data());
}

void Texture::upload(int width, int height, unsigned format, const void* pixels) {
    width_ = width;
    height_ = height;
    if (!name()) {
        glGenTextures(1, &name_);
        contextAge_ = gl::contextAge();
    }
    gl::useTexture(name_);
    // Sizes are not powers of two: clamped edges and no smaller copies are all that such may have.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, int(format), width, height, 0, format, GL_UNSIGNED_BYTE, pixels);
}

bool Texture::hitTest(int x, int y) const {
    if (x < 0 || y < 0 || x >= width_ || y >= height_) return false;
    if (mask_.empty()) return true;
    const size_t pixel = size_t(y) * width_ + x;
    return mask_[pixel / 8] >> (pixel % 8) & 1;
}

bool Texture::hitTestF(float u, float v) const {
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
