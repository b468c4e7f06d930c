/*
 * Plays one piece of music and up to sixteen effects at a time through SDL_mixer. The first sound
 * opens the device; if that fails, everything stays silent until close() resets the state. Loaded
 * effects are kept by path until then. Callers hold ids, which are looked up in the table of
 * channels.
 */
#include "engine/audio.h"

#include "framework/log.h"
#include "framework/path.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <array>
#include <string>
#include <unordered_map>

namespace pane {

namespace {

enum class State { Closed, Open, Silent };

State state = State::Closed;
Mix_Music* music = nullptr;
std::unordered_map<std::string, Mix_Chunk*> sounds; // null for a file that can't be played
std::array<unsigned, 16> effects{};                 // by channel: id of the last effect
unsigned lastEffect = 0;

/** Opens the device at the first sound. A missing device is tried only once. */
bool Ready() {
    if (state == State::Closed) {
        const bool opened = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
                            Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 2048) == 0;
        state = opened ? State::Open : State::Silent;
        if (opened)
            Mix_AllocateChannels(int(effects.size()));
        else
            PYX::Log("There will be no sound: %s", SDL_GetError());
    }
    return state == State::Open;
}

/** Detects the format from the content, because unpacked sounds have a changed file extension. */
Mix_Chunk* Sound(const char* path) {
    // A new path starts with null. If its file is missing or can't be decoded, null remains and
    // later calls don't try again.
    const auto [entry, isNew] = sounds.try_emplace(path);
    if (isNew && PYX::IsRegularFile(path)) {
        // The 1 hands the stream to the mixer, which closes it.
        entry->second = Mix_LoadWAV_RW(SDL_RWFromFile(path, "rb"), 1);
        if (!entry->second) PYX::Log("Sound '%s' can't be played: %s", path, Mix_GetError());
    }
    return entry->second;
}

} // namespace

void Audio::playMusic(const char* path, bool loop) {
    // The old music ends even if the new file doesn't exist.
    stopMusic();
    if (!PYX::IsRegularFile(path) || !Ready()) return;
    music = Mix_LoadMUS_RW(SDL_RWFromFile(path, "rb"), 1);
    if (!music || Mix_PlayMusic(music, loop ? -1 : 0) != 0)
        PYX::Log("Music '%s' can't be played: %s", path, Mix_GetError());
}

void Audio::stopMusic() {
    if (music) Mix_FreeMusic(music); // stops it
    music = nullptr;
}

bool Audio::musicPlaying() {
    return music && Mix_PlayingMusic();
}

unsigned Audio::playEffect(const char* path, bool loop) {
    if (!path || !*path || !Ready()) return 0;
    Mix_Chunk* sound = Sound(path);
    // Channel -1 asks for a free one. If all sixteen are busy, the effect is dropped and the
    // caller gets 0.
    const int channel = sound ? Mix_PlayChannel(-1, sound, loop ? -1 : 0) : -1;
    // The new id replaces the old one of this channel. If 9 follows 5, stopEffect(5) finds nothing
    // and can't cut off the newer sound.
    return channel < 0 ? 0 : effects[size_t(channel)] = ++lastEffect;
}

void Audio::stopEffect(unsigned id) {
    // 0 also marks channels that haven't played yet.
    if (id == 0) return;
    for (size_t channel = 0; channel < effects.size(); ++channel)
        if (effects[channel] == id) Mix_HaltChannel(int(channel));
}

void Audio::stopAllEffects() {
    if (state == State::Open) Mix_HaltChannel(-1);
}

void Audio::pause() {
    if (state != State::Open) return;
    Mix_PauseMusic();
    Mix_Pause(-1);
}

void Audio::resume() {
    if (state != State::Open) return;
    Mix_ResumeMusic();
    Mix_Resume(-1);
}

void Audio::close() {
    if (state == State::Open) {
        stopMusic();
        stopAllEffects();
        // Chunks are freed after the channels have stopped and before the mixer closes.
        for (const auto& [path, sound] : sounds)
            if (sound) Mix_FreeChunk(sound);
        sounds.clear();
        effects.fill(0);
        Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    // Also leaves the silent state, so the next sound tries the device again.
    state = State::Closed;
}

} // namespace pane
