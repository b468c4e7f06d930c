#pragma once

namespace pane {

/** Music and effects from files on disk; the format is detected from the content. Without an audio
 *  device, all calls do nothing and report no error. */
class Audio {
public:
    static void playMusic(const char* path, bool loop);
    static void stopMusic();
    static bool musicPlaying(); // true also during a pause
    /** Returns an id that is never used again, or 0 on failure. */
    static unsigned playEffect(const char* path, bool loop);
    static void stopEffect(unsigned id);
    static void stopAllEffects();
    /** Music and effects stand still, and go on afterwards. */
    static void pause();
    static void resume();
    static void close();
};

} // namespace pane
