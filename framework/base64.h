#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>

/** Standard Base64, without line breaks. One coder can serve many texts: it reuses its buffers. The
 *  data in both buffers is followed by a NUL. */
class VBase64Coder {
public:
    virtual ~VBase64Coder() = default;
    virtual void Encode(const void* bytes, uint32_t count);
    /** White space is skipped; other invalid characters are not refused. */
    virtual void Decode(const char* text, uint32_t count);

    const char* EncodedMessage() const { return encoded_.bytes.get(); }
    const char* DecodedMessage() const { return decoded_.bytes.get(); }
    uint32_t EncodedLength() const { return encoded_.length; }
    uint32_t DecodedLength() const { return decoded_.length; }
    /** These pass the buffer to the caller; null when there is none. */
    std::unique_ptr<char[]> DetachEncodedMessage() { return std::move(encoded_.bytes); }
    std::unique_ptr<char[]> DetachDecodedMessage() { return std::move(decoded_.bytes); }

private:
    struct Buffer {
        std::unique_ptr<char[]> bytes;
        uint32_t capacity = 0;
        uint32_t length = 0;

        /** Allocates `count` bytes and a NUL, all zero. */
        void Alloc(uint32_t count);
        void Append(int byte) { bytes[length++] = char(byte); }
    };

    Buffer decoded_;
    Buffer encoded_;
};
