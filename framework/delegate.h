#pragma once

#include "framework/call_target.h"

#include <algorithm>
#include <cstdint>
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

template <class Signature>
class MultDelegate;

/** An event: calls its listeners in the order of their subscription.
 *
 *  A listener that may be destroyed before the event uses `subscribe` and keeps the token as a
 *  member: after its subscription has ended it is never called again, not even in a running pass.
 *  That is the rule for the game's model and all dialogs.
 *
 *  Apart from that, one pass calls exactly the listeners that existed when the outermost firing
 *  began: changes made by a listener go to a fresh copy of the list and count from the next firing
 *  on. So a listener that `-=` removes during a pass is still called in it and must outlive the
 *  pass. A listener may destroy the event itself. */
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
        for (size_t i = 0; i < pass->size(); ++i)
            if (const Listener& listener = (*pass)[i].listener) listener(arguments...);
        if (outermost) state->firing.reset();
    }

    /** Does nothing for an unbound listener or one that is already subscribed. */
    MultDelegate& operator+=(const Listener& listener) {
        if (state_->Find(listener) == state_->current->end()) state_->Add({listener, 0});
        return *this;
    }
    MultDelegate& operator-=(const Listener& listener) {
        state_->Remove(state_->Find(listener));
        return *this;
    }
    /** Each token stands for one subscription and ends no other. */
    [[nodiscard]] Subscription subscribe(const Listener& listener) {
        const uint64_t token = ++state_->lastToken;
        state_->Add({listener, token});
        return Subscription([source = std::weak_ptr<State>(state_), token] {
            if (const auto state = source.lock()) state->End(token);
        });
    }
    void clear() { state_->current = std::make_shared<List>(); }
    bool empty() const { return state_->current->empty(); }

private:
    struct Entry {
        Listener listener; // unbound when its subscription ended during a pass
        uint64_t token;    // 0 for a listener that was added without a token
    };
    using List = std::vector<Entry>;

    struct State {
        std::shared_ptr<List> current = std::make_shared<List>();
        std::shared_ptr<List> firing;
        uint64_t lastToken = 0;

        auto Find(const Listener& listener) const {
            return std::find_if(current->begin(), current->end(),
                                [&](const Entry& entry) { return entry.listener == listener; });
        }
        static auto Find(List& list, uint64_t token) {
            return std::find_if(list.begin(), list.end(),
                                [token](const Entry& entry) { return entry.token == token; });
        }
        void CopyOnExecute() {
            if (current == firing) current = std::make_shared<List>(*current);
        }
        void Add(const Entry& entry) {
            if (!entry.listener) return;
            CopyOnExecute();
            current->push_back(entry);
        }
        void Remove(typename List::const_iterator entry) {
            if (entry == current->end()) return;
            const auto index = entry - current->begin();
            CopyOnExecute();
            current->erase(current->begin() + index);
        }
        void End(uint64_t token) {
            Remove(Find(*current, token));
            if (!firing) return;
            const auto called = Find(*firing, token);
            if (called != firing->end()) called->listener = nullptr;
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
