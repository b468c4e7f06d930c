/*
 * Draws small scenes through the node tree and compares single pixels, draw call counts or whole
 * pictures with expected values. Textures are painted from letters, one per texel, and scaled up
 * so that a probed pixel lies well inside one colour. Nodes go below the stage's screen, and
 * pixelAt counts from the lower left corner, as node positions do. Later tests draw text, first in
 * one frame size and then in three.
 */
#include "engine/label.h"
#include "engine/nine_patch.h"
#include "engine/progress.h"
#include "engine/sprite.h"
#include "tests/engine/painted.h"
#include "tests/engine/stage.h"

using namespace pane;

namespace {

constexpr Rgb kRed{255, 0, 0}, kGreen{0, 255, 0}, kBlue{0, 0, 255};

/** Clips its children to a rectangle of the view. */
class Clipper : public Node {
public:
    // Hands the first reference to the pool, so a parent that takes the node becomes its owner.
    explicit Clipper(const Rect& rect) : rect_(rect) { autorelease(); }
    void visit() override {
        // Push and pop must enclose the visit of the children. A clip left on the stack would also
        // cut nodes that are drawn later.
        Canvas::shared().pushClip(rect_);
        Node::visit();
        Canvas::shared().popClip();
    }

private:
    Rect rect_;
};

class Drawing : public Stage {
protected:
    /** Places a node by its lower left corner. */
    template <class T>
    T* put(T* node, Vec2 at, float scale = 1, Node* parent = nullptr) {
        // With the anchor at the lower left, the position is that corner whatever the scale.
        node->setAnchor({0, 0});
        node->setPosition(at);
        node->setScale(scale);
        (parent ? parent : screen)->addChild(node);
        return node;
    }
    // Stretches the single white texel to the size of the rectangle, so the scale equals the size
    // in units, and tints it. White takes on the tint unchanged.
    Sprite* putBlock(Rgb color, const Rect& rect, Node* parent = nullptr) {
        Sprite* block = put(Sprite::create(white), rect.origin, 1, parent);
        block->setScaleX(rect.size.width);
        block->setScaleY(rect.size.height);
        block->setColor(color);
        return block;
    }

    Own<Texture> white = Texture::create(painted({"W"}));
};

TEST_F(Drawing, SpritesAreUpright) {
    // The first string is the top row: red is at the upper left and blue at the lower left. At
    // scale 100 a texel covers 100 by 100 pixels.
    Own<Texture> corners = Texture::create(painted({"RG", "BW"}));
    Sprite* sprite = put(Sprite::create(corners), {0, 0}, 100);
    EXPECT_EQ(pixelAt(10, 10), (Pixel{0, 0, 255}));
    EXPECT_EQ(pixelAt(10, 190), (Pixel{255, 0, 0}));
    EXPECT_EQ(pixelAt(190, 190), (Pixel{0, 255, 0}));
    // Cuts out the one texel in the second column and second row. The content size has to follow
    // the cutout, not the whole texture.
    sprite->setCutout(Cutout::create(corners, {1, 0, 1, 1}));
    EXPECT_EQ(sprite->contentSize(), (Size{1, 1}));
    sprite->setTexture(nullptr);
    EXPECT_EQ(pixelAt(10, 10), (Pixel{0, 0, 0}));
}

TEST_F(Drawing, UsesProgramsAndBlendModes) {
    putBlock(kBlue, {0, 0, 100, 100});
    Own<Texture> red = Texture::create(painted({"R"}));
    Sprite* sprite = put(Sprite::create(red), {0, 0}, 50);
    // The red sprite lies on a blue block, so a result shows both source and blend. Opacity 51 is
    // a fifth of 255: red gives 51 and the blue below keeps 204. Adding keeps both at 255. In the
    // Dot3 case pure red picks out the first component of the colour, 76, as grey.
    const struct {
        const char* program;
        Blend blend;
        Rgb color;
        uint8_t opacity;
        Pixel result;
    } cases[] = {
        {"ShaderPositionTextureColor", {}, {255, 255, 255}, 255, {255, 0, 0}},
        {"ShaderPositionTextureColor", {}, {255, 255, 255}, 51, {51, 0, 204}},
        {"ShaderPositionTextureColor", kAdditive, {255, 255, 255}, 255, {255, 0, 255}},
        {"ShaderPositionTextureA8Color", {}, {40, 50, 60}, 255, {40, 50, 60}},
        {"ShaderPositionTextureDot3Color", {}, {76, 150, 29}, 255, {76, 76, 76}},
        {"ShaderPositionTextureFlash", {}, {255, 240, 0}, 51, {42, 40, 204}},
        {"ShaderPositionTextureEmbers", {}, {255, 255, 255}, 255, {255, 0, 0}},
        {"ShaderPositionTextureEmbers", {}, {255, 255, 255}, 0, {0, 0, 255}},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.program);
        sprite->setProgram(programByName(each.program));
        sprite->setBlend(each.blend);
        sprite->setColor(each.color);
        sprite->setOpacity(each.opacity);
        EXPECT_EQ(pixelAt(20, 20), each.result);
    }
    EXPECT_EQ(programByName("ShaderOfNobody"), nullptr);
}

TEST_F(Drawing, JoinsDrawCallsAndKeepsTheOrder) {
    Own<Texture> other = Texture::create(painted({"R"}));
    for (int row = 0; row < 20; ++row) {
        // Rows are 30 apart and 28 high, so they do not touch. The blue blocks can therefore share
        // one call and the red squares another without changing the picture, although they were
        // added in turns.
        putBlock(kBlue, {0, row * 30.f, 200, 28});
        put(Sprite::create(other), {10, row * 30.f + 4}, 20);
    }
    surface.frames(1);
    EXPECT_EQ(Canvas::shared().drawCalls(), 2);
    // A quad above two batches must be drawn after both.
    putBlock(kGreen, {15, 0, 10, 600});
    // The green bar covers x from 15 to 25 and the lowest red square x from 10 to 30. Pixel 20
    // must be green, while 12 still shows red beside the bar.
    EXPECT_EQ(pixelAt(20, 10), (Pixel{0, 255, 0}));
    EXPECT_EQ(pixelAt(12, 10), (Pixel{255, 0, 0}));
    EXPECT_EQ(pixelAt(150, 590), (Pixel{0, 0, 255}));
}

TEST_F(Drawing, ClipsNest) {
    // The clips share only x from 200 to 300 and y from 100 to 200, so green may appear just
    // there. At (350, 150) the inner clip alone would allow it, but the outer one forbids it.
    Clipper* outer = new Clipper({100, 100, 200, 200});
    Clipper* inner = new Clipper({200, 0, 300, 200});
    screen->addChild(outer);
    outer->addChild(inner);
    // Added after the inner clipper, yet drawn below it because of its lower z.
    putBlock(kRed, {0, 0, 600, 600}, outer)->setZ(-1);
    putBlock(kGreen, {0, 0, 600, 600}, inner);
    putBlock(kBlue, {500, 500, 50, 50});
    EXPECT_EQ(pixelAt(99, 150), (Pixel{0, 0, 0}));
    EXPECT_EQ(pixelAt(150, 150), (Pixel{255, 0, 0}));
    EXPECT_EQ(pixelAt(250, 150), (Pixel{0, 255, 0}));
    EXPECT_EQ(pixelAt(250, 250), (Pixel{255, 0, 0}));
    EXPECT_EQ(pixelAt(350, 150), (Pixel{0, 0, 0}));
    // Lies outside both clips and shows that they were popped.
    EXPECT_EQ(pixelAt(510, 510), (Pixel{0, 0, 255}));
}

TEST_F(Drawing, NinePatchKeepsItsCorners) {
    Own<Texture> frame = Texture::create(painted({"RRG", "RWG", "BBG"}));
    NinePatch* patch = new NinePatch;
    patch->autorelease();
    ASSERT_TRUE(patch->init(frame, {}, {}));
    // One unit is 11 pixels, so the patch of 30 by 20 units covers 330 by 220 pixels and its
    // corners stay 11 pixels wide. Pixel (5, 214) is in the upper left corner, (165, 5) in the
    // lower edge.
    put(patch, {0, 0}, 11);
    patch->setContentSize({30, 20});
    EXPECT_EQ(pixelAt(5, 214), (Pixel{255, 0, 0}));
    EXPECT_EQ(pixelAt(165, 5), (Pixel{0, 0, 255}));
    EXPECT_EQ(pixelAt(324, 110), (Pixel{0, 255, 0}));
    EXPECT_GT(pixelAt(165, 110).b, 250);
    patch->setShowCenter(false);
    EXPECT_EQ(pixelAt(165, 110), (Pixel{0, 0, 0}));
    patch->setContentSize({1, 1}); // smaller than its corners together
    // The patch is now 11 pixels square, and its upper left corner must still show in the shrunken
    // space.
    EXPECT_EQ(pixelAt(3, 8), (Pixel{255, 0, 0}));

    // A patch without a picture has to get through a frame as well.
    put(NinePatch::create(), {0, 0})->setContentSize({50, 50});
    surface.frames(1);
}

TEST_F(Drawing, ProgressShowsItsPercentage) {
    Sprite* fill = Sprite::create(white);
    fill->setScale(100);
    ProgressBar* bar = put(ProgressBar::create(fill), {0, 0});
    // The bar takes its size from the fill with the scale included: one texel times 100.
    EXPECT_EQ(bar->contentSize(), (Size{100, 100}));
    // Points near the middles of the four edges: top, right, bottom, left.
    const Vec2 probes[] = {{60, 95}, {95, 50}, {40, 5}, {5, 50}};
    // Types 0 and 1 sweep from the top, clockwise and the other way. The bottom probe is slightly
    // left of the middle, about 53% of the way clockwise and 47% the other way, so type 1 at 48%
    // just reaches it. Types 2 to 5 grow from the left, right, bottom and top.
    const struct {
        int type;
        float percentage;
        const char* lit;
    } cases[] = {{0, 40, "xx.."}, {1, 48, "..xx"}, {2, 30, "...x"}, {3, 30, ".x.."},
                 {4, 30, "..x."}, {5, 30, "x..."}, {2, 0, "...."},  {0, 100, "xxxx"}};
    for (const auto& each : cases) {
        bar->setLayoutType(each.type);
        bar->setPercentage(each.percentage);
        std::string lit;
        for (const Vec2 probe : probes) lit += pixelAt(int(probe.x), int(probe.y)).r ? 'x' : '.';
        EXPECT_EQ(lit, each.lit) << "type " << each.type << " at " << each.percentage;
    }
    // Values above the range are clamped to 100.
    bar->setPercentage(1e9f);
    EXPECT_EQ(bar->percentage(), 100);
}

class Lines : public Node {
public:
    void draw() override {
        setDrawColor(0xff0000ffu); // red, solid
        // Three points make two joined segments. The half puts the line on the middle of a pixel
        // row.
        const float strip[] = {0, 0.5f, 50, 0.5f, 50, 50};
        DrawLineStrips(strip, 2);
        setDrawColor(Rgba{0, 255, 0, 255});
        // Four points make two separate lines, with a gap from x 10 to 30 that the test probes at
        // 120.
        const float pair[] = {0, 20.5f, 10, 20.5f, 30, 20.5f, 40, 20.5f};
        DrawLines(pair, 2);
    }
};

TEST_F(Drawing, LinesUseTheSpaceOfTheirNode) {
    // Lines does not put itself into the pool, so the test holds the first reference.
    Own<Node> lines = Own<Node>::adopt(new Lines);
    put(lines.get(), {100, 100});
    EXPECT_EQ(pixelAt(125, 100), (Pixel{255, 0, 0}));
    EXPECT_EQ(pixelAt(105, 120), (Pixel{0, 255, 0}));
    EXPECT_EQ(pixelAt(120, 120), (Pixel{0, 0, 0}));
    EXPECT_EQ(Canvas::shared().drawCalls(), 2);
}

TEST_F(Drawing, SurvivesALostContext) {
    put(Sprite::create("ui/image/common/panel/window.png"), {20, 20});
    put(Label::create("失而复得", "default.ttf", 32), {40, 100});
    surface.frames(1);
    const Image before = surface.picture();
    Canvas::shared().rebuild();
    surface.frames(1); // textures that were not uploaded again are not drawn
    TextureStore::shared().reloadAll();
    surface.frames(1);
    EXPECT_EQ(surface.picture().rgba, before.rgba);
}

TEST_F(Drawing, ANumberThatIsTooLongForItsLineKeepsItsLastDigit) {
    Label* label = Label::create("", "default.ttf", 24, {52, 32});
    label->setPosition({100, 100});
    screen->addChild(label);
    // Returns the pixels of a whole frame. The two numbers differ only in their last digit, so
    // equal pictures would mean that this digit was lost.
    const auto drawn = [&](const char* number) {
        label->setText(number);
        surface.frames(1);
        return surface.picture().rgba;
    };
    EXPECT_NE(drawn("+2200"), drawn("+2207"));
}

/** The same text in frames smaller and larger than the design. */
class TextInFrame : public Stage, public testing::WithParamInterface<float> {
protected:
    // The parameter is the scale of the frame: 0.667 gives 853 by 480 pixels, 1.5 gives 1920 by
    // 1080.
    TextInFrame() : Stage(int(1280 * GetParam()), int(720 * GetParam())) {}
};

TEST_P(TextInFrame, IsSharp) {
    float top = 700;
    for (const float size : {16.f, 18.f, 20.f, 24.f, 28.f, 32.f, 40.f}) {
        Label* label = Label::create("江湖路远，有缘再会。The quick brown fox 2048 次。\n"
                                     "第二行：少侠请留步！",
                                     "default.ttf", size, {}, HAlign::Left);
        label->setAnchor({0, 1});
        // The fraction keeps the text off whole pixels, where sharpness would come by itself. The
        // anchor is the upper left corner, so top can move down by the height of each label.
        label->setPosition({20.3f, top});
        top -= label->contentSize().height + 8;
        screen->addChild(label);
    }
    save("text_" + std::to_string(int(GetParam() * 720)));
    // The text is sharp at every scale: some pixels have the full colour.
    int full = 0;
    const Image image = surface.picture();
    for (size_t i = 0; i < image.rgba.size(); i += 4) full += image.rgba[i] == 255;
    // The number of covered pixels grows with the square of the scale: at 1.5 at least 4500 are
    // needed.
    EXPECT_GT(full, 2000 * GetParam() * GetParam());
}

INSTANTIATE_TEST_SUITE_P(Drawing, TextInFrame, testing::Values(0.667f, 1.f, 1.5f));

} // namespace
