#pragma once

#include <atomic>
#include <cstddef>
#include <type_traits>
#include <utility>

namespace pane {

struct LifeMark;

/** Base of all reference-counted objects. It must be the first base of its class, never virtual.
 *
 *  An object starts with one reference. An owner that stores a pointer retains it. `create`
 *  functions return objects that only the release pool holds; the pool releases them once a frame,
 *  after drawing. So an object that a callback closes stays valid until the end of the frame.
 *  Counts are atomic; everything else, the pool included, belongs to the engine's thread. */
class Object {
public:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    void retain() { ++references_; }
    void release();
    void autorelease();
    /** For a caller that releases an object which may be in the middle of a call. */
    void keepForThisFrame() {
        retain();
        autorelease();
    }
    int references() const { return references_; }

    /** Timers pass seconds, actions pass their progress from 0 to 1. */
    virtual void update(float) {}
    /** Returns null for an object that can't be copied. */
    virtual Object* copy() { return nullptr; }
    virtual bool equals(const Object* other) const { return this == other; }

private:
    friend LifeMark* lifeMarkOf(Object*);
    void markDead();

    std::atomic<int> references_{1};
    LifeMark* life_ = nullptr;
};

/** Releases all autoreleased objects, also those that are added meanwhile. */
void drainReleasePool();

/** Creates an object, calls its init and autoreleases it; null when init fails. */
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

/** A smart pointer that owns one reference. */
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
    /** Takes over the reference that the object was created with. */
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

/** Shared by all weak pointers to one object. */
struct LifeMark {
    Object* object;
    int watchers;
};
LifeMark* lifeMarkOf(Object* object);
void leave(LifeMark* mark);

/** A weak pointer. It becomes null when the object's destruction starts. */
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

/** A callback with its target, which is held weakly: a call to a destroyed target does nothing.
 *  While the call runs, the target is retained. */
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
        const Function function = function_; // copied, because the call may change this very link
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
