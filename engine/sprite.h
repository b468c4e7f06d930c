#pragma once

#include "engine/canvas.h"
#include "engine/node.h"
#include "engine/texture.h"
#include "engine/tinted.h"

namespace pane {

/** Shows a texture or a part of it; draws nothing without a texture. A new texture changes the
 *  content size and no other property. */
class Sprite : public Node, public TintedBase {
public:
    Sprite();
    static Sprite* create();
    static Sprite* create(const char* path);
    static Sprite* create(const char* path, const Rect& rect);
    static Sprite* create(Texture* texture);
    static Sprite* create(Texture* texture, const Rect& rect);

    virtual bool init() { return true; }
    virtual bool init(const char* path);
    virtual bool init(const char* path, const Rect& rect);
    virtual bool init(Texture* texture);
    virtual bool init(Texture* texture, const Rect& rect);

    Texture* texture() const { return texture_; }
    virtual void setTexture(Texture* texture);        // shows the whole texture
    const Rect& textureRect() const { return rect_; } // from the top left corner
    virtual void setTextureRect(const Rect& rect);
    void setCutout(Cutout* cutout);
    Blend blend() const { return blend_; }
    void setBlend(Blend blend) { blend_ = blend; }
    const Program* program() const { return program_; } // null means the default one
    void setProgram(const Program* program) { program_ = program; }
    /** The vertices lower left, lower right, upper left, upper right, in this node's space. */
    void corners(Vertex out[4]) const;
    void draw() override;

private:
    Own<Texture> texture_;
    Rect rect_;
    Blend blend_;
    const Program* program_ = nullptr;
};

} // namespace pane
