#pragma once

#include "framework/xstring.h"

#include <cstdint>
#include <string>
#include <unordered_map>

namespace Hollowmere {

using pyx_singlebyte::XString;

/** Music and sounds. Names are relative to the download folders. */
class GameSound {
public:
    static GameSound* shared();

    XString GetAudioRealPath(const char* name) const;
    void PlayMusic(const char* name);
    unsigned PlaySound(const char* name, bool loop);
    void StopSound(unsigned id);
    void set_CanPlaySound(bool on) { soundAllowed_ = on; }
    void set_CanPlayMusic(bool on);
    bool get_CanPlayMusic() const { return musicAllowed_; }

private:
    XString currentMusic_;
    std::unordered_map<std::string, int64_t> soundTimes_; // time in milliseconds by path
    bool musicAllowed_ = true;
    bool soundAllowed_ = true;
};

/** Plays once the sound that the configuration names under this key. */
void PlaySoundOf(const char* key);

} // namespace Hollowmere
