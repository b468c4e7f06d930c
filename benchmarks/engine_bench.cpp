#include "benchmarks/package.h"
#include "benchmarks/row.h"
#include "engine/canvas.h"
#include "engine/label.h"
#include "engine/loop.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sheet.h"
#include "engine/sprite.h"

#include <string>

using namespace pane;

// Without a GL context all GL calls return at once, so only the engine's own work is measured.

namespace {

constexpr int kPanels = 20, kIconsPerPanel = 21, kLabelsPerPanel = 3; // 500 nodes
constexpr float kFrame = 1 / 60.f;

Texture* makeTexture() {
    Image image;
    image.width = image.height = 64;
    image.rgba.assign(size_t(64) * 64 * 4, 255);
    return Texture::create(image);
}

/** Panels of icons and texts as in a bag or a shop; one icon in seven moves and fades. */
Screen* makeScreen() {
    usePackage();

    const Own<Texture> textures[] = {makeTexture(), makeTexture(), makeTexture(), makeTexture()};
    Screen* screen = Screen::create();
    for (int p = 0; p < kPanels; ++p) {
        Node* panel = Node::create();
        panel->setPosition({float(p % 5) * 250, float(p / 5) * 180});
        screen->addChild(panel);
        for (int i = 0; i < kIconsPerPanel; ++i) {
            Sprite* icon = Sprite::create(textures[i % 4]);
            icon->setPosition({float(i % 7) * 34, float(i / 7) * 40});
            icon->setScale(0.5f);
            panel->addChild(icon);
            if (i % 7) continue;
            icon->run(Forever::create(Sequence::create({moveBy(1, {9, 0}), moveBy(1, {-9, 0})})));
            icon->run(Forever::create(fadeIn(2)));
        }
        for (int i = 0; i < kLabelsPerPanel; ++i) {
            Label* label = Label::create("少侠请留步 2048", "default.ttf", 20);
            label->setPosition({100, 120 + float(i) * 20});
            panel->addChild(label);
        }
    }
    return screen;
}

void Frame(benchmark::State& state) {
    Loop::reset();
    Loop::shared().run(makeScreen());
    Loop::shared().pass(0);
    for (auto _ : state) Loop::shared().pass(kFrame);
    Loop::reset();
}

/** The reference adds the same number of quads to the canvas, from one flat list. */
void FlatFrame(benchmark::State& state) {
    constexpr int kGlyphs = kPanels * kLabelsPerPanel * 10;
    const Own<Texture> texture = makeTexture();
    std::vector<Vertex> corners(size_t(kPanels * kIconsPerPanel + kGlyphs) * 4);
    for (size_t i = 0; i < corners.size(); ++i)
        corners[i] = {float(i / 4 % 1000) + (i % 2) * 20, (i / 2 % 2) * 20.f, 0, 0, {}};
    for (auto _ : state) {
        Canvas& canvas = Canvas::shared();
        canvas.beginFrame();
        for (size_t i = 0; i < corners.size(); i += 4) canvas.quads(texture, &corners[i], 1);
        canvas.endFrame();
    }
}

const Row kFrameRow("Frame of 500 nodes with 60 labels, without GL", Frame,
                    "the same quads from a flat list", FlatFrame);

} // namespace
