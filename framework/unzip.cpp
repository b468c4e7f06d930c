#include "framework/unzip.h"

#include "framework/fresh_file.h"
#include "framework/path.h"

#include <memory>
#include <minizip/unzip.h>
#include <set>
#include <sys/stat.h>
#include <unistd.h>

using pyx_singlebyte::XString;

namespace PYX {

namespace {

/** Creates the folders of an archive's entries, each only once. */
class FolderTree {
public:
    explicit FolderTree(const char* root) : root_(root) {
        if (root_.IsEmpty() || root_.GetAt(root_.GetLength() - 1) != '/') root_ += '/';
    }

    XString PathOf(const char* place) const { return root_ + place; }

    /** Creates all folders of the path before its last slash. */
    bool MakeParents(const XString& place) {
        const XString parent = place.Left(place.ReverseFind('/') + 1);
        if (made_.count(parent)) return true;
        if (!_pyxFileMakeSurePathExists(root_)) return false;
        for (int slash = parent.Find('/'); slash >= 0; slash = parent.Find('/', slash + 1)) {
            const XString folder = PathOf(parent.Left(slash));
            struct stat status;
            mkdir(folder, 0755);
            if (lstat(folder, &status) != 0 || !S_ISDIR(status.st_mode)) return false;
        }
        made_.insert(parent);
        return true;
    }

private:
    XString root_;
    std::set<XString> made_;
};

class Unzipper {
public:
    Unzipper(unzFile archive, const char* folder, const UnzipOptions& options)
        : archive_(archive), folders_(folder), options_(options) {}

    Unzipped Run() {
        unz_global_info64 info;
        if (unzGetGlobalInfo64(archive_, &info) != UNZ_OK || info.number_entry == 0)
            return Unzipped::Unreadable;
        progress_.entries = int(info.number_entry);
        int position = unzGoToFirstFile(archive_);
        for (; position == UNZ_OK; position = unzGoToNextFile(archive_)) {
            progress_.bytes = 0;
            const Unzipped result = IsStopped() ? Unzipped::Stopped : UnpackEntry();
            if (result != Unzipped::Done) return result;
            ++progress_.entry;
        }
        if (position != UNZ_END_OF_LIST_OF_FILE) return Unzipped::Damaged;
        sync(); // the caller may now record that the files are complete
        return Unzipped::Done;
    }

private:
    bool IsStopped() const { return options_.progress && options_.progress(progress_); }

    Unzipped UnpackEntry() {
        unz_file_info64 info;
        XString name;
        if (!ReadName(info, name)) return Unzipped::Damaged;
        const XString place = options_.place ? options_.place(name) : name;
        if (place.IsEmpty()) return Unzipped::Done;
        if (!StaysUnderFolder(place.view())) return Unzipped::Damaged;
        if (!folders_.MakeParents(place)) return Unzipped::NotCreated;
        if (place.GetAt(place.GetLength() - 1) == '/') return Unzipped::Done;

        const XString path = folders_.PathOf(place);
        FreshFile file(path);
        if (!file.IsOpen()) return Unzipped::NotCreated;
        const Unzipped result = Copy(info.uncompressed_size, file);
        if (result != Unzipped::Done) return result;
        if (!file.KeepUnsynced()) return Unzipped::NotWritten;
        if (options_.written) options_.written(place, path);
        return Unzipped::Done;
    }

    bool ReadName(unz_file_info64& info, XString& name) {
        if (unzGetCurrentFileInfo64(archive_, &info, nullptr, 0, nullptr, 0, nullptr, 0) != UNZ_OK)
            return false;
        const auto length = int(info.size_filename);
        char* buffer = name.GetBufferSetLength(length);
        return unzGetCurrentFileInfo64(archive_, &info, buffer, uLong(length), nullptr, 0, nullptr,
                                       0) == UNZ_OK &&
               StaysUnderFolder(name.view());
    }

    Unzipped Copy(uint64_t size, FreshFile& file) {
        if (unzOpenCurrentFile(archive_) != UNZ_OK) return Unzipped::Damaged;
        Unzipped result = Unzipped::Done;
        while (result == Unzipped::Done) {
            const int count = unzReadCurrentFile(archive_, block_, sizeof block_);
            if (count == 0) break;
            progress_.bytes += uint64_t(count);
            if (count < 0)
                result = Unzipped::Damaged;
            else if (!file.Write({block_, size_t(count)}))
                result = Unzipped::NotWritten;
            else if (IsStopped())
                result = Unzipped::Stopped;
        }
        const bool checksumFits = unzCloseCurrentFile(archive_) == UNZ_OK;
        if (result == Unzipped::Done && (!checksumFits || progress_.bytes != size))
            return Unzipped::Damaged;
        return result;
    }

    unzFile archive_;
    FolderTree folders_;
    const UnzipOptions& options_;
    UnzipProgress progress_{};
    char block_[65536];
};

} // namespace

Unzipped Unzip(const char* archive, const char* folder, const UnzipOptions& options) {
    const std::unique_ptr<void, int (*)(unzFile)> file(
        IsRegularFile(archive) ? unzOpen64(archive) : nullptr, unzClose);
    if (!file) return Unzipped::Unreadable;
    return std::make_unique<Unzipper>(file.get(), folder, options)->Run();
}

XString UnpackedName(const char* name) {
    XString result(name);
    const int dot = result.ReverseFind('.');
    const XString extension = dot < 0 ? XString() : result.Mid(dot);
    if (extension == ".ogg" || extension == ".mp3" || extension == ".wav")
        result.GetBuffer()[result.GetLength() - 1] = '_';
    return result;
}

} // namespace PYX
