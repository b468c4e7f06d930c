/*
 * Checks how the shared store loads, shares, decodes and drops textures, using small pictures
 * written into a temporary folder. Requests go out through ask() and their results collect in an
 * Asker, in the order of the requests, once untilLoaded() has let the loading finish. The later
 * tests follow the life of a texture: it is held by the store, gets its pixels when first drawn,
 * and can be dropped when nothing else uses it.
 */
#include "engine/sprite.h"
#include "engine/texture.h"
#include "tests/engine/painted.h"
#include "tests/engine/stage.h"
#include "tests/support/temporary_folder.h"

#include <gmock/gmock.h>

using namespace pane;
using testing::ElementsAre;
using testing::IsNull;
using testing::NotNull;

namespace {

class Asker : public Object {
public:
    // A failed request is recorded as null, so the list shows the failures in their place, too.
    void receive(Texture* texture) { answers.push_back(texture); }
    std::vector<Texture*> answers;
};

class Textures : public Stage {
protected:
    Textures() {
        for (const char* name : {"a.png", "b.png", "c.png"})
            writePng((folder / name).c_str(), painted({"R ", " ."}));
        // Begins with the signature of a PNG but has no picture data, so the failure comes from
        // decoding and not from a missing file.
        folder.write("broken.png", "\x89PNG\r\n\x1a\n and nothing");
    }
    void ask(const std::string& path) {
        TextureStore::shared().loadAsync(path.c_str(), {asker.get(), &Asker::receive});
    }

    TemporaryFolder folder;
    Own<Asker> asker = Own<Asker>::adopt(new Asker);
};

TEST_F(Textures, TransparentPixelsAreNotHit) {
    const Own<Texture> texture = TextureStore::shared().load((folder / "a.png").c_str());
    ASSERT_TRUE(texture);
    EXPECT_TRUE(texture->hitTest(0, 0));
    EXPECT_FALSE(texture->hitTest(1, 0));
    EXPECT_TRUE(texture->hitTest(1, 1)); // half clear
    // Fractions of the size: 0.9 * 2 = 1.8 falls into pixel 1 on both axes.
    EXPECT_TRUE(texture->hitTestF(0.9f, 0.9f));
    for (const auto& [x, y] : {std::pair(-1, 0), {0, -1}, {2, 0}, {0, 2}})
        EXPECT_FALSE(texture->hitTest(x, y));
    Image solid = painted({"  "});
    // Without an alpha channel each pixel counts as solid, although the alpha bytes are still 0.
    solid.hasAlpha = false;
    EXPECT_TRUE(Texture::create(solid)->hitTest(1, 0));
}

TEST_F(Textures, AnswerEachRequestOnce) {
    for (const char* name : {"a.png", "a.png", "broken.png", "missing.png"}) ask(folder / name);
    ask("");
    TextureStore::shared().loadAsync((folder / "b.png").c_str());
    EXPECT_THAT(asker->answers, ElementsAre()); // no answer during the call
    EXPECT_EQ(TextureStore::shared().report().total, 5);
    EXPECT_TRUE(surface.untilLoaded());
    EXPECT_THAT(asker->answers, ElementsAre(NotNull(), NotNull(), IsNull(), IsNull(), IsNull()));
    EXPECT_EQ(asker->answers[0], asker->answers[1]);
    // Just the two pictures that could be loaded are held; failures leave nothing in the store.
    EXPECT_EQ(TextureStore::shared().report().held, 2);

    // A loaded texture is returned within the call, also for another spelling of the path.
    ask(folder / "x.tpxml/../b.png");
    EXPECT_THAT(asker->answers.back(), NotNull());
    EXPECT_EQ(asker->answers.size(), 6u);
}

TEST_F(Textures, ADestroyedRequesterGetsNoAnswer) {
    // Watches the object without keeping it alive.
    Weak<Asker> watch = asker.get();
    ask(folder / "a.png");
    // The same picture is loaded synchronously meanwhile; both calls get the same texture.
    Texture* texture = TextureStore::shared().load((folder / "a.png").c_str());
    // Gives up the test's own reference. The pending request is now all that holds the asker,
    // until it has been answered.
    asker = nullptr;
    EXPECT_TRUE(watch.get()) << "held until the answer";
    EXPECT_TRUE(surface.untilLoaded());
    EXPECT_FALSE(watch.get());
    EXPECT_EQ(TextureStore::shared().find((folder / "a.png").c_str()), texture);
}

TEST_F(Textures, TheStoreDropsUnusedTextures) {
    TextureStore& store = TextureStore::shared();
    const Own<Texture> used = store.load((folder / "a.png").c_str());
    store.load((folder / "b.png").c_str());
    // Lets go of the temporary reference from the load above, so that just the store still holds
    // the second texture.
    surface.frames(1);
    store.removeUnused();
    EXPECT_EQ(store.report().held, 1);
    EXPECT_EQ(store.find((folder / "a.png").c_str()), used);
    // Unlike removeUnused(), this drops a texture that is in use. The object itself lives on
    // through the reference held here.
    store.remove((folder / "a.png").c_str());
    EXPECT_EQ(store.report().held, 0);
}

TEST_F(Textures, AreDecodedWhenTheyAreFirstDrawn) {
    Sprite* sprite = Sprite::create((folder / "a.png").c_str());
    // The size is known before any pixels are in memory.
    EXPECT_EQ(sprite->contentSize(), (Size{2, 2}));
    sprite->setVisible(false);
    screen->addChild(sprite);
    surface.frames(1);
    // The hidden sprite has been through a frame by now, so the next one shows that it still
    // causes no decoding.
    const size_t before = Texture::memoryOfAll();
    surface.frames(1);
    EXPECT_EQ(Texture::memoryOfAll(), before);
    sprite->setVisible(true);
    surface.frames(1);
    // 2 by 2 pixels of 4 bytes each, 16 in all.
    EXPECT_EQ(Texture::memoryOfAll(), before + 2 * 2 * 4);
}

TEST_F(Textures, StayWithinTheBudget) {
    constexpr int kSide = 2048, kCount = 12; // 16 MB each
    // Room for 10 of the 12 textures, as each takes 2048 * 2048 * 4 bytes, so at least two must
    // go.
    constexpr size_t kMost = 160 << 20;
    TextureStore& store = TextureStore::shared();
    const Image large{kSide, kSide, true, std::vector<uint8_t>(size_t(kSide) * kSide * 4), {}};
    writePng((folder / "large0.png").c_str(), large);
    const auto path = [&](int number) {
        return folder / ("large" + std::to_string(number) + ".png");
    };
    // The pictures are the same, but the store tells textures apart by path and so holds each one
    // separately.
    for (int i = 1; i < kCount; ++i) std::filesystem::copy_file(path(0), path(i));

    const Own<Texture> used = store.load(path(0).c_str());
    Sprite* sprite = Sprite::create();
    screen->addChild(sprite);
    for (int i = 0; i < kCount; ++i) {
        sprite->setTexture(store.load(path(i).c_str()));
        // Asking for number 1 in each round keeps it among the recently used, although it is drawn
        // just once.
        EXPECT_TRUE(store.load(path(1).c_str())->name()); // used again and again
        surface.frames(1);
        EXPECT_TRUE(sprite->texture()->isDecoded());
        EXPECT_LE(Texture::memoryOfAll(), kMost); // room is made first
    }
    // Releases the last texture, so that it is kept for being recent and not for being shown.
    sprite->setTexture(nullptr);
    // Number 0 is held by the test, number 1 was asked for again and again, and the last one is
    // the newest. Number 2 has gone unused the longest and has to make room.
    const std::pair<int, bool> kept[] = {{0, true}, {1, true}, {2, false}, {kCount - 1, true}};
    for (const auto& [number, isKept] : kept)
        EXPECT_EQ(store.find(path(number).c_str()) != nullptr, isKept) << number;
}

} // namespace
