#pragma once

#include "framework/delegate.h"
#include "framework/xstring.h"

#include <tuple>

namespace PYX {

/** A call stored with its arguments, to be made later on the engine's thread. */
class AsynchInvoke {
public:
    virtual ~AsynchInvoke() = default;
    virtual void Invoke() = 0;
};

template <class Result>
class AsynchRetInvoke : public AsynchInvoke {
public:
    virtual Result RetInvoke() = 0;
};

template <class Signature, class Stored = Signature>
class AsynchDelegate;

/** `Stored` is the type in which each parameter is stored: an XString for a `const char*`. */
template <class Result, class... Arguments, class StoredResult, class... Stored>
class AsynchDelegate<Result(Arguments...), StoredResult(Stored...)>
    : public AsynchRetInvoke<Result>, public Delegate<Result(Arguments...)> {
    static_assert(sizeof...(Arguments) == sizeof...(Stored));
    using Target = Delegate<Result(Arguments...)>;

public:
    template <class Object, class Class>
    AsynchDelegate(Object* object, Result (Class::*function)(Arguments...), Stored... values)
        : Target(object, function), values_(std::move(values)...) {}
    AsynchDelegate(Target target, Stored... values)
        : Target(std::move(target)), values_(std::move(values)...) {}

    void Invoke() override {
        if (*this) RetInvoke();
    }
    Result RetInvoke() override {
        return std::apply([this](Stored&... values) { return Target::operator()(values...); },
                          values_);
    }

private:
    std::tuple<Stored...> values_;
};

} // namespace PYX
