#include "engine/object.h"

#include <vector>

namespace pane {

namespace {

// A destructor may pass `this` to code that retains and releases it; this offset keeps the count
// from reaching zero again.
constexpr int kDying = 1 << 30;

// Never destroyed: objects may still be released while the program ends.
std::vector<Object*>& pool() {
    static auto& objects = *new std::vector<Object*>;
    return objects;
}

} // namespace

Object::~Object() {
    markDead();
}

void Object::release() {
    if (--references_ != 0) return;
    references_ = kDying;
    markDead();
    delete this;
}

void Object::autorelease() {
    pool().push_back(this);
}

void Object::markDead() {
    LifeMark* mark = std::exchange(life_, nullptr);
    if (!mark) return;
    mark->object = nullptr;
    if (mark->watchers == 0) delete mark;
}

void drainReleasePool() {
    static bool draining = false;
    if (std::exchange(draining, true)) return; // a destructor may call this; the loop below goes on
    for (size_t i = 0; i < pool().size(); ++i) pool()[i]->release();
    pool().clear();
    draining = false;
}

LifeMark* lifeMarkOf(Object* object) {
    if (!object->life_) object->life_ = new LifeMark{object, 0};
    ++object->life_->watchers;
    return object->life_;
}

void leave(LifeMark* mark) {
    if (--mark->watchers == 0 && !mark->object) delete mark;
}

} // namespace pane
