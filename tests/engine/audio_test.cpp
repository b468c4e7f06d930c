/*
 * Plays a silent wave through pane::Audio on SDL's dummy driver and checks effect numbers, music
 * state and the handling of unusable files. Audio works through static calls, so the fixture's
 * destructor closes it to keep one test's sounds out of the next. The sound file lives in a folder
 * that belongs to the fixture.
 */
#include "engine/audio.h"
#include "tests/support/temporary_folder.h"
#include "tests/support/wave.h"

#include <chrono>
#include <gtest/gtest.h>
#include <thread>

namespace {

using pane::Audio;

class AudioTest : public testing::Test {
protected:
    AudioTest() { setenv("SDL_AUDIODRIVER", "dummy", 1); }
    ~AudioTest() override { Audio::close(); }

    TemporaryFolder folder;
    // Needs folder to be declared first. The odd extension means the format has to be found from
    // the content.
    const std::string sound = folder.write("click.wa_", SilentWave());
};

TEST_F(AudioTest, RecognisesFormatsAndNumbersEachEffect) {
    const unsigned first = Audio::playEffect(sound.c_str(), true);
    const unsigned second = Audio::playEffect(sound.c_str(), false);
    EXPECT_NE(first, 0u);
    EXPECT_GT(second, first);
    Audio::stopEffect(first);
    EXPECT_GT(Audio::playEffect(sound.c_str(), false), second);

    Audio::playMusic(sound.c_str(), true);
    Audio::pause();
    EXPECT_TRUE(Audio::musicPlaying());
    Audio::resume();
    Audio::stopMusic();
    EXPECT_FALSE(Audio::musicPlaying());
}

TEST_F(AudioTest, MusicBeginsAgainAfterItsEnd) {
    const std::string shortOne = folder.write("short.wav", SilentWave(400));
    for (const bool loops : {true, false}) {
        Audio::playMusic(shortOne.c_str(), loops);
        // Outlasts the short sound, so only looping music is still playing.
        std::this_thread::sleep_for(std::chrono::milliseconds(500));
        EXPECT_EQ(Audio::musicPlaying(), loops);
    }
}

TEST_F(AudioTest, IgnoresInvalidFiles) {
    const std::string text = folder.write("text.wav", "this is not a sound");
    for (const std::string& path : {std::string(), folder.path(), folder / "missing", text}) {
        EXPECT_EQ(Audio::playEffect(path.c_str(), false), 0u) << path;
        Audio::playMusic(path.c_str(), true);
        EXPECT_FALSE(Audio::musicPlaying()) << path;
    }
    // Forces the next effect to open the audio device again, now under a driver that does not
    // exist.
    Audio::close();
    setenv("SDL_AUDIODRIVER", "none such", 1);
    EXPECT_EQ(Audio::playEffect(sound.c_str(), false), 0u);
}

} // namespace
