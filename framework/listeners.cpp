/*
 * Keeps the listeners of an event so that they may change while the event is fired. The outermost
 * Pass marks the current list as firing, and nested passes share that list. The first change
 * during a pass copies the list, so an added listener is called only from the next outermost pass
 * on. A Pass keeps the state alive, whereas a Subscription merely watches it.
 */
#include "framework/listeners.h"

#include <algorithm>

namespace PYX {

struct Listeners::State {
    std::shared_ptr<List> current = std::make_shared<List>();
    std::shared_ptr<List> firing;
    uint64_t lastToken = 0;

    auto Find(const CallTarget* listener) const {
        return std::ranges::find_if(*current, [&](const Entry& entry) {
            return CallTarget::Same(entry.listener.get(), listener);
        });
    }
    void CopyOnExecute() {
        if (current == firing) current = std::make_shared<List>(*current);
    }
    void Add(const REF<CallTarget>& listener, uint64_t token) {
        if (!listener) return;
        CopyOnExecute();
        current->push_back({listener, token});
    }
    void Remove(List::iterator entry) {
        if (entry == current->end()) return;
        // The copy would leave the iterator in the old list, so the position is kept as an index.
        const auto index = entry - current->begin();
        CopyOnExecute();
        current->erase(current->begin() + index);
    }
    void End(uint64_t token) {
        Remove(std::ranges::find(*current, token, &Entry::token));
        // The pass still walks the old list, so the entry is nulled there and not erased, which
        // would shift the indexes.
        if (!firing) return;
        const auto called = std::ranges::find(*firing, token, &Entry::token);
        if (called != firing->end()) called->listener = nullptr;
    }
};

Listeners::Listeners() : state_(std::make_shared<State>()) {}
Listeners::~Listeners() = default;

void Listeners::Add(const REF<CallTarget>& listener) {
    if (state_->Find(listener.get()) == state_->current->end()) state_->Add(listener, 0);
}

void Listeners::Remove(const CallTarget* listener) {
    state_->Remove(state_->Find(listener));
}

Subscription Listeners::Subscribe(const REF<CallTarget>& listener) {
    const uint64_t token = ++state_->lastToken;
    state_->Add(listener, token);
    return Subscription([source = std::weak_ptr(state_), token] {
        if (const auto state = source.lock()) state->End(token);
    });
}

void Listeners::Clear() {
    // A new list, because a running pass may still use the old one.
    state_->current = std::make_shared<List>();
}

bool Listeners::Empty() const {
    return state_->current->empty();
}

Listeners::Pass::Pass(const Listeners& listeners)
    : state_(listeners.state_), outermost_(!state_->firing) {
    if (outermost_) state_->firing = state_->current;
    called_ = state_->firing;
}

Listeners::Pass::~Pass() {
    if (outermost_) state_->firing.reset();
}

} // namespace PYX
