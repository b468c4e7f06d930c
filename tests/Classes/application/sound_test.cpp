/*
 * Checks how sound names are matched to files, how soon a sound may start again, and what
 * switching the music off and on does. The files hold silence, and some have an underscore for the
 * last letter of their extension.
 */
#include "engine/audio.h"
#include "engine/clock.h"
#include "tests/Classes/application/application_stage.h"
#include "tests/support/wave.h"

namespace {

class SoundTest : public ApplicationStage {
protected:
    SoundTest() {
        // Has to be set before launch(), so that SDL plays into its dummy driver and the test
        // needs no sound device.
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        for (const char* name : {"hit.wa_", "click.wav", "valley.og_", "town.ogg"})
            folder.write(std::string("download/sound/") + name, SilentWave());
        launch();
    }
    bool plays(const char* name) { return application.PlaySound(name, false) != 0; }
};

TEST_F(SoundTest, FindsRenamedSoundFiles) {
    const std::string sounds = folder / "download/sound/";
    const struct {
        std::string name, path;
    } cases[] = {
        {"sound/click.wav", sounds + "click.wav"},
        {"sound/hit.wav", sounds + "hit.wa_"},
        {sounds + "hit.wav", sounds + "hit.wa_"},
        {"sound/missing.wav", ""},
        {"sound", ""}, // a folder
        {"", ""},
    };
    for (const auto& [name, path] : cases)
        EXPECT_EQ(application.GetAudioRealPath(name.c_str()).c_str(), path) << name;
}

TEST_F(SoundTest, LimitsHowOftenASoundStarts) {
    EXPECT_TRUE(plays("sound/hit.wav"));
    EXPECT_FALSE(plays("sound/hit.wav"));
    EXPECT_TRUE(plays("sound/click.wav"));
    surface.frames(1, 0.099);
    // The limit is 0.1 seconds for each sound: at 0.099 the start is refused, and 0.001 later it
    // succeeds. The refused attempt does not begin a new waiting time.
    EXPECT_FALSE(plays("sound/hit.wav"));
    surface.frames(1, 0.001);
    EXPECT_TRUE(plays("sound/hit.wav"));
    // The last start now lies an hour in the future, which must not silence the sound until the
    // clock has caught up.
    pane::Clock::advance(-3600);
    EXPECT_TRUE(plays("sound/hit.wav")) << "the clock was set back";
    EXPECT_FALSE(plays("sound/missing.wav"));
    EXPECT_FALSE(plays(nullptr));
}

TEST_F(SoundTest, TheLastMusicStartsWhenItIsSwitchedOn) {
    application.PlayMusic("sound/valley.ogg");
    EXPECT_TRUE(pane::Audio::musicPlaying());
    // The switch also silences single sounds and is stored in the profile.
    application.set_CanPlayMusic(false);
    EXPECT_FALSE(pane::Audio::musicPlaying());
    EXPECT_FALSE(plays("sound/hit.wav"));
    EXPECT_STREQ(application.get_Profile().FindAttribValueEx("set_up/music"), "0");

    application.PlayMusic("sound/town.ogg");
    // Asked for last and not found, this must not keep music from starting when it is switched on.
    application.PlayMusic("sound/missing.ogg");
    EXPECT_FALSE(pane::Audio::musicPlaying());
    application.set_CanPlayMusic(true);
    EXPECT_TRUE(pane::Audio::musicPlaying());
    EXPECT_TRUE(plays("sound/hit.wav"));
}

} // namespace
