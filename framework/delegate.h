#pragma once

#include "framework/listeners.h"

#include <cstring>
#include <type_traits>
#include <utility>

namespace PYX {

template <class Signature>
class MultDelegate;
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
        return CallTarget::Same(impl_.get(), other.impl_.get());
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
        bool IsEquip(const CallTarget& other) const override {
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
        bool IsEquip(const CallTarget& other) const override {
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
        bool IsEquip(const CallTarget& other) const override {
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

    template <class Signature>
    friend class MultDelegate;

    explicit Delegate(REF<Impl> impl) : impl_(std::move(impl)) {}

    REF<Impl> impl_;
};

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

    void operator()(Arguments... arguments) const {
        const Listeners::Pass pass(listeners_);
        for (size_t i = 0; i < pass.size(); ++i)
            if (CallTarget* const target = pass[i]) {
                const CallTarget::Call call(target);
                static_cast<typename Listener::Impl*>(target)->Invoke(arguments...);
            }
    }

    /** Does nothing for an unbound listener or one that is already subscribed. */
    MultDelegate& operator+=(const Listener& listener) {
        listeners_.Add(listener.impl_);
        return *this;
    }
    MultDelegate& operator-=(const Listener& listener) {
        listeners_.Remove(listener.impl_.get());
        return *this;
    }
    /** Each token stands for one subscription and ends no other. */
    [[nodiscard]] Subscription subscribe(const Listener& listener) {
        return listeners_.Subscribe(listener.impl_);
    }
    void clear() { listeners_.Clear(); }
    bool empty() const { return listeners_.Empty(); }

private:
    Listeners listeners_;
};

/** The type in which model objects and subjects declare their events. */
template <class DelegateType>
class DelegateEvent;
template <class Signature>
class DelegateEvent<Delegate<Signature>> : public MultDelegate<Signature> {};

} // namespace PYX
