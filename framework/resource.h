#pragma once

#include "framework/reference.h"
#include "framework/xstring.h"

/** Named data that is in memory while it is locked. For one thread at a time. */
class VRes2Memory : public AuxIUnknown<> {
public:
    using AuxIUnknown::AuxIUnknown;

    /** Returns the data, loaded on first use; each success takes a lock that `Free` releases. */
    virtual const char* Ptr() = 0;
    virtual bool Free() = 0;
    virtual uint32_t Length() const = 0;
    virtual const char* Name() const = 0;
    virtual const char* AsynPtr() { return Ptr(); }
    virtual bool Reload() = 0;
};

/** A file, in memory from the first lock to the last. */
class VFile2Memory : public VRes2Memory {
public:
    explicit VFile2Memory(VIUnknown* outer = nullptr, const char* root = "")
        : VRes2Memory(outer), root_(root) {}
    VFile2Memory(const VFile2Memory&) = delete;
    VFile2Memory& operator=(const VFile2Memory&) = delete;
    ~VFile2Memory() override { Close(); }

    /** The path is relative to the root and converted to lower case, as all assets are named. */
    bool Create(const char* path, uint32_t flags);
    /** A part of an open file, whose descriptor stays the caller's. */
    bool Create(int descriptor, uint32_t start, uint32_t end);
    void Close();

    const char* Ptr() override;
    bool Free() override;
    uint32_t Length() const override { return end_ - start_; }
    const char* Name() const override { return name_; }
    bool Reload() override;

private:
    bool Open();
    bool Load();
    void CloseDescriptor();

    pyx_singlebyte::XString root_;
    int descriptor_ = -1;
    char* data_ = nullptr;
    uint32_t end_ = 0;
    uint32_t start_ = 0;
    int locks_ = 0;
    pyx_singlebyte::XString name_;
};

/** A resource with its own block of memory. */
class VMemoryResPtr : public VRes2Memory {
public:
    using VRes2Memory::VRes2Memory;
    VMemoryResPtr(const VMemoryResPtr&) = delete;
    VMemoryResPtr& operator=(const VMemoryResPtr&) = delete;
    ~VMemoryResPtr() override;

    /** Copies the data; null leaves the block for the caller to fill. */
    bool Create(const char* name, const void* data, uint32_t length);
    bool Create(const char* path);

    const char* Ptr() override { return data_; }
    bool Free() override { return true; }
    uint32_t Length() const override { return length_; }
    const char* Name() const override { return name_; }
    bool Reload() override { return false; }
    char* data() { return data_; }

private:
    char* data_ = nullptr;
    uint32_t length_ = 0;
    pyx_singlebyte::XString name_;
};

/** A part of another resource. */
class VSubRes2Memory : public VRes2Memory {
public:
    using VRes2Memory::VRes2Memory;

    /** Fails, and leaves the object detached, when the parent is too short. */
    bool Attach(VRes2Memory* parent, uint32_t offset, uint32_t length);
    void Detach();

    const char* Ptr() override;
    bool Free() override { return parent_ && parent_->Free(); }
    uint32_t Length() const override { return length_; }
    const char* Name() const override { return name_; }
    bool Reload() override { return false; }
    void set_Name(const char* name) { name_ = name; }

private:
    REF<VRes2Memory> parent_;
    uint32_t offset_ = 0;
    uint32_t length_ = 0;
    pyx_singlebyte::XString name_;
};

/** Creates resources from names below a root folder. */
class VResFactory : public AuxIUnknown<> {
public:
    explicit VResFactory(const char* root = "") : root_(root) {}

    /** Returns the root itself for null. */
    virtual pyx_singlebyte::XString NormalizeName(const char* name) const;
    /** Returns null when there is no such resource; the caller owns the first reference. */
    virtual VRes2Memory* CreateRes(const char* name, uint32_t flags) = 0;
    virtual int Preload(const char* name, uint32_t flags) = 0;

protected:
    pyx_singlebyte::XString root_;
};

class VFile2ResFactory : public VResFactory {
public:
    using VResFactory::VResFactory;

    VRes2Memory* CreateRes(const char* name, uint32_t flags) override;
    int Preload(const char*, uint32_t) override { return -1; }
};
