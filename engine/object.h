#pragma once

#include <atomic>
#include <cstddef>
#include <type_traits>
#include <utility>

namespace pane {

struct LifeMark;

/** Base of everything that the engine counts. The first base of its class, never virtual.
 *
 * An object is born with one reference. Whoever stores a pointer retains it; `create` functions
 * answer objects that the release pool still holds, and the pool lets go once a frame, after
 * drawing. So whatever a callback closes stays whole until the frame is over.
 * Counts are atomic; everything else, the pool included, belongs to the engine's thread. */
class Object {
public:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    void retain() { ++references_; }
    void release();
    void autorelease();
    /** For those who let go of what may be in the middle of a call. */
    void keepForThisFrame() {
        retain();
        autorelease();
    }
    int references() const { return references_; }

    /** Timers call it with seconds, actions with their progress from 0 to 1. */
    virtual void update(float) {}
    /** Null for what can't be copied. */
    virtual Object* copy() { return nullptr; }
    virtual bool equals(const Object* other) const { return this == other; }

private:
    friend LifeMark* lifeMarkOf(Object*);
    void markDead();

    std::atomic<int> references_{1};
    LifeMark* life_ = nullptr;
};

/** Lets go of everything that was autoreleased, also of what that adds meanwhile. */
void drainReleasePool();

/** Makes an object, runs its init and leaves it to the pool; null when init fails. */
template <class T, class... Arguments>
T* pooled(Arguments&&... arguments) {
    T* object = new T();
    if (!object->init(std::forward<Arguments>(arguments)...)) {
        object->release();
        return nullptr;
    }
    object->autorelease();
    return object;
}

/** Holds one reference. */
template <class T>
class Own {
public:
    Own() = default;
    Own(T* object) : object_(object) {
        if (object_) object_->retain();
    }
    Own(const Own& other) : Own(other.object_) {}
    Own(Own&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    ~Own() {
        if (object_) object_->release();
    }
    Own& operator=(Own other) noexcept {
        std::swap(object_, other.object_);
        return *this;
    }
    /** Takes over the reference with which the object was made. */
    static Own adopt(T* made) {
        Own result;
        result.object_ = made;
        return result;
    }
    T* get() const { return object_; }
    operator T*() const { return object_; }
    T* operator->() const { return object_; }

private:
    T* object_ = nullptr;
};

/** What weak pointers share about one object. */
struct LifeMark {
    Object* object;
    int watchers;
};
LifeMark* lifeMarkOf(Object* object);
void leave(LifeMark* mark);

/** Turns null when the object's destruction starts. */
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(T* object) : mark_(object ? lifeMarkOf(object) : nullptr) {}
    Weak(const Weak& other) : mark_(other.mark_) {
        if (mark_) ++mark_->watchers;
    }
    Weak(Weak&& other) noexcept : mark_(std::exchange(other.mark_, nullptr)) {}
    ~Weak() {
        if (mark_) leave(mark_);
    }
    Weak& operator=(Weak other) noexcept {
        std::swap(mark_, other.mark_);
        return *this;
    }
    T* get() const { return mark_ ? static_cast<T*>(mark_->object) : nullptr; }
    operator T*() const { return get(); }
    T* operator->() const { return get(); }

private:
    LifeMark* mark_ = nullptr;
};

template <class... Arguments>
using Callback = void (Object::*)(Arguments...);

/** A callback with its target. The target is not kept alive: a call to one that is gone does
 *  nothing. While the call runs, the target is held. */
template <class... Arguments>
class Link {
public:
    using Function = Callback<Arguments...>;

    Link() = default;
    Link(Object* target, Function function) : target_(target), function_(function) {}
    template <class T, class Class>
    Link(T* target, void (Class::*function)(Arguments...))
        : target_(target), function_(static_cast<Function>(function)) {}

    explicit operator bool() const { return function_ && target_.get(); }
    void operator()(Arguments... arguments) const {
        if (!*this) return;
        const Function function = function_; // the call may change this very link
        const Own<Object> held = target_.get();
        (held.get()->*function)(arguments...);
    }
    Object* target() const { return target_; }
    Function function() const { return function_; }
    bool operator==(const Link& other) const {
        return target() == other.target() && function_ == other.function_;
    }

private:
    Weak<Object> target_;
    Function function_ = nullptr;
};

} // namespace pane
