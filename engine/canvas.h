#pragma once

#include "engine/geometry.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace pane {

class Texture;

struct Vertex {
    float x, y; // design points, already transformed
    float u, v;
    Rgba color;
};

/** Moves vertices from a node's space to the view. */
void toView(Vertex* vertices, int count, const Affine& transform);

/** OpenGL blend factors; the default is source alpha over one minus source alpha. */
struct Blend {
    unsigned source = 770, destination = 771;
    bool operator==(const Blend&) const = default;
};
inline constexpr Blend kAdditive{770, 1};

class Program;

/** The program of that name, null when there is none: "ShaderPositionTextureColor" texture x
 *  colour, the default; "ShaderPositionTextureA8Color" a flat silhouette in the node's colour, with
 *  a rim of light; "ShaderPositionTextureDot3Color" grey: the node's colour weighs the channels;
 *  "ShaderPosition_uColor" the uniform "u_color" for lines. */
const Program* programByName(const char* name);

/** All drawing goes through this class. Quads are collected while texture, program, blend and clip
 *  stay the same, so that a screen costs few draw calls.
 *
 *  Code that calls OpenGL directly flushes first and restores the state afterwards. */
class Canvas {
public:
    static Canvas& shared();

    void beginFrame();
    void endFrame();

    /** Four corners each: lower left, lower right, upper left, upper right. A null texture is
     *  white. */
    void quads(const Texture* texture, const Vertex* corners, int quadCount, Blend blend = {},
               const Program* program = nullptr);
    void fill(const Affine& transform, const Rect& rect, Rgba color);
    /** One call for n points (x, y pairs): pairs of them, or one connected strip. */
    void lines(const float* points, int count, bool strip, Rgba color);
    void flush();

    /** Everything drawn from now on keeps only this share of its opacity. Returns the former share,
     *  to be set again afterwards. */
    float setOpacity(float share);

    /** Clips can be nested: each one is intersected with the outer ones. The rectangle is in design
     *  points. */
    void pushClip(const Rect& rect);
    void popClip();

    /** Draws what `visit` visits. If pictures are not decoded yet, they are decoded together, and
     *  `visit` runs again: a new dialog has dozens, and one after the other they would take longer
     *  than a frame. Where pictures are expected, the first visit draws nothing. */
    void frame(bool expectsPictures, const std::function<void()>& visit);

    /** The draw calls of the current frame. */
    int drawCalls() const { return drawCalls_; }

    /** Creates programs and buffers again after the GL context was lost. */
    void rebuild();
    /** Forgets the remembered GL state, after other code has changed it. */
    void invalidateState();
    void resetDefaults();

private:
    Canvas();
    ~Canvas();
    struct State;
    std::unique_ptr<State> state_;
    int drawCalls_ = 0;
};

/** The colour of lines; the packed form has red in the lowest byte and alpha in the highest. */
void setDrawColor(Rgba color);
void setDrawColor(uint32_t packed);
/** The width of lines in pixels; the caller sets it back to 1 afterwards. */
void setLineWidth(float pixels);
/** The transform from the space of the node that is being drawn to the view. `Node::visit` sets it
 *  before `draw` and restores the parent's afterwards, so no node walks up its ancestors. */
const Affine& drawTransform();
void setDrawTransform(const Affine& transform);

} // namespace pane

/** n segments from 2n points (x, y pairs). */
void DrawLines(const float* points, int segments);
/** n segments from n + 1 points. */
void DrawLineStrips(const float* points, int segments);
