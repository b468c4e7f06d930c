/*
 * Feeds SDL events into a real window on SDL's offscreen driver and checks what reaches the
 * engine: touches, keys, typed text and turns of the mouse wheel. The fixture opens the window and
 * makes a recording listener the engine's touch dispatcher. A test queues its events behind each
 * other and runs the window until it closes, so the expectations are checked only after that. The
 * engine's loop is shared by the whole process and must be reset before the window goes.
 */
#include "Classes/UI/Controller/popup_layer.h"
#include "engine/loop.h"
#include "engine/scroll.h"
#include "engine/sheet.h"
#include "engine/text_entry.h"
#include "host/window.h"

#include <SDL.h>
#include <gmock/gmock.h>

/** Keeps libraries loaded. The graphics driver leaks memory when it is unloaded with its window,
 *  and the leak checker can't name a library that is no longer loaded. */
extern "C" int dlclose(void*) noexcept {
    return 0;
}

namespace {

using testing::ElementsAre;

// Writes touches, keys and text into one list, so that a test can check their order across both
// interfaces.
class Listener : public qkNativeTouchDispatcher, public pane::KeyboardClient {
public:
    std::vector<std::string> heard;

    void handleTouchesBegin(int, int ids[], float xs[], float ys[]) override {
        tell("begin", ids[0], xs[0], ys[0]);
    }
    void handleTouchesMove(int, int ids[], float xs[], float ys[]) override {
        tell("move", ids[0], xs[0], ys[0]);
    }
    void handleTouchesEnd(int, int ids[], float xs[], float ys[]) override {
        tell("end", ids[0], xs[0], ys[0]);
    }
    void handleTouchesCancel(int, int[], float[], float[]) override {}
    void handleKeypad(int key) override { heard.push_back("key " + std::to_string(key)); }
    void hookEvents(pane::Node*, unsigned) override {}
    void unhookEvents(pane::Node*) override {}

    bool canAttach() override { return true; }
    void insertText(const char* text, int) override {
        heard.push_back(std::string("type ") + text);
    }
    void deleteBackward() override { heard.push_back("erase"); }

private:
    void tell(const char* what, int id, float x, float y) {
        // The parentheses make a std::string first; `what + " "` would add two pointers.
        // Coordinates lose their fractions, so that they compare as plain text.
        heard.push_back(what + (" " + std::to_string(id)) + " " + std::to_string(int(x)) + " " +
                        std::to_string(int(y)));
    }
};

class WindowTest : public testing::Test {
protected:
    WindowTest() {
        // SDL reads the variable when its video part starts, so it must be set before the window
        // is created.
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        window.emplace(pane::Size{640, 360});
        pane::Loop::shared().view().setFrameSize({640, 360});
        pane::Loop::shared().setNativeTouchDispatcher(listener);
    }
    ~WindowTest() override {
        // The loop goes while its window still exists. The listener outlives both, since members
        // are destroyed after this body.
        pane::Loop::reset();
        window.reset();
    }

    /** Handles the events in one frame and closes the window. */
    void run(std::initializer_list<SDL_Event> events) {
        // Copied, because the list's elements are const and SDL_PushEvent takes a pointer to a
        // mutable event.
        for (SDL_Event event : events) SDL_PushEvent(&event);
        SDL_Event quit{.type = SDL_QUIT};
        SDL_PushEvent(&quit);
        window->run();
    }

    static SDL_Event mouse(unsigned type, int x, int y) {
        SDL_Event event{.type = type};
        // SDL_Event is a union, so the coordinates must go into the member that belongs to the
        // type.
        if (type == SDL_MOUSEMOTION)
            event.motion.x = x, event.motion.y = y;
        else
            event.button.button = SDL_BUTTON_LEFT, event.button.x = x, event.button.y = y;
        return event;
    }
    static SDL_Event finger(unsigned type, SDL_FingerID id, float x, float y) {
        SDL_Event event{.type = type};
        event.tfinger.fingerId = id;
        event.tfinger.x = x;
        event.tfinger.y = y;
        return event;
    }
    static SDL_Event key(int symbol, bool repeat = false) {
        SDL_Event event{.type = SDL_KEYDOWN};
        event.key.repeat = repeat;
        event.key.keysym.sym = symbol;
        return event;
    }
    static SDL_Event text(const char* typed) {
        SDL_Event event{.type = SDL_TEXTINPUT};
        SDL_strlcpy(event.text.text, typed, sizeof event.text.text);
        return event;
    }

    const pane::Own<Listener> listener = pane::Own<Listener>::adopt(new Listener);
    std::optional<host::Window> window;
};

TEST_F(WindowTest, GivesEachFingerTheLowestFreeNumber) {
    // The mouse takes 0 and finger 70001 takes 1. The release of the mouse frees 0, which 70002
    // gets, while 70001 keeps 1.
    run({mouse(SDL_MOUSEMOTION, 1, 1), // nothing is pressed
         mouse(SDL_MOUSEBUTTONDOWN, 64, 36), finger(SDL_FINGERDOWN, 70001, 0.5f, 0.5f),
         mouse(SDL_MOUSEBUTTONUP, 64, 36), finger(SDL_FINGERDOWN, 70002, 0.25f, 0.25f),
         finger(SDL_FINGERMOTION, 70001, 0.75f, 0.5f), finger(SDL_FINGERUP, 70001, 0.75f, 0.5f)});
    // The engine counts two units for a pixel of the window: the mouse's 64 becomes 128, and 0.25
    // of the width of 640 becomes 320.
    EXPECT_THAT(listener->heard, ElementsAre("begin 0 128 72", "begin 1 640 360", "end 0 128 72",
                                             "begin 0 320 180", "move 1 960 360", "end 1 960 360"));
}

TEST_F(WindowTest, TheMouseWheelScrolls) {
    struct List : pane::ScrollView {
        float turned = 0;
        void turnWheel(float notches) override { turned += notches; }
    };
    const auto list = pane::Own<List>::adopt(new List);
    ASSERT_TRUE(list->init({200, 720}));
    list->setTouchFlags(kTouchReachable | kTouchChildren | kTouchSlide);
    pane::Screen* screen = pane::Screen::create();
    screen->addChild(list);
    auto* row = pane::pooled<pane::Node>();
    list->addChild(row);
    const pane::Own<Hollowmere::PopupLayer> description = pane::pooled<Hollowmere::PopupLayer>();
    screen->addChild(description);
    description->showBeside(row);
    pane::Loop::shared().run(screen);
    pane::Loop::shared().pass(0);

    SDL_Event down{.type = SDL_MOUSEWHEEL}, beside{.type = SDL_MOUSEWHEEL};
    down.wheel.preciseY = beside.wheel.preciseY = -1;
    // Only this position is over the list: 64 becomes 128, within its width of 200, while 164
    // becomes 328. So one notch of two is counted.
    down.wheel.mouseX = 64;
    beside.wheel.mouseX = 164;
    down.wheel.mouseY = beside.wheel.mouseY = 100;
    run({down, beside});
    EXPECT_EQ(list->turned, -1);
    EXPECT_FALSE(description->visible()) << "other rows have moved to its place";
    EXPECT_THAT(listener->heard, ElementsAre()) << "it isn't a finger, which could click";
}

TEST_F(WindowTest, KeysGoToTheTextWhileItIsEdited) {
    ASSERT_TRUE(listener->attach());
    // Adjacent texts arrive as one, and a key between them separates them. Of the last five keys,
    // only two may get through.
    run({text("中文"), text("字"), key(SDLK_BACKSPACE), text("a"), key(SDLK_ESCAPE),
         key(SDLK_ESCAPE), key(SDLK_ESCAPE, true), key(SDLK_F1), key(SDLK_a)});
    EXPECT_THAT(listener->heard, ElementsAre("type 中文字", "erase", "type a", "key 1", "key 2"));
}

TEST_F(WindowTest, WhatIsTypedReplacesTheSelectedText) {
    struct Field : pane::TextEntry {
        bool canAttach() override { return true; }
    };
    const auto field = pane::Own<Field>::adopt(new Field);
    ASSERT_TRUE(field->attach());
    SDL_Event all = key(SDLK_a);
    all.key.keysym.mod = KMOD_LCTRL;
    // "old" is replaced by "new", which Backspace then removes as a whole. The click drops the
    // selection of "a", so "b" is added behind it.
    run({text("old"), all, text("new"), all, key(SDLK_BACKSPACE), text("a"), all,
         mouse(SDL_MOUSEBUTTONDOWN, 1, 1), text("b")});
    EXPECT_EQ(field->inputText(), "ab") << "the mouse has ended the selection";
}

} // namespace
