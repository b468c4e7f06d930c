/*
 * Reads files from a zip archive into memory. Opening walks the directory once with minizip and
 * keeps, for usable entries, where their packed data lies. A read then needs no minizip: it takes
 * the bytes through the object's own descriptor, inflates them if necessary and returns them only
 * when the checksum agrees.
 */
#include "framework/zip_files.h"

#include "framework/log.h"

#include <fcntl.h>
#include <minizip/unzip.h>
#include <unistd.h>
#include <zlib.h>

namespace PYX {

namespace {

// Keeps both sizes of an entry within 32 bits, so the casts in index lose nothing.
constexpr uint64_t kLargestFile = 256u << 20; // larger than any asset
constexpr size_t kLongestName = 519;

// Negative window bits mean raw deflate data, as zip entries have no zlib header. A single call
// does it all: success needs the end of the stream at exactly size bytes.
bool Inflate(const uint8_t* packed, uint32_t packedSize, uint8_t* data, uint32_t size) {
    z_stream stream{};
    if (inflateInit2(&stream, -MAX_WBITS) != Z_OK) return false;
    stream.next_in = const_cast<uint8_t*>(packed);
    stream.avail_in = packedSize;
    stream.next_out = data;
    stream.avail_out = size;
    const int result = inflate(&stream, Z_FINISH);
    inflateEnd(&stream);
    return result == Z_STREAM_END && stream.total_out == size;
}

} // namespace

std::shared_ptr<const ZipFiles> ZipFiles::open(const char* path) {
    const int file = path ? ::open(path, O_RDONLY | O_CLOEXEC | O_NONBLOCK) : -1;
    if (file < 0) return nullptr;
    // From here files owns the descriptor, so returning null below also closes it.
    const std::shared_ptr<ZipFiles> files(new ZipFiles(path, file));
    void* archive = unzOpen64(path);
    if (!archive) return nullptr;
    files->index(archive);
    unzClose(archive);
    return files;
}

ZipFiles::~ZipFiles() {
    close(file_);
}

void ZipFiles::index(void* archive) {
    unz_global_info64 directory;
    if (unzGetGlobalInfo64(archive, &directory) != UNZ_OK || directory.number_entry == 0) return;
    int result = unzGoToFirstFile(archive);
    for (; result == UNZ_OK; result = unzGoToNextFile(archive)) {
        char name[kLongestName + 1];
        unz_file_info64 info;
        if (unzGetCurrentFileInfo64(archive, &info, name, sizeof name, nullptr, 0, nullptr, 0) !=
            UNZ_OK)
            break;
        const size_t length = info.size_filename;
        // A name of 519 bytes still gets its terminating zero. Minizip cuts longer ones without
        // adding any, so they are dropped before name serves as a key.
        if (length == 0 || length > kLongestName || name[length - 1] == '/') continue;
        if (info.uncompressed_size > kLargestFile || info.compressed_size > kLargestFile) continue;

        int method, level;
        if (unzOpenCurrentFile2(archive, &method, &level, /*raw*/ 1) != UNZ_OK) continue;
        // The position can be asked for only while the entry is open. Of two entries with the same
        // name the later one wins.
        entries_[name] = {unzGetCurrentFileZStreamPos64(archive), uint32_t(info.compressed_size),
                          uint32_t(info.uncompressed_size), uint32_t(info.crc), method != 0};
        unzCloseCurrentFile(archive);
    }
    if (result != UNZ_END_OF_LIST_OF_FILE)
        Log("The directory of archive '%s' is damaged after %zu files", path_.c_str(),
            entries_.size());
}

ByteArray* ZipFiles::read(const char* name) const {
    const auto found = entries_.find(name);
    if (found == entries_.end()) return nullptr;
    const Entry& entry = found->second;
    ByteArray* bytes = ByteArray::create(nullptr, entry.size);
    if (bytes && unpack(entry, bytes->data()) &&
        crc32(0, bytes->data(), entry.size) == entry.checksum)
        return bytes;
    if (bytes) bytes->release();
    Log("File '%s' in archive '%s' is damaged", name, path_.c_str());
    return nullptr;
}

bool ZipFiles::unpack(const Entry& entry, uint8_t* data) const {
    if (!entry.deflated)
        return entry.packedSize == entry.size && readAt(entry.offset, data, entry.size);
    const std::unique_ptr<uint8_t[]> packed(new uint8_t[entry.packedSize]);
    return readAt(entry.offset, packed.get(), entry.packedSize) &&
           Inflate(packed.get(), entry.packedSize, data, entry.size);
}

bool ZipFiles::readAt(uint64_t offset, uint8_t* data, size_t size) const {
    while (size > 0) {
        // pread leaves the shared file position alone, so threads don't disturb each other. It may
        // deliver less than asked: after 600 of 1000 bytes the loop wants 400 more at offset +
        // 600. Zero means that the archive ends too early.
        const ssize_t count = pread(file_, data, size, off_t(offset));
        if (count <= 0) return false;
        data += count;
        offset += uint64_t(count);
        size -= size_t(count);
    }
    return true;
}

} // namespace PYX
