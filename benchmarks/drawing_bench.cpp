/*
 * Measures whole frames on an offscreen surface: many moving sprites through the engine, the same
 * sprites through bare OpenGL ES, and a dense dialog. placeOf and imageOf feed both sprite
 * benchmarks, so positions and pictures agree and the difference is the engine's cost. Each
 * benchmark sets up its scene first and times only the frames. The sprite ones end a frame with
 * glFinish, so that the drawing is counted and not just its submission.
 */
#include "benchmarks/package.h"
#include "benchmarks/row.h"
#include "engine/label.h"
#include "engine/loop.h"
#include "engine/nine_patch.h"
#include "engine/sheet.h"
#include "engine/sprite.h"
#include "host/offscreen.h"

#include <GLES2/gl2.h>

#include <string>

using namespace pane;

namespace {

// The sprites must divide evenly among the textures: 10,000 / 8 = 1,250. Four corners each make
// 40,000 vertices, which 16-bit indices still reach; 16,384 sprites would be the limit.
constexpr int kSprites = 10'000, kTextures = 8;
constexpr int kSide = 32;

/** The lower left corner of a sprite in that frame. */
Vec2 placeOf(int sprite, int frame) {
    // The remainder keeps the whole sprite within 1280 by 720. Sprite 100 in frame 10 has x =
    // 3,730 % 1,248 = 1,234, so its right edge is at 1,266.
    return {float((sprite * 37 + frame * 3) % (1280 - kSide)),
            float((sprite * 23 + frame * 2) % (720 - kSide))};
}

Image imageOf(int texture) {
    Image image{kSide, kSide, true, {}, {}};
    // The low byte of i | 15 is alpha, from 15 to 255, so no pixel is fully transparent and
    // blending has work to do.
    for (int i = 0; i < kSide * kSide; ++i)
        image.rgba.insert(image.rgba.end(),
                          {uint8_t(texture * 30), uint8_t(i), uint8_t(i / 4), uint8_t(i | 15)});
    return image;
}

void drawSprites(benchmark::State& state) {
    host::Offscreen surface;
    Screen* screen = Screen::create();
    Loop::shared().run(screen);
    std::vector<Sprite*> sprites;
    for (int texture = 0; texture < kTextures; ++texture) {
        const Own<Texture> picture = Texture::create(imageOf(texture));
        // Sprites of one texture are added in a row, the same order in which the reference draws
        // them.
        for (int i = 0; i < kSprites / kTextures; ++i) {
            sprites.push_back(Sprite::create(picture));
            sprites.back()->setAnchor({0, 0});
            screen->addChild(sprites.back());
        }
    }
    surface.drawnFrame(); // adds the screen and compiles the programs
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        for (int i = 0; i < kSprites; ++i) sprites[size_t(i)]->setPosition(placeOf(i, frame));
        surface.drawnFrame();
        glFinish();
    }
    state.SetLabel(std::to_string(Canvas::shared().drawCalls()) + " draw calls");
}

/** The reference uses only OpenGL ES: one buffer for all vertices, one call for each texture. */
void drawSpritesBare(benchmark::State& state) {
    const host::Offscreen surface;
    const auto compile = [](unsigned kind, const char* source) {
        const unsigned shader = glCreateShader(kind);
        glShaderSource(shader, 1, &source, nullptr);
        glCompileShader(shader);
        return shader;
    };
    const unsigned program = glCreateProgram();
    glAttachShader(program, compile(GL_VERTEX_SHADER,
                                    "attribute vec2 place, source; attribute vec4 tint;"
                                    "varying mediump vec2 at; varying lowp vec4 color;"
                                    "void main() { at = source; color = tint; gl_Position ="
                                    " vec4(place / vec2(640, 360) - 1.0, 0, 1); }"));
    glAttachShader(program,
                   compile(GL_FRAGMENT_SHADER,
                           "precision mediump float; uniform sampler2D picture;"
                           "varying vec2 at; varying lowp vec4 color;"
                           "void main() { gl_FragColor = texture2D(picture, at) * color; }"));
    const char* attributes[] = {"place", "source", "tint"};
    // Locations take effect only when the program is linked, and the pointers below rely on 0, 1
    // and 2.
    for (unsigned i = 0; i < 3; ++i) glBindAttribLocation(program, i, attributes[i]);
    glLinkProgram(program);
    glUseProgram(program);

    unsigned textures[kTextures], buffers[2];
    glGenTextures(kTextures, textures);
    for (int i = 0; i < kTextures; ++i) {
        glBindTexture(GL_TEXTURE_2D, textures[i]);
        // The default minifying filter needs mipmaps; without this line the texture is incomplete
        // and samples as black.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, kSide, kSide, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     imageOf(i).rgba.data());
    }
    std::vector<uint16_t> indices;
    // Two triangles share the corners 1 and 2; sprite 1 gets 4, 5, 6, 6, 5, 7.
    for (int first = 0; first < kSprites * 4; first += 4)
        for (const int corner : {0, 1, 2, 2, 1, 3}) indices.push_back(uint16_t(first + corner));
    glGenBuffers(2, buffers);
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * 2, indices.data(), GL_STATIC_DRAW);
    const auto offset = [](size_t bytes) { return reinterpret_cast<const void*>(bytes); };
    // With a buffer bound, the pointers are byte offsets: place at 0, source at 8, and at 16 four
    // bytes that are scaled to the range 0 to 1. They must match the layout of Vertex.
    glVertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(Vertex), offset(0));
    glVertexAttribPointer(1, 2, GL_FLOAT, false, sizeof(Vertex), offset(8));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex), offset(16));
    for (unsigned i = 0; i < 3; ++i) glEnableVertexAttribArray(i);
    glEnable(GL_BLEND);
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);

    std::vector<Vertex> corners(kSprites * 4);
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        for (int i = 0; i < kSprites; ++i) {
            const Vec2 at = placeOf(i, frame);
            for (int corner = 0; corner < 4; ++corner) {
                // Corners run lower left, lower right, upper left, upper right; 1 - up puts the
                // first row of the image at the top.
                const float right = float(corner % 2), up = float(corner / 2);
                corners[size_t(i * 4 + corner)] = {
                    at.x + right * kSide, at.y + up * kSide, right, 1 - up, {}};
            }
        }
        glClear(GL_COLOR_BUFFER_BIT);
        glBufferData(GL_ARRAY_BUFFER, corners.size() * sizeof(Vertex), corners.data(),
                     GL_STREAM_DRAW);
        for (int i = 0; i < kTextures; ++i) {
            constexpr int each = kSprites / kTextures * 6;
            glBindTexture(GL_TEXTURE_2D, textures[i]);
            // Texture 1 starts at index 7,500, which is byte 15,000.
            glDrawElements(GL_TRIANGLES, each, GL_UNSIGNED_SHORT, offset(size_t(i * each) * 2));
        }
        glFinish();
    }
}

/** A large dialog in a very small frame, so that filling pixels takes almost no time. */
void drawDialog(benchmark::State& state) {
    usePackage();
    host::Offscreen surface(256, 144);
    Screen* screen = Screen::create();
    Loop::shared().run(screen);
    // Each row is eight nodes: itself, the ground, five icons and a label, so 60 rows make 480.
    // They fill four columns of 15 lines, with the last row at 1120, 696.
    for (int i = 0; i < 60; ++i) {
        Node* row = Node::create();
        row->setPosition({160 + float(i % 4) * 320, 24 + float(i / 4) * 48});
        screen->addChild(row);
        NinePatch* ground =
            NinePatch::create("ui/image/common/panel/row.png", {}, {18, 18, 28, 28});
        ground->setContentSize({316, 44});
        row->addChild(ground);
        for (int icon = 0; icon < 5; ++icon) {
            Sprite* sprite = Sprite::create("ui/image/common/control/red_dot.png");
            sprite->setPosition({float(icon - 2) * 24, 0});
            row->addChild(sprite);
        }
        row->addChild(Label::create("镖局第十二位同行者 Lv.30", "default.ttf", 20));
    }
    surface.drawnFrame();
    for (auto _ : state) surface.drawnFrame();
    state.SetLabel(std::to_string(Canvas::shared().drawCalls()) + " draw calls");
}

const Row sprites("10,000 moving sprites, 8 textures", drawSprites, "bare GL ES", drawSpritesBare);
const Row dialog("Screen of 480 nodes and 60 labels", drawDialog);

} // namespace
