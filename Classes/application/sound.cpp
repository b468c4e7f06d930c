/*
 * Turns sound names into files and starts music and effects from them. Play requests pass through
 * GetAudioRealPath first, and a name without a file is dropped silently. PlayMusic remembers its
 * path even while music is off, which lets set_CanPlayMusic start the latest request later.
 * PlaySound remembers when each path last played, to refuse rapid repeats.
 */
#include "Classes/application/sound.h"

#include "Classes/application/config.h"
#include "engine/audio.h"
#include "engine/clock.h"
#include "engine/file_utils.h"
#include "framework/path.h"

#include <cstdlib>

namespace Hollowmere {

namespace {

constexpr int64_t kRepeatMilliseconds = 100;

/** Returns the path or, for renamed unpacked sounds, the path with "_" as its last character. */
XString existingSound(XString path) {
    if (PYX::IsRegularFile(path)) return path;
    // The name keeps its length: "hit.mp3" becomes "hit.mp_".
    path.GetBuffer()[path.GetLength() - 1] = '_';
    return PYX::IsRegularFile(path) ? path : XString();
}

} // namespace

XString GameSound::GetAudioRealPath(const char* name) const {
    if (!name || !*name) return {};
    if (*name == '/') return existingSound(name);
    for (const XString& folder : FileUtils::sharedFileUtils()->getDownloadPath()) {
        const XString found =
            existingSound(_pyxFileGetFullPathA(_pyxFileFixupPathExA(folder, false), name));
        // The first folder in list order that has the file wins.
        if (!found.IsEmpty()) return found;
    }
    return {};
}

void GameSound::PlayMusic(const char* name) {
    const XString path = GetAudioRealPath(name);
    if (path.IsEmpty()) return;
    // The same track requested again goes on playing instead of starting over.
    if (pane::Audio::musicPlaying() && currentMusic_ == path) return;
    currentMusic_ = path;
    if (musicAllowed_) pane::Audio::playMusic(path, true);
}

unsigned GameSound::PlaySound(const char* name, bool loop) {
    if (!name || !soundAllowed_) return 0;
    const XString path = GetAudioRealPath(name);
    if (path.IsEmpty()) return 0;
    const int64_t now = pane::Clock::milliseconds();
    // try_emplace leaves the time of a known path untouched; isNew lets a first play through
    // although its difference is 0.
    const auto [last, isNew] = soundTimes_.try_emplace(path.c_str(), now);
    // The device's clock may have been set back.
    if (!isNew && std::abs(now - last->second) < kRepeatMilliseconds) return 0;
    // Only an accepted request moves the time: of requests at 0, 60 and 120 ms, the first and the
    // third play.
    last->second = now;
    return pane::Audio::playEffect(path, loop);
}

void GameSound::StopSound(unsigned id) {
    pane::Audio::stopEffect(id);
}

void GameSound::set_CanPlayMusic(bool on) {
    soundAllowed_ = on;
    if (on == musicAllowed_) return;
    // Must be set before PlayMusic, which reads it.
    musicAllowed_ = on;
    if (on)
        PlayMusic(currentMusic_);
    else
        pane::Audio::stopMusic();
    GameConfig::shared()->set_ProfileText("set_up/music", on ? "1" : "0");
}

void PlaySoundOf(const char* key) {
    GameSound::shared()->PlaySound(GameConfig::shared()->get_ConfigText(key), false);
}

} // namespace Hollowmere
