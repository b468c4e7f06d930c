#pragma once

#include "engine/geometry.h"

#include <array>
#include <string>

struct SDL_Window;
union SDL_Event;

namespace host {

/** The window that shows the game, with its mouse, touches and keys.
 *
 *  The mouse is treated as a finger; a new finger gets the lowest free number. The mouse wheel
 *  scrolls the list under the mouse. */
class Window {
public:
    explicit Window(pane::Size size);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    /** In pixels; a small screen may leave less than was asked for. */
    pane::Size size() const;
    /** Runs the game until it ends or the window is closed. */
    void run();

private:
    enum class Phase { Begin, Move, End };

    void handleEvents();
    void handle(const SDL_Event& event);
    void handleKey(int key, unsigned modifiers);
    void touch(Phase phase, int64_t finger, float x, float y);
    void flushTyped();
    void showOrHide(bool shown);
    void toggleFullScreen();

    SDL_Window* window_;
    void* context_;
    std::array<int64_t, 8> fingers_; // the finger ID that uses each touch number
    std::string typed_;              // collected, because a word may arrive in pieces
    bool shown_ = true;
};

} // namespace host
