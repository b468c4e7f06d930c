/*
 * Connects an SDL window to the game: it creates the window and its GL context, runs the frame
 * loop and turns SDL events into touches, keys and text. Each turn of run handles the waiting
 * events first, so that the frame already reacts to them. Mouse and fingers share touch, which
 * gives each pressed one a number from fingers_. Text gathers in typed_ and is delivered before a
 * key or a new touch can change the field it belongs to, or at the latest when the event queue is
 * empty.
 */
#include "host/window.h"

#include "Classes/UI/Controller/popup_layer.h"
#include "Classes/UI/Dialog/dungeons/big_map.h"
#include "Classes/UI/Dialog/dungeons/dungeon_layer.h"
#include "Classes/UI/GameControls/player_actions.h"
#include "Classes/application/margins.h"
#include "engine/app.h"
#include "engine/frame_pacer.h"
#include "engine/image.h"
#include "engine/loop.h"
#include "engine/scroll.h"
#include "engine/text_entry.h"
#include "framework/data_file.h"
#include "host/keys.h"
#include "host/memory.h"

#include <SDL.h>
#include <algorithm>
#include <limits>
#include <stdexcept>

namespace host {

namespace {

// Both values share the ID type with SDL's fingers, so they are taken from the far end of its
// range.
constexpr int64_t kNobody = std::numeric_limits<int64_t>::min();
constexpr int64_t kMouse = kNobody + 1;

// Key codes of the phone
constexpr int kBackKey = 4;
constexpr int kMenuKey = 82;

/** Moves a map as a finger does. */
void drag(pane::Node& map, pane::Vec2 point, float notches) {
    constexpr float kNotch = 100; // points
    const auto touch = pane::Own<pane::Touch>::adopt(new pane::Touch);
    touch->previous = point;
    touch->current = point + pane::Vec2{0, notches * kNotch};
    map.qkOnNativeTouchEvent(map.toLocal(touch->location()), kTouchSlide, touch);
}

/** Scrolls the innermost list at that point of the window, or moves the map there. */
void turnWheel(float x, float y, float notches) {
    pane::Loop& loop = pane::Loop::shared();
    const pane::View& view = loop.view();
    pane::Node* screen = loop.runningScreen();
    if (!screen) return;
    // From window pixels to points: with a left margin of 100 pixels and a scale of 2, x = 300
    // becomes 100.
    const pane::Vec2 point{(x - view.viewport().left()) / view.scale(),
                           (y - view.viewport().bottom()) / view.scale()};
    pane::Node* node = screen->qkGetChildNodeFromPoint(screen->toLocal(loop.flip(point)),
                                                       kTouchChildren | kTouchSlide);
    // Goes from the node that was hit up through its parents, so the innermost list or map wins.
    // If there is none, the wheel does nothing.
    for (; node; node = node->parent()) {
        if (auto* list = dynamic_cast<pane::ScrollView*>(node)) {
            Hollowmere::PopupLayer::closeFor(*list);
            Hollowmere::PlayerActions::closeOpen();
            return list->turnWheel(notches);
        }
        if (dynamic_cast<Hollowmere::BigMap*>(node) ||
            dynamic_cast<Hollowmere::DungeonLayer*>(node))
            return drag(*node, point, notches);
    }
}

/** The largest size up to that one for which the screen has room, also for the window's title. */
pane::Size fitting(pane::Size size) {
    constexpr float kTitle = 40; // pixels
    SDL_Rect room;
    // Needs SDL's video to be initialized. If the size of the display is unknown, the wish is
    // returned unchanged.
    if (SDL_GetDisplayUsableBounds(0, &room) != 0) return size;
    return {std::min(size.width, float(room.w)), std::min(size.height, float(room.h) - kTitle)};
}

void showIcon(SDL_Window* window) {
    constexpr char kPicture[] = "ui/image/head/lantern_girl.png";
    const FileBytes file(Hollowmere::getFileData(kPicture, "rb", false));
    pane::Image image;
    if (!file || !pane::decodeImage(file->view(), image)) return;
    // The surface uses the pixels of the image without copying them, so the image must outlive it.
    // SDL keeps its own copy of the icon, and the surface can be freed at once.
    SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(
        image.rgba.data(), image.width, image.height, 32, image.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, icon);
    SDL_FreeSurface(icon);
}

void selectText(bool selected) {
    if (auto* field = dynamic_cast<pane::TextEntry*>(pane::Keyboard::client()))
        field->select(selected);
}

/** Tells the input method where the player writes. */
void placeInput() {
    const auto* field = dynamic_cast<pane::Node*>(pane::Keyboard::client());
    if (!field) return;
    const pane::View& view = pane::Loop::shared().view();
    const pane::Rect box =
        view.toPixels(field->worldTransform().apply(pane::Rect({}, field->contentSize())));
    // SDL counts y from the top of the window, the game from the bottom: in a frame 720 high, a
    // field whose upper edge is at 700 starts at y = 20.
    const SDL_Rect place{int(box.left()), int(view.frameSize().height - box.top()),
                         int(box.size.width), int(box.size.height)};
    SDL_SetTextInputRect(&place);
}

// Called whenever the keyboard's client changes. The place is set first, so that the input method
// opens at the new field.
void showKeyboard(bool shown) {
    placeInput();
    shown ? SDL_StartTextInput() : SDL_StopTextInput();
}

} // namespace

Window::Window(pane::Size size) {
    keepFreedMemory();
    // touch looks for kNobody to find a free number; without this, no press would be accepted.
    fingers_.fill(kNobody);
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");   // else each touch would be reported twice
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");  // some systems have no GL ES for GLX
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1"); // the input method shows unfinished words
    if (SDL_Init(SDL_INIT_VIDEO) != 0) throw std::runtime_error(SDL_GetError());
    // The attributes count only for windows and contexts created after them.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    const auto [width, height] = fitting(size);
    // If the size had to be cut, the window starts maximized. For example, 1280 x 720 with 728
    // usable pixels of height leaves 688.
    const bool fits = width == size.width && height == size.height;
    window_ = SDL_CreateWindow(
        "空谷幽冥", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, int(width), int(height),
        SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | (fits ? 0u : unsigned(SDL_WINDOW_MAXIMIZED)));
    context_ = window_ ? SDL_GL_CreateContext(window_) : nullptr;
    if (!context_) {
        // Copied before SDL_Quit, which may discard the message. The destructor doesn't run when a
        // constructor throws, so SDL is shut down here.
        const std::string reason = SDL_GetError();
        SDL_Quit();
        throw std::runtime_error(reason);
    }
    SDL_GL_SetSwapInterval(0); // the game limits its own frame rate
    showIcon(window_);
    // On desktops, SDL starts with text input on. It stays off until a field becomes the
    // keyboard's client.
    SDL_StopTextInput();
    pane::Keyboard::onClientChanged = showKeyboard;
}

Window::~Window() {
    // First, so that a field that loses the keyboard later doesn't call into SDL after its end.
    pane::Keyboard::onClientChanged = nullptr;
    SDL_GL_DeleteContext(context_);
    SDL_DestroyWindow(window_);
    SDL_Quit();
}

pane::Size Window::size() const {
    SDL_PumpEvents(); // the window manager may have changed it
    int width, height;
    SDL_GetWindowSize(window_, &width, &height);
    return {float(width), float(height)};
}

void Window::run() {
    pane::Loop& loop = pane::Loop::shared();
    pane::FramePacer pacer;
    while (!loop.ended()) {
        const float seconds = pacer.next();
        handleEvents();
        loop.pass(seconds);
        // Asked again after the pass, because an event or the pass itself may have ended the loop.
        if (loop.animating() && !loop.ended()) SDL_GL_SwapWindow(window_);
    }
}

void Window::handleEvents() {
    SDL_Event event;
    while (SDL_PollEvent(&event)) handle(event);
    flushTyped();
}

void Window::handle(const SDL_Event& event) {
    switch (event.type) {
    case SDL_QUIT:
        pane::Loop::shared().end();
        break;
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) showOrHide(false);
        if (event.window.event == SDL_WINDOWEVENT_RESTORED) showOrHide(true);
        if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
            // The new frame size must be set first, because placeInput calculates with it.
            pane::Loop::shared().view().setFrameSize(size());
            Hollowmere::paintMargins();
            placeInput();
        }
        break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT)
            touch(event.type == SDL_MOUSEBUTTONDOWN ? Phase::Begin : Phase::End, kMouse,
                  float(event.button.x), float(event.button.y));
        break;
    // Sent even when no button is pressed; touch drops it then, because the mouse holds no number.
    case SDL_MOUSEMOTION:
        touch(Phase::Move, kMouse, float(event.motion.x), float(event.motion.y));
        break;
    case SDL_MOUSEWHEEL:
        turnWheel(float(event.wheel.mouseX), float(event.wheel.mouseY), event.wheel.preciseY);
        break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
        // SDL gives finger positions as fractions of the window: 0.5 in a frame 1280 wide is pixel
        // 640.
        const auto [width, height] = pane::Loop::shared().view().frameSize();
        const Phase phase = event.type == SDL_FINGERDOWN ? Phase::Begin
                            : event.type == SDL_FINGERUP ? Phase::End
                                                         : Phase::Move;
        touch(phase, event.tfinger.fingerId, event.tfinger.x * width, event.tfinger.y * height);
        break;
    }
    case SDL_KEYDOWN:
        // Without key repeat, a long press of Escape closes only one dialog.
        if (!event.key.repeat || event.key.keysym.sym == SDLK_BACKSPACE)
            handleKey(event.key.keysym.sym, event.key.keysym.mod);
        break;
    case SDL_TEXTINPUT:
        typed_ += event.text.text;
        break;
    }
}

void Window::handleKey(int key, unsigned modifiers) {
    pane::View& view = pane::Loop::shared().view();
    const bool typing = pane::Keyboard::client() != nullptr;
    // Keeps the order of the input: if "ab" and Backspace arrive in the same frame, the text must
    // be in the field before its last letter is removed.
    if (typing) flushTyped();
    switch (key) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
        // While the player writes, Escape only leaves the field; the next press goes back in the
        // game.
        if (typing)
            pane::Keyboard::client()->detach();
        else
            view.keyDown(kBackKey);
        break;
    case SDLK_F1:
    case SDLK_MENU:
    case SDLK_APPLICATION:
        view.keyDown(kMenuKey);
        break;
    case SDLK_BACKSPACE:
        pane::Keyboard::backspace();
        break;
    case SDLK_F11:
        toggleFullScreen();
        break;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
        if (modifiers & KMOD_ALT)
            toggleFullScreen();
        else
            pressEnter();
        break;
    case SDLK_TAB:
        pressTab();
        break;
    case SDLK_a:
        if (modifiers & KMOD_CTRL) selectText(true);
        break;
    case SDLK_v:
        if (typing && modifiers & KMOD_CTRL) {
            char* text = SDL_GetClipboardText();
            // Nothing is lost by the assignment, since typed_ was flushed above. The text belongs
            // to the caller and must be freed with SDL_free.
            typed_ = text;
            flushTyped();
            SDL_free(text);
        }
        break;
    }
}

void Window::flushTyped() {
    if (typed_.empty()) return;
    pane::Keyboard::type(typed_.c_str());
    typed_.clear();
}

void Window::touch(Phase phase, int64_t finger, float x, float y) {
    // A press takes the lowest free number; a move or release looks for its own. With all eight in
    // use, a ninth finger finds none, and its later events are dropped too.
    const auto holder =
        std::find(fingers_.begin(), fingers_.end(), phase == Phase::Begin ? kNobody : finger);
    if (holder == fingers_.end()) return;
    const int id = int(holder - fingers_.begin());
    pane::View& view = pane::Loop::shared().view();
    switch (phase) {
    case Phase::Begin:
        // Before the touch, because it may move the keyboard to another field.
        flushTyped();
        selectText(false);
        *holder = finger;
        view.touchesBegin(1, &id, &x, &y);
        break;
    case Phase::Move:
        view.touchesMove(1, &id, &x, &y);
        break;
    case Phase::End:
        *holder = kNobody;
        view.touchesEnd(1, &id, &x, &y);
        break;
    }
}

void Window::toggleFullScreen() {
    // The desktop mode contains the bit of SDL_WINDOW_FULLSCREEN, so this test recognizes it.
    const bool isFull = SDL_GetWindowFlags(window_) & SDL_WINDOW_FULLSCREEN;
    SDL_SetWindowFullscreen(window_, isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

void Window::showOrHide(bool shown) {
    // SDL also reports "restored" when a maximized window shrinks back; the game must not enter
    // the foreground twice.
    if (shown == shown_) return;
    shown_ = shown;
    if (pane::App* app = pane::App::shared())
        shown ? app->enterForeground() : app->enterBackground();
}

} // namespace host
