#pragma once

#include "framework/call_target.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace PYX {

/** Ends a subscription when it is destroyed. It refers to its event weakly, because the event may
 *  be destroyed first. */
class Subscription {
public:
    Subscription() = default;
    explicit Subscription(std::function<void()> end) : end_(std::move(end)) {}
    Subscription(Subscription&& other) noexcept : end_(std::exchange(other.end_, nullptr)) {}
    Subscription& operator=(Subscription&& other) noexcept {
        if (this != &other) {
            reset();
            end_ = std::exchange(other.end_, nullptr);
        }
        return *this;
    }
    ~Subscription() { reset(); }
    void reset() {
        if (const auto end = std::exchange(end_, nullptr)) end();
    }
    explicit operator bool() const { return bool(end_); }

private:
    std::function<void()> end_;
};

/** The listeners of an event, whatever its arguments are: see MultDelegate. It is no template, so
 *  that the many sources that know an event do not compile all this again. */
class Listeners {
public:
    class Pass;

    Listeners();
    Listeners(const Listeners&) = delete;
    Listeners& operator=(const Listeners&) = delete;
    ~Listeners();

    void Add(const REF<CallTarget>& listener);
    void Remove(const CallTarget* listener);
    [[nodiscard]] Subscription Subscribe(const REF<CallTarget>& listener);
    void Clear();
    bool Empty() const;

private:
    struct Entry {
        REF<CallTarget> listener; // null when its subscription ended during a pass
        uint64_t token;           // 0 for a listener that was added without a token
    };
    using List = std::vector<Entry>;
    struct State;

    std::shared_ptr<State> state_;
};

/** A firing of the event, which may destroy the event itself. */
class Listeners::Pass {
public:
    explicit Pass(const Listeners& listeners);
    Pass(const Pass&) = delete;
    ~Pass();
    size_t size() const { return called_->size(); }
    CallTarget* operator[](size_t index) const { return (*called_)[index].listener.get(); }

private:
    const std::shared_ptr<State> state_;
    const bool outermost_;
    std::shared_ptr<const List> called_;
};

} // namespace PYX
