#pragma once

#include "framework/call_target.h"

#include <algorithm>
#include <cstring>
#include <functional>
#include <memory>
#include <type_traits>
#include <typeinfo>
#include <vector>

namespace PYX {

template <class Signature>
class Delegate;

/** One call target: a member function with its object, a free function or a function object.
 *  Unbound when empty, and then it must not be called. The object is not owned. Two delegates are
 *  equal when they make the same call, so a target can be unsubscribed with a newly made one. */
template <class Result, class... Arguments>
class Delegate<Result(Arguments...)> {
public:
    class Impl : public CallTarget {
    public:
        virtual Result Invoke(Arguments... arguments) = 0;
        virtual const std::type_info& Type() const { return typeid(*this); }
        virtual bool IsEquip(const Impl& sameType) const = 0;
    };

    Delegate() = default;
    Delegate(std::nullptr_t) {}
    template <class Object, class Class>
    Delegate(Object* object, Result (Class::*function)(Arguments...))
        : impl_(new MemfnImpl<Class>(object, function)) {}
    template <class Object, class Class>
    Delegate(Object* object, Result (Class::*function)(Arguments...) const)
        : Delegate([object, function](Arguments... arguments) {
              return (object->*function)(std::forward<Arguments>(arguments)...);
          }) {}
    Delegate(Result (*function)(Arguments...)) {
        if (function) impl_ = REF<Impl>(new FnImpl(function));
    }
    template <class Function,
              class = std::enable_if_t<
                  !std::is_same_v<std::decay_t<Function>, Delegate> &&
                  std::is_invocable_r_v<Result, std::decay_t<Function>&, Arguments...>>>
    Delegate(Function&& function)
        : impl_(new ObjfnImpl<std::decay_t<Function>>(std::forward<Function>(function))) {}
    /** A delegate that calls this one; equal only to others that wrap the same implementation. */
    Delegate wrapped() const { return Delegate(REF<Impl>(new ObjfnImpl<Delegate>(*this))); }

    explicit operator bool() const { return bool(impl_); }
    Result operator()(Arguments... arguments) const {
        Impl* const target = impl_.get();
        const CallTarget::Call call(target);
        return target->Invoke(std::forward<Arguments>(arguments)...);
    }
    bool operator==(const Delegate& other) const {
        if (impl_ == other.impl_) return true;
        if (!impl_ || !other.impl_) return false;
        return impl_->Type() == other.impl_->Type() && impl_->IsEquip(*other.impl_);
    }

private:
    template <class Class>
    class MemfnImpl final : public Impl {
    public:
        using Function = Result (Class::*)(Arguments...);
        MemfnImpl(Class* object, Function function) : function_(function), object_(object) {}
        Result Invoke(Arguments... arguments) override {
            return (object_->*function_)(std::forward<Arguments>(arguments)...);
        }
        bool IsEquip(const Impl& other) const override {
            const auto& same = static_cast<const MemfnImpl&>(other);
            return function_ == same.function_ && object_ == same.object_;
        }

    private:
        Function function_;
        Class* object_;
    };

    class FnImpl final : public Impl {
    public:
        explicit FnImpl(Result (*function)(Arguments...)) : function_(function) {}
        Result Invoke(Arguments... arguments) override {
            return function_(std::forward<Arguments>(arguments)...);
        }
        bool IsEquip(const Impl& other) const override {
            return function_ == static_cast<const FnImpl&>(other).function_;
        }

    private:
        Result (*function_)(Arguments...);
    };

    template <class Function>
    class ObjfnImpl final : public Impl {
    public:
        template <class Source>
        explicit ObjfnImpl(Source&& source) : function_(std::forward<Source>(source)) {}
        Result Invoke(Arguments... arguments) override {
            return function_(std::forward<Arguments>(arguments)...);
        }
        bool IsEquip(const Impl& other) const override {
            const auto& same = static_cast<const ObjfnImpl&>(other);
            if constexpr (std::is_same_v<Function, Delegate>)
                return function_.impl_ == same.function_.impl_;
            else
                return std::is_empty_v<Function> ||
                       memcmp(static_cast<const void*>(&function_),
                              static_cast<const void*>(&same.function_), sizeof function_) == 0;
        }

    private:
        Function function_;
    };

    explicit Delegate(REF<Impl> impl) : impl_(std::move(impl)) {}

    REF<Impl> impl_;
};

/** Ends a subscription when it is destroyed. It remembers its event weakly: the event may go first.
 */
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

template <class Signature>
class MultDelegate;

/** An event: calls its listeners in the order of their subscription.
 *
 * One pass calls exactly those who were subscribed when the outermost firing began: changes made by
 * a listener go to a fresh copy of the list and count from the next firing on. So a listener that
 * is removed during a pass is still called in it and must outlive the pass. The event itself may be
 * destroyed by a listener. */
template <class Result, class... Arguments>
class MultDelegate<Result(Arguments...)> {
public:
    using Listener = Delegate<Result(Arguments...)>;

    MultDelegate() = default;
    MultDelegate(const MultDelegate&) = delete;
    MultDelegate& operator=(const MultDelegate&) = delete;

    void operator()(Arguments... arguments) const {
        const std::shared_ptr<State> state = state_;
        const bool outermost = !state->firing;
        if (outermost) state->firing = state->current;
        const std::shared_ptr<List> pass = state->firing;
        for (size_t i = 0; i < pass->size(); ++i) (*pass)[i](arguments...);
        if (outermost) state->firing.reset();
    }

    /** Does nothing for an unbound listener or one that is subscribed already. */
    MultDelegate& operator+=(const Listener& listener) {
        state_->Add(listener);
        return *this;
    }
    MultDelegate& operator-=(const Listener& listener) {
        state_->Remove(listener);
        return *this;
    }
    [[nodiscard]] Subscription subscribe(const Listener& listener) {
        state_->Add(listener);
        return Subscription([source = std::weak_ptr<State>(state_), listener] {
            if (const auto state = source.lock()) state->Remove(listener);
        });
    }
    void clear() { state_->current = std::make_shared<List>(); }
    bool empty() const { return state_->current->empty(); }

private:
    using List = std::vector<Listener>;

    struct State {
        std::shared_ptr<List> current = std::make_shared<List>();
        std::shared_ptr<List> firing;

        void CopyOnExecute() {
            if (current == firing) current = std::make_shared<List>(*current);
        }
        void Add(const Listener& listener) {
            if (!listener ||
                std::find(current->begin(), current->end(), listener) != current->end())
                return;
            CopyOnExecute();
            current->push_back(listener);
        }
        void Remove(const Listener& listener) {
            const auto found = std::find(current->begin(), current->end(), listener);
            if (!listener || found == current->end()) return;
            const auto index = found - current->begin();
            CopyOnExecute();
            current->erase(current->begin() + index);
        }
    };

    std::shared_ptr<State> state_ = std::make_shared<State>();
};

/** The type in which model objects and subjects declare their events. */
template <class DelegateType>
class DelegateEvent;
template <class Signature>
class DelegateEvent<Delegate<Signature>> : public MultDelegate<Signature> {};

} // namespace PYX
