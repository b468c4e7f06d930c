/*
 * Calls the observers of a named notice at once, in the order they were added, and queues message
 * boxes from any thread until the engine's thread presents them.
 */
#include "engine/notices.h"

#include "framework/log.h"

#include <algorithm>
#include <mutex>
#include <string>
#include <vector>

namespace pane {

namespace {

struct Observer {
    std::string notice;
    Link<Object*> link;
};

struct Box {
    std::string text, title;
};

std::vector<Observer> observers;
int posting = 0;

std::mutex boxesLock;
std::vector<Box> boxes;

} // namespace

void (*messageBoxPresenter)(const char* text, const char* title) = nullptr;

void observe(const char* name, Link<Object*> observer) {
    observers.push_back({name, observer});
}

void post(const char* name, Object* object) {
    ++posting;
    // An observer that is added during the notice does not get it.
    for (size_t i = 0, count = observers.size(); i < count; ++i) {
        if (observers[i].notice != name) continue;
        // Copied, since `observe` during the call may move the vector's elements.
        const Link<Object*> link = observers[i].link;
        link(object);
    }
    // Only the outermost `post` erases dead observers, because the loops of outer ones still use
    // their indices.
    if (--posting == 0) std::erase_if(observers, [](const Observer& o) { return !o.link; });
}

void showMessageBox(const char* text, const char* title) {
    PYX::Log("%s: %s", title, text);
    const std::lock_guard lock(boxesLock);
    boxes.push_back({text, title});
}

void presentMessageBoxes() {
    std::vector<Box> waiting;
    {
        const std::lock_guard lock(boxesLock);
        if (boxes.empty()) return;
        // The boxes are presented after the lock is released, so a presenter may itself request a
        // box, which waits for the next call.
        waiting.swap(boxes);
    }
    if (!messageBoxPresenter) return;
    for (const Box& box : waiting) messageBoxPresenter(box.text.c_str(), box.title.c_str());
}

} // namespace pane
