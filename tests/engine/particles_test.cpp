/*
 * Writes small effect files next to a picture of 2 by 2 pixels, loads them as particles and counts
 * how many are alive after some frames. One test follows a normal effect from its rise to its end,
 * the other feeds in numbers and files that cannot be used.
 */
#include "engine/particles.h"
#include "tests/engine/painted.h"
#include "tests/engine/stage.h"
#include "tests/support/temporary_folder.h"

using namespace pane;

namespace {

class ParticlesTest : public Stage {
protected:
    // Each call overwrites the same file, so an effect must be read before the next one is
    // written.
    Particles* read(const std::string& pairs) {
        return Particles::create(
            folder.write("effect.plist", "<plist><dict>" + pairs + "</dict></plist>").c_str());
    }
    TemporaryFolder folder;
    // Has to stay below the folder, as members are initialised in the order of their declaration
    // and the picture is written into it.
    const bool written = writePng((folder / "spark.png").c_str(), painted({"WW", "WW"}));
    const std::string texture = "<key>textureFileName</key><string>spark.png</string>";
};

TEST_F(ParticlesTest, RiseAndFade) {
    Particles* sparks = read(texture + "<key>maxParticles</key><integer>40</integer>"
                                       "<key>startSize</key><real>24</real>"
                                       "<key>sourceVarianceX</key><real>20</real>"
                                       "<key>speed</key><real>200</real>"
                                       "<key>angleVariance</key><real>15</real>"
                                       "<key>finishGreen</key><real>0</real>"
                                       "<key>duration</key><real>2</real>");
    ASSERT_TRUE(sparks);
    EXPECT_EQ(sparks->startSize(), 24);
    sparks->setPosition({640, 200});
    screen->addChild(sparks);
    surface.frames(60);
    EXPECT_NEAR(sparks->alive(), 39, 2);
    save("particles");
    // save() has just drawn a frame, and this counts its calls: all particles share one texture
    // and go out in a single call.
    EXPECT_EQ(Canvas::shared().drawCalls(), 1);
    // After 150 frames in all, the effect has stopped emitting and its last particles have gone.
    surface.frames(90);
    EXPECT_EQ(sparks->alive(), 0);
}

TEST_F(ParticlesTest, LimitTheNumbersInAFile) {
    // Neither number can be used as it stands: 1e30 does not fit an integer, and a lifespan that
    // is not a number compares false with any age.
    Particles* many = read(texture + "<key>maxParticles</key><real>1e30</real>"
                                     "<key>lifespan</key><real>nan</real>");
    ASSERT_TRUE(many);
    screen->addChild(many);
    surface.frames(5, 1);
    EXPECT_LE(many->alive(), 2000);
    // Without a usable picture or without the file itself, the result is null, not an effect that
    // shows nothing.
    EXPECT_FALSE(read("<key>textureFileName</key><string>missing.png</string>"));
    EXPECT_FALSE(read("<key>startSize</key><real>3</real>"));
    EXPECT_FALSE(Particles::create((folder / "missing.plist").c_str()));
}

} // namespace
