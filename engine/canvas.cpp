/*
 * Collects quads into batches and hands them to OpenGL ES with few draw calls. `quads` drops what
 * lies outside the current clip and puts the rest into an open batch; `flush` uploads the open
 * batches into one buffer and draws them, oldest first. `frame` wraps a visit in `beginFrame` and
 * `endFrame`, and runs it a second time when pictures had to be decoded or were expected. The
 * methods share `Canvas::State`, and `beginFrame` has to come first: it creates the buffers and
 * the outermost clip that the others use.
 */
#include "engine/canvas.h"

#include "engine/gl_state.h"
#include "engine/loop.h"
#include "engine/shaders.h"
#include "engine/texture.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <map>
#include <utility>

namespace pane {
namespace {

constexpr int kQuadsPerCall = 65536 / 4; // the highest number that 16-bit indices can address
constexpr int kOpenBatches = 8;

/** The axis-aligned bounding box of some quads. */
struct Bounds {
    float left, bottom, right, top;

    // Needs at least one corner, because the box starts as the first one.
    static Bounds of(const Vertex* corners, int count) {
        Bounds all{corners->x, corners->y, corners->x, corners->y};
        for (const Vertex* corner = corners + 1; corner != corners + count; ++corner)
            all.include({corner->x, corner->y, corner->x, corner->y});
        return all;
    }
    void include(const Bounds& other) {
        left = std::min(left, other.left);
        bottom = std::min(bottom, other.bottom);
        right = std::max(right, other.right);
        top = std::max(top, other.top);
    }
    // Strict comparisons: boxes that only touch do not overlap. Tiles from 0 to 10 and from 10 to
    // 20 can thus still share an older batch.
    bool overlaps(const Bounds& other) const {
        return left < other.right && other.left < right && bottom < other.top && other.bottom < top;
    }
};

// The same rectangle twice: in points for nesting and for dropping unseen quads, in whole pixels
// for the scissor test.
struct Clip {
    Rect points;
    gl::Scissor pixels;
};

/** The state that quads must share to be drawn by one call. */
struct Look {
    unsigned texture;
    const Program* program;
    Blend blend;
    gl::Scissor clip;
    bool operator==(const Look&) const = default;
};

struct Batch {
    Look look;
    Bounds bounds; // the bounding box of all quads of this batch
    std::vector<Bounds> parts;
    std::vector<Vertex> corners;

    // `bounds` keeps its old value here; the first `add` overwrites it because `parts` is empty.
    // Clearing the vectors keeps their memory for the next use.
    void start(const Look& with) {
        look = with;
        parts.clear();
        corners.clear();
    }
    void add(const Bounds& around, const Vertex* first, int count) {
        // The grown part also covers the space between its quads. That can only report an overlap
        // too many, which costs a draw call but keeps the drawing order right.
        constexpr size_t kMostParts = 256; // beyond this, the last part grows
        parts.empty() ? void(bounds = around) : bounds.include(around);
        if (parts.size() < kMostParts)
            parts.push_back(around);
        else
            parts.back().include(around);
        corners.insert(corners.end(), first, first + count);
    }
    // Changes only the last `count` corners, so it must directly follow the `add` of the same
    // quads. The product is cut off, not rounded: alpha 255 at a share of 0.5 becomes 127.
    void fade(int count, float share) {
        for (auto corner = corners.end() - count; corner != corners.end(); ++corner)
            corner->color.a = uint8_t(float(corner->color.a) * share);
    }
    // The test against the common box is cheap and spares most searches through the parts when the
    // quads are far apart.
    bool overlaps(const Bounds& other) const {
        return bounds.overlaps(other) &&
               std::any_of(parts.begin(), parts.end(),
                           [&](const Bounds& part) { return part.overlaps(other); });
    }
};

// Rounds the edges and derives the size from them, so clips with a common edge meet without a gap.
// Edges at 10.4 and 20.6 become 10 and 21, a width of 11. An empty or inverted rectangle gets size
// 0, since OpenGL rejects negative sizes.
Clip clipOf(const Rect& points) {
    const Rect pixels = Loop::shared().view().toPixels(points);
    const int left = int(std::lround(pixels.left())), bottom = int(std::lround(pixels.bottom()));
    return {points,
            {left, bottom, std::max(0, int(std::lround(pixels.right())) - left),
             std::max(0, int(std::lround(pixels.top())) - bottom)}};
}

unsigned makeWhiteTexture() {
    unsigned name = 0;
    glGenTextures(1, &name);
    gl::useTexture(name);
    const uint8_t white[4] = {255, 255, 255, 255};
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, white);
    // The default minifying filter expects mipmaps; without them the texture would be incomplete
    // and would not show white.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    return name;
}

/** Two triangles for each quad, the same for every batch. */
unsigned makeIndexBuffer() {
    std::vector<uint16_t> indices;
    indices.reserve(kQuadsPerCall * 6);
    // The first quad gives 0 1 2, 2 1 3 and the second 4 5 6, 6 5 7. The last one starts at 65532
    // and ends with index 65535, which just fits into 16 bits.
    for (int first = 0; first < kQuadsPerCall * 4; first += 4)
        for (const int corner : {0, 1, 2, 2, 1, 3}) indices.push_back(uint16_t(first + corner));
    unsigned name = 0;
    glGenBuffers(1, &name);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, name);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * sizeof indices[0], indices.data(),
                 GL_STATIC_DRAW);
    return name;
}

} // namespace

// Works in place and counts vertices, not quads: four for each quad. A second call would transform
// the same points again.
void toView(Vertex* vertices, int count, const Affine& transform) {
    for (Vertex* vertex = vertices; vertex != vertices + count; ++vertex) {
        const Vec2 point = transform.apply(Vec2{vertex->x, vertex->y});
        vertex->x = point.x;
        vertex->y = point.y;
    }
}

/** Several batches are open at once. A quad may join an older batch if it overlaps nothing that was
 *  drawn since. So a list of icons and texts needs two draw calls in total, not two for each
 *  row. */
struct Canvas::State {
    // Only the first `open` entries are in use, ordered from the oldest to the newest.
    std::array<Batch, kOpenBatches> batches;
    int open = 0;
    std::vector<Clip> clips; // the first one is the whole frame
    float opacity = 1;
    bool gathers = false; // undecoded pictures are noted in `needed`
    bool skips = false;   // nothing is drawn, because this visit is repeated
    std::map<const Texture*, Own<Texture>> needed; // by this frame, and not yet decoded
    ViewMap map;
    unsigned contextAge = 0;
    unsigned white = 0, corners = 0, indices = 0;

    /** Uploads all batches at once: a write between draw calls would wait for the earlier ones. */
    void upload() const {
        const auto bytes = [](const Batch& batch) { return batch.corners.size() * sizeof(Vertex); };
        size_t all = 0, offset = 0;
        for (int i = 0; i < open; ++i) all += bytes(batches[i]);
        glBindBuffer(GL_ARRAY_BUFFER, corners);
        glBufferData(GL_ARRAY_BUFFER, all, nullptr, GL_STREAM_DRAW); // the old one may be in use
        // The batches lie one behind the other in the order of the array; `flush` advances its own
        // offset in the same order.
        for (int i = 0; i < open; offset += bytes(batches[i++]))
            glBufferSubData(GL_ARRAY_BUFFER, offset, bytes(batches[i]), batches[i].corners.data());
    }

    /** Returns null when the quads need a new batch. */
    Batch* joinable(const Look& look, const Bounds& bounds) {
        // Goes from the newest batch to the oldest. An equal look is tested first, because quads
        // within one batch are drawn in order and may overlap. Passing a batch with another look
        // is allowed only if the new quads do not touch it: they would end up beneath it. Example:
        // after icon A and text B, the icon of the next row passes B and joins A.
        for (int i = open; i-- > 0;) {
            if (batches[i].look == look) return &batches[i];
            if (batches[i].overlaps(bounds)) return nullptr;
        }
        return nullptr;
    }
};

Canvas& Canvas::shared() {
    static Canvas& canvas = *new Canvas; // never destroyed: static objects may use it
    return canvas;
}

Canvas::Canvas() : state_(std::make_unique<State>()) {}
Canvas::~Canvas() = default;

void Canvas::beginFrame() {
    const View& view = Loop::shared().view();
    // Names from a former context mean nothing in the new one, so all three objects are made anew.
    // The index buffer also stays bound from here on, because `flush` does not bind it.
    if (state_->contextAge != gl::contextAge()) {
        state_->contextAge = gl::contextAge();
        state_->white = makeWhiteTexture();
        state_->indices = makeIndexBuffer();
        glGenBuffers(1, &state_->corners);
    }
    drawCalls_ = 0;
    const auto [width, height] = view.frameSize();
    const Vec2 origin = view.viewport().origin;
    // Two factors and two offsets that take design points to OpenGL's range from -1 to 1. With a
    // width of 800, scale 2 and origin 0, x = 200 is pixel 400 and gives 200 * 4 / 800 - 1 = 0,
    // the centre.
    state_->map = {2 * view.scale() / width, 2 * view.scale() / height, 2 * origin.x / width - 1,
                   2 * origin.y / height - 1};
    const float points = 1 / view.scale();
    // The whole frame expressed in points, including borders outside the view port. With origin
    // 100 and scale 2 it begins at -50.
    state_->clips.assign(1, clipOf({origin * -points, view.frameSize() * points}));
    // The real view port would round to whole pixels and blur the text.
    glViewport(0, 0, int(width), int(height));
    // Must precede `glClear`, which respects the scissor: a clip left from the last frame would
    // leave the rest uncleared.
    gl::useScissor({0, 0, int(width), int(height)});
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Canvas::endFrame() {
    flush();
}

void Canvas::quads(const Texture* texture, const Vertex* corners, int quadCount, Blend blend,
                   const Program* program) {
    if (quadCount <= 0) return;
    const Clip& clip = state_->clips.back();
    const Bounds bounds = Bounds::of(corners, quadCount * 4);
    // Comes before the pictures are noted, so pictures out of sight are not decoded for this
    // frame.
    if (!bounds.overlaps(
            {clip.points.left(), clip.points.bottom(), clip.points.right(), clip.points.top()}))
        return;
    // The first undecoded picture ends the drawing of this visit, but the visit goes on to gather
    // the others. The test therefore has to stand before the return for `skips`.
    if (state_->gathers && texture && !texture->isDecoded()) {
        state_->needed.try_emplace(texture, const_cast<Texture*>(texture));
        state_->skips = true;
    }
    if (state_->skips) return;
    const unsigned name = texture ? texture->name() : state_->white; // last: may decode the file
    if (!name) return;
    const Look look{name, program ? program : &defaultProgram(), blend, clip.pixels};
    Batch* batch = state_->joinable(look, bounds);
    if (!batch) {
        // A ninth batch does not fit: all eight are drawn, and the new one starts the list again.
        if (state_->open == kOpenBatches) flush();
        batch = &state_->batches[state_->open++];
        batch->start(look);
    }
    batch->add(bounds, corners, quadCount * 4);
    if (state_->opacity < 1) batch->fade(quadCount * 4, state_->opacity);
}

void Canvas::frame(bool expectsPictures, const std::function<void()>& visit) {
    beginFrame();
    state_->gathers = true;
    state_->skips = expectsPictures;
    visit();
    state_->gathers = false;
    if (std::exchange(state_->skips, false)) {
        std::vector<Own<Texture>> needed;
        for (const auto& [address, texture] : std::exchange(state_->needed, {}))
            needed.push_back(texture);
        // Drops the quads collected before the first undecoded picture turned up. If some were
        // already flushed, the second `beginFrame` clears them away. `gathers` is off by now, so
        // the second visit does draw.
        state_->open = 0;
        Texture::decodeAll(std::move(needed));
        beginFrame();
        visit();
    }
    endFrame();
}

// The new share replaces the former one and is not multiplied by it. Quads already collected keep
// their alpha.
float Canvas::setOpacity(float share) {
    return std::exchange(state_->opacity, share);
}

void Canvas::fill(const Affine& transform, const Rect& rect, Rgba color) {
    const auto corner = [&](float x, float y) {
        const Vec2 point = transform.apply(Vec2{x, y});
        return Vertex{point.x, point.y, 0, 0, color};
    };
    const Vertex corners[] = {corner(rect.left(), rect.bottom()),
                              corner(rect.right(), rect.bottom()), corner(rect.left(), rect.top()),
                              corner(rect.right(), rect.top())};
    quads(nullptr, corners, 1);
}

void Canvas::lines(const float* points, int count, bool strip, Rgba color) {
    if (state_->skips) return;
    // Draws the collected quads now, so that the lines come to lie above them.
    flush();
    // The points come from the caller's memory. With a buffer bound, OpenGL would take the pointer
    // for an offset into that buffer.
    glBindBuffer(GL_ARRAY_BUFFER, 0);
    gl::useAttributes(1);
    lineProgram().use(state_->map);
    lineProgram().setColor(color);
    gl::useBlend({});
    gl::useScissor(state_->clips.back().pixels);
    glVertexAttribPointer(0, 2, GL_FLOAT, false, 0, points);
    glDrawArrays(strip ? GL_LINE_STRIP : GL_LINES, 0, count);
    ++drawCalls_;
}

void Canvas::flush() {
    if (state_->open == 0) return;
    state_->upload();
    gl::useAttributes(3);
    size_t offset = 0;
    for (int i = 0; i < state_->open; ++i) {
        const Batch& batch = state_->batches[i];
        gl::useTexture(batch.look.texture);
        batch.look.program->use(state_->map);
        gl::useBlend(batch.look.blend);
        gl::useScissor(batch.look.clip);
        const int quadCount = int(batch.corners.size() / 4);
        for (int first = 0; first < quadCount; first += kQuadsPerCall) {
            const int count = std::min(kQuadsPerCall, quadCount - first);
            // The indices start at 0 in each call, so the attribute pointers move on instead. A
            // batch of 20000 quads takes two calls, with 16384 and 3616 quads, and the offset runs
            // on into the next batch.
            const auto field = [&](size_t place) {
                return reinterpret_cast<const void*>(offset + place);
            };
            constexpr int stride = sizeof(Vertex);
            glVertexAttribPointer(0, 2, GL_FLOAT, false, stride, field(offsetof(Vertex, x)));
            glVertexAttribPointer(1, 2, GL_FLOAT, false, stride, field(offsetof(Vertex, u)));
            glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, stride,
                                  field(offsetof(Vertex, color)));
            glDrawElements(GL_TRIANGLES, count * 6, GL_UNSIGNED_SHORT, nullptr);
            offset += size_t(count) * 4 * stride;
            ++drawCalls_;
        }
    }
    state_->open = 0;
}

void Canvas::pushClip(const Rect& rect) {
    // The top clip already contains the effect of the outer ones, so one intersection is enough.
    state_->clips.push_back(clipOf(rect.intersection(state_->clips.back().points)));
}

void Canvas::popClip() {
    // The clip of the whole frame stays, because `quads`, `lines` and `pushClip` read the last
    // entry without a check.
    if (state_->clips.size() > 1) state_->clips.pop_back();
}

void Canvas::rebuild() {
    // The collected quads refer to texture names of the lost context and must not be drawn any
    // more.
    state_->open = 0;
    gl::contextWasLost();
}

void Canvas::invalidateState() {
    gl::forget();
    // Nothing else binds the index buffer again after foreign code has changed the binding. If the
    // context is a new one, the name is outdated, and `beginFrame` makes another buffer.
    if (state_->contextAge == gl::contextAge())
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, state_->indices);
}

void Canvas::resetDefaults() {
    invalidateState();
    gl::useBlend({});
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    // Texture rows are read without padding. With OpenGL's default of 4, a row of 5 bytes would be
    // expected to take 8.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
}

} // namespace pane
