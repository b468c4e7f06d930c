#pragma once

#include "Classes/netpkt/net_header.h"
#include "framework/xstring.h"

#include <bit>
#include <cstdint>
#include <cstring>
#include <string_view>
#include <vector>

namespace Hollowmere {

// The wire format is little-endian, and so are all machines that the game runs on.
static_assert(std::endian::native == std::endian::little);

/** Reads a received packet from the end of its header.
 *
 *  No function reads past the packet's end. Instead it marks the packet as incomplete and returns
 *  zeros, so the caller reads all fields and checks once.
 */
class NetReadStream {
public:
    /** The packet must outlive the stream. `length` includes the header. */
    NetReadStream(const void* packet, uint32_t length)
        : begin_(static_cast<const uint8_t*>(packet)), position_(begin_ + sizeof(Iocp::NetHeader)),
          end_(begin_ + length) {}

    Iocp::NetHeader header() const {
        Iocp::NetHeader header;
        memcpy(&header, begin_, sizeof header);
        return header;
    }
    uint32_t left() const { return uint32_t(end_ - position_); }
    bool failed() const { return failed_; }
    void Fail() { failed_ = true; }

    /** Copies the available bytes and returns their number; the caller checks it. */
    uint32_t Read(void* destination, uint32_t count) {
        const uint32_t copied = count < left() ? count : left();
        memcpy(destination, position_, copied);
        position_ += copied;
        return copied;
    }

    template <class Value>
    Value ReadRaw() {
        Value value{};
        if (left() < sizeof value) {
            position_ = end_;
            Fail();
        } else {
            memcpy(&value, position_, sizeof value);
            position_ += sizeof value;
        }
        return value;
    }

    /** The number of leading ones among the low bits of the first byte is the number of further
     *  bytes. */
    uint64_t ReadUInt64() {
        const auto first = ReadRaw<uint8_t>();
        const int more = std::countr_one(first);
        if (more == 8) return ReadRaw<uint64_t>();
        uint64_t value = 0;
        const auto wanted = uint32_t(more);
        if (Read(&value, wanted) != wanted) {
            Fail();
            return 0;
        }
        return (value << 8 | first) >> (more + 1);
    }

    /** Reads bytes with a length prefix; a length beyond the packet's end is shortened. */
    std::string_view ReadBinary() {
        const uint64_t declared = ReadUInt64();
        const size_t length = declared < left() ? size_t(declared) : left();
        const std::string_view bytes(reinterpret_cast<const char*>(position_), length);
        position_ += length;
        return bytes;
    }

    std::string_view ReadRest() {
        const std::string_view bytes(reinterpret_cast<const char*>(position_), left());
        position_ = end_;
        return bytes;
    }

private:
    const uint8_t* begin_;
    const uint8_t* position_;
    const uint8_t* end_;
    bool failed_ = false;
};

inline NetReadStream& operator>>(NetReadStream& stream, pyx_singlebyte::XString& text) {
    text = pyx_singlebyte::XString(stream.ReadBinary());
    return stream;
}

/** Writes the bytes of a packet. */
class NetWriteStream {
public:
    NetWriteStream();

    void Write(const void* source, size_t count);
    template <class Value>
    void WriteRaw(const Value& value) {
        Write(&value, sizeof value);
    }
    void WriteUInt64(uint64_t value) {
        const int needed = (std::bit_width(value | 1) + 6) / 7;
        if (needed > 8) {
            WriteRaw(uint8_t(0xFF));
            WriteRaw(value);
            return;
        }
        const uint64_t coded = value << needed | ((uint64_t(1) << (needed - 1)) - 1);
        Write(&coded, size_t(needed));
    }
    void WriteBinary(std::string_view bytes) {
        WriteUInt64(bytes.size());
        Write(bytes.data(), bytes.size());
    }

    const std::vector<uint8_t>& bytes() const { return bytes_; }
    std::vector<uint8_t>& bytes() { return bytes_; }

private:
    std::vector<uint8_t> bytes_;
};

} // namespace Hollowmere
