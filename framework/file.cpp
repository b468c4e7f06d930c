/*
 * Implements a file in memory, either over a caller's buffer of fixed size or over its own, which
 * grows in steps of 4096 bytes. The position never exceeds the length, nor the length the
 * capacity; the unsigned subtractions in Read and Write rely on that. Growth goes through
 * SetLength, and Close frees only an owned buffer.
 */
#include "framework/file.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <limits>

namespace {

constexpr uint64_t kStep = 4096;

/** Returns 0 for a size that memory can't hold. */
uint64_t RoundedUp(uint64_t size) {
    // The limit also keeps the rounding from wrapping around. A size of 4097 becomes 8192.
    constexpr uint64_t kLargest = std::numeric_limits<int64_t>::max();
    return size > kLargest ? 0 : (size + kStep - 1) / kStep * kStep;
}

} // namespace

VMemFile::~VMemFile() {
    Close();
}

bool VMemFile::Open(void* data, uint64_t size) {
    Close();
    buffer_ = static_cast<char*>(data);
    length_ = capacity_ = size;
    if (data) return true;
    // SetLength must see a capacity of 0, or it would allocate nothing.
    length_ = capacity_ = 0;
    ownsBuffer_ = true;
    return SetLength(size);
}

void VMemFile::Close() {
    if (ownsBuffer_) free(buffer_);
    buffer_ = nullptr;
    length_ = capacity_ = position_ = 0;
    ownsBuffer_ = false;
}

uint64_t VMemFile::Read(void* destination, uint64_t count) {
    count = std::min(count, length_ - position_);
    if (count) memcpy(destination, buffer_ + position_, count);
    position_ += count;
    return count;
}

uint64_t VMemFile::Write(const void* source, uint64_t count) {
    if (count > capacity_ - position_) {
        // SetLength also raises the length, which must count only bytes really written, so the old
        // value is put back. If growing fails, the write is cut to the space left.
        const uint64_t length = length_;
        if (count > std::numeric_limits<uint64_t>::max() - position_ ||
            !SetLength(position_ + count))
            count = capacity_ - position_;
        else
            length_ = length;
    }
    if (!count) return 0;
    memcpy(buffer_ + position_, source, count);
    position_ += count;
    length_ = std::max(length_, position_);
    return count;
}

VFile_Base* VMemFile::Duplicate() const {
    auto* copy = new VMemFile;
    // A caller's buffer is shared, not copied, so it must outlive both files.
    if (!ownsBuffer_) {
        copy->buffer_ = buffer_;
        copy->length_ = length_;
        copy->capacity_ = capacity_;
    } else if (copy->Open(nullptr, length_) && length_) {
        memcpy(copy->buffer_, buffer_, length_);
    }
    copy->position_ = std::min(position_, copy->length_);
    return copy;
}

uint64_t VMemFile::Seek(int64_t offset, SeekPosition from) {
    const uint64_t before = position_;
    const auto length = int64_t(length_);
    int64_t target = int64_t(position_);
    switch (from) {
    case Begin:
        target = offset;
        break;
    case Current:
        // On overflow the target goes to the end towards which the offset points.
        if (__builtin_add_overflow(target, offset, &target)) target = offset < 0 ? 0 : length;
        break;
    case End:
        // Here the offset counts backwards: 10 in a file of 100 bytes leads to 90.
        if (__builtin_sub_overflow(length, offset, &target)) target = length;
        break;
    }
    position_ = uint64_t(std::clamp<int64_t>(target, 0, length));
    return before;
}

bool VMemFile::SetLength(uint64_t length) {
    if (length > capacity_) {
        const uint64_t capacity = RoundedUp(length);
        void* grown = ownsBuffer_ && capacity ? realloc(buffer_, capacity) : nullptr;
        // A failed realloc leaves the old block valid, so the file is unchanged.
        if (!grown) return false;
        buffer_ = static_cast<char*>(grown);
        capacity_ = capacity;
    }
    length_ = length;
    position_ = std::min(position_, length);
    return true;
}
