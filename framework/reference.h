#pragma once

#include <atomic>
#include <cstdint>
#include <map>
#include <utility>
#include <vector>

/** Base of all reference-counted objects of the framework. An object starts with one reference,
 *  which belongs to its creator; the last release deletes it. Any thread may change the count. */
class VIUnknown {
public:
    virtual ~VIUnknown() = default;
    /** Returns 1 and a new reference in `out` when the object implements the interface, else 0. */
    virtual int QueryInterface(uint64_t id, void** out) = 0;
    virtual int AddRef() = 0;
    virtual int Release() = 0;
};

/** Implements the counting for any interface. With an outer object all calls are forwarded. */
template <class Interface = VIUnknown>
class AuxIUnknown : public Interface {
public:
    explicit AuxIUnknown(VIUnknown* outer = nullptr) : outer_(outer) {}
    // A copy is a separate object: it starts with a single reference.
    AuxIUnknown(const AuxIUnknown& other) : Interface(other), outer_(nullptr) {}
    AuxIUnknown& operator=(const AuxIUnknown&) { return *this; }

    int QueryInterface(uint64_t id, void** out) override {
        if (outer_) return outer_->QueryInterface(id, out);
        if (out) *out = nullptr;
        return 0;
    }
    int AddRef() override { return outer_ ? outer_->AddRef() : ++references_; }
    int Release() override {
        if (outer_) return outer_->Release();
        const int left = --references_;
        if (left == 0) Expire();
        return left;
    }

protected:
    /** Called when the last reference is released. */
    virtual void Expire() { delete this; }

    /** For classes with an id: handles that id and 0 by returning the object itself. */
    template <class Class>
    int Answer(Class* self, uint64_t own, uint64_t asked, void** out) {
        if (asked != own && asked != 0) return AuxIUnknown::QueryInterface(asked, out);
        if (out) {
            *out = self;
            self->AddRef();
        }
        return 1;
    }

private:
    std::atomic<int32_t> references_{1};
    VIUnknown* outer_;
};

/** Owns one reference of its object. The constructor takes over the creation reference of a raw
 *  pointer; `share` adds a new one. */
template <class T>
class REF {
public:
    REF() = default;
    REF(std::nullptr_t) {}
    explicit REF(T* created) : object_(created) {}
    REF(const REF& other) : object_(other.object_) { Retain(); }
    REF(REF&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    template <class Derived>
    REF(const REF<Derived>& other) : object_(other.get()) {
        Retain();
    }
    ~REF() {
        if (object_) object_->Release();
    }
    REF& operator=(REF other) noexcept {
        std::swap(object_, other.object_);
        return *this;
    }
    static REF share(T* object) {
        REF result(object);
        result.Retain();
        return result;
    }

    template <class... Arguments>
    T* CreateInstance(Arguments&&... arguments) {
        *this = REF(new T(std::forward<Arguments>(arguments)...));
        return object_;
    }

    T* get() const { return object_; }
    T* operator->() const { return object_; }
    T& operator*() const { return *object_; }
    explicit operator bool() const { return object_ != nullptr; }
    bool operator==(const REF& other) const { return object_ == other.object_; }
    bool operator==(std::nullptr_t) const { return !object_; }

private:
    void Retain() {
        if (object_) object_->AddRef();
    }

    T* object_ = nullptr;
};

template <class Base>
class PYXFactoryCreatorT {
public:
    virtual ~PYXFactoryCreatorT() = default;
    virtual REF<Base> Create() const = 0;
};

template <class Class, class Base>
class PYXFactoryCreatorImplT final : public PYXFactoryCreatorT<Base> {
public:
    REF<Base> Create() const override { return REF<Base>(new Class()); }
    static const PYXFactoryCreatorImplT sm_Factory;
};
template <class Class, class Base>
const PYXFactoryCreatorImplT<Class, Base> PYXFactoryCreatorImplT<Class, Base>::sm_Factory{};

/** Creates objects of classes that data files name by a 64-bit id. Filled before the first object
 *  is created, and only read afterwards. */
template <class Key, class Base>
class PYXFactoryT {
public:
    using Creator = PYXFactoryCreatorT<Base>;

    static PYXFactoryT& GetInstance() {
        static PYXFactoryT instance;
        return instance;
    }
    /** The first registration of a key wins. `name` must be a static text. */
    void Register(Key key, const Creator& creator, const char* name) {
        if (creators_.emplace(key, &creator).second) names_.emplace_back(key, name);
    }
    const Creator* Find(Key key) const {
        const auto found = creators_.find(key);
        return found == creators_.end() ? nullptr : found->second;
    }
    REF<Base> Create(Key key) const {
        const Creator* creator = Find(key);
        return creator ? creator->Create() : REF<Base>();
    }
    const std::vector<std::pair<Key, const char*>>& names() const { return names_; }

private:
    std::map<Key, const Creator*> creators_;
    std::vector<std::pair<Key, const char*>> names_;
};
