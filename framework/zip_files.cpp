#include "framework/zip_files.h"

#include "framework/log.h"

#include <cstdlib>
#include <minizip/unzip.h>

namespace PYX {

namespace {

constexpr uint64_t kLargestEntry = 256u << 20; // no asset comes near it
constexpr size_t kLongestName = 519;

} // namespace

std::shared_ptr<const ZipFiles> ZipFiles::open(const char* path) {
    const std::shared_ptr<ZipFiles> files(new ZipFiles(path));
    void* handle = files->borrow();
    if (!handle) return nullptr;
    files->index(handle);
    files->giveBack(handle);
    return files;
}

ZipFiles::~ZipFiles() {
    for (void* handle : idle_) unzClose(handle);
}

void ZipFiles::index(void* handle) {
    unz_global_info64 archive;
    if (unzGetGlobalInfo64(handle, &archive) != UNZ_OK || archive.number_entry == 0) return;
    int result = unzGoToFirstFile(handle);
    for (; result == UNZ_OK; result = unzGoToNextFile(handle)) {
        char name[kLongestName + 1];
        unz_file_info64 info;
        unz64_file_pos position;
        if (unzGetCurrentFileInfo64(handle, &info, name, sizeof name, nullptr, 0, nullptr, 0) !=
                UNZ_OK ||
            unzGetFilePos64(handle, &position) != UNZ_OK)
            break;
        if (info.size_filename == 0 || info.size_filename > kLongestName) continue;
        if (name[info.size_filename - 1] == '/') continue;
        positions_[name] = {position.pos_in_zip_directory, position.num_of_file};
    }
    if (result != UNZ_END_OF_LIST_OF_FILE)
        Log("The directory of archive '%s' is damaged after %zu files", path_.c_str(), count());
}

ByteArray* ZipFiles::read(const char* name) const {
    const auto found = positions_.find(name);
    if (found == positions_.end()) return nullptr;
    void* handle = borrow();
    if (!handle) return nullptr;
    ByteArray* bytes = readAt(handle, found->second, name);
    giveBack(handle);
    if (!bytes) Log("File '%s' in archive '%s' is damaged", name, path_.c_str());
    return bytes;
}

ByteArray* ZipFiles::readAt(void* handle, Position place, const char* name) {
    const unz64_file_pos position{place.directoryOffset, place.fileNumber};
    char storedName[kLongestName + 1];
    unz_file_info64 info;
    if (unzGoToFilePos64(handle, &position) != UNZ_OK ||
        unzGetCurrentFileInfo64(handle, &info, storedName, sizeof storedName, nullptr, 0, nullptr,
                                0) != UNZ_OK ||
        strcmp(storedName, name) != 0 || // the archive was replaced since it was indexed
        info.uncompressed_size > kLargestEntry || unzOpenCurrentFile(handle) != UNZ_OK)
        return nullptr;

    const int size = int(info.uncompressed_size);
    auto* data = static_cast<uint8_t*>(malloc(size_t(size) + 1));
    const bool complete = data && unzReadCurrentFile(handle, data, unsigned(size)) == size;
    const bool intact = unzCloseCurrentFile(handle) == UNZ_OK; // compares the checksum
    if (complete && intact) return ByteArray::create(data, size_t(size));
    free(data);
    return nullptr;
}

void* ZipFiles::borrow() const {
    {
        const std::lock_guard lock(mutex_);
        if (!idle_.empty()) {
            void* handle = idle_.back();
            idle_.pop_back();
            return handle;
        }
    }
    return unzOpen64(path_.c_str());
}

void ZipFiles::giveBack(void* handle) const {
    const std::lock_guard lock(mutex_);
    idle_.push_back(handle);
}

} // namespace PYX
