#pragma once

#include <cstdint>

/** A file of up to 64-bit size. Not reference-counted: users own it by value or delete it. */
class VFile_Base {
public:
    enum SeekPosition { Begin, Current, End };
    enum BufferCommand : int {};

    virtual ~VFile_Base() = default;
    virtual bool Open(void* data, uint64_t size) = 0;
    virtual bool Flush() = 0;
    virtual void Close() = 0;
    virtual void Abort() = 0;
    virtual uint64_t Read(void* destination, uint64_t count) = 0;
    virtual uint64_t Write(const void* source, uint64_t count) = 0;
    virtual VFile_Base* Duplicate() const = 0;
    virtual uint64_t GetPosition() const = 0;
    /** The position is limited to the file; returns the position before the call. */
    virtual uint64_t Seek(int64_t offset, SeekPosition from) = 0;
    virtual bool SetLength(uint64_t length) = 0;
    virtual uint64_t GetLength() const = 0;
    virtual uint64_t GetBufferPtr(BufferCommand command, uint64_t value, void** begin,
                                  void** end) = 0;
    virtual bool LockRange(uint64_t offset, uint64_t length) = 0;
    virtual bool UnlockRange(uint64_t offset, uint64_t length) = 0;
};

/** A file in memory that grows as it is written. It frees a buffer only if it allocated it. */
class VMemFile : public VFile_Base {
public:
    VMemFile() = default;
    VMemFile(const VMemFile&) = delete;
    VMemFile& operator=(const VMemFile&) = delete;
    ~VMemFile() override;

    bool Open(void* data, uint64_t size) override;
    bool Flush() override { return true; }
    void Close() override;
    void Abort() override {}
    uint64_t Read(void* destination, uint64_t count) override;
    uint64_t Write(const void* source, uint64_t count) override;
    VFile_Base* Duplicate() const override;
    uint64_t GetPosition() const override { return position_; }
    uint64_t Seek(int64_t offset, SeekPosition from) override;
    bool SetLength(uint64_t length) override;
    uint64_t GetLength() const override { return length_; }
    uint64_t GetBufferPtr(BufferCommand, uint64_t, void**, void**) override { return 0; }
    bool LockRange(uint64_t, uint64_t) override { return true; }
    bool UnlockRange(uint64_t, uint64_t) override { return true; }

    const char* data() const { return buffer_; }

private:
    char* buffer_ = nullptr;
    uint64_t length_ = 0;
    uint64_t capacity_ = 0;
    uint64_t position_ = 0;
    bool ownsBuffer_ = false;
};
