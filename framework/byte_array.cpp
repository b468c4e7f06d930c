/*
 * Manages the lifetime of reference-counted file buffers and passes file lookups to a replaceable
 * function; without one, every lookup yields null.
 */
#include "framework/data_file.h"

#include <cstdlib>
#include <utility>

ByteArray* ByteArray::create(uint8_t* data, size_t length) {
    // The extra byte keeps an empty file from asking malloc for 0 bytes, which may return null.
    if (!data) data = static_cast<uint8_t*>(malloc(length + 1));
    return data ? new ByteArray(data, length) : nullptr;
}

ByteArray::~ByteArray() {
    free(data_);
}

uint8_t* ByteArray::detach() {
    length_ = 0;
    return std::exchange(data_, nullptr);
}

void ByteArray::release() {
    if (--references_ == 0) delete this;
}

namespace Hollowmere {

ByteArray* (*g_pfnFileLookup)(const char* path, const char* mode, bool useCache);

ByteArray* getFileData(const char* path, const char* mode, bool useCache) {
    return g_pfnFileLookup ? g_pfnFileLookup(path, mode, useCache) : nullptr;
}

} // namespace Hollowmere
