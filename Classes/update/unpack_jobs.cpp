// Unpacking into the download folder: the package's own data at the first run, later patches.

#include "Classes/files/percent.h"
#include "Classes/update/update_worker.h"
#include "framework/log.h"
#include "framework/path.h"
#include "framework/translation.h"
#include "framework/utf8.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>

namespace Hollowmere {

namespace {

constexpr const char* kManifest = "AndroidManifest.xml";

/** Progress by entries; within a large entry also by its unpacked bytes. */
class FirstRunProgress {
public:
    int at(const PYX::UnzipProgress& progress) {
        if (progress.bytes == 0) steps_ += inEntry_;
        inEntry_ = int(progress.bytes / kBytesOfStep);
        return std::min(100, PercentOf(progress.entry, progress.entries) + steps_ + inEntry_);
    }

private:
    static constexpr uint64_t kBytesOfStep = 1678 * 4096;

    int steps_ = 0; // steps of the previous entries
    int inEntry_ = 0;
};

XString PackagePlace(const char* name) {
    constexpr std::string_view kAssets = "assets/";
    if (strcmp(name, kManifest) == 0) return name;
    if (strncmp(name, kAssets.data(), kAssets.size()) != 0) return {};
    return PYX::UnpackedName(name + kAssets.size());
}

XString PatchPlace(const char* name) {
    XString place = name;
    place.MakeLower();
    if (_pyxCheckUtf8(place) && !(_pyxFileGetExtA(place) == "bak")) return PYX::UnpackedName(place);
    PYX::Log("unzip %s", name);
    return {};
}

/** A patch may be an empty archive, which the unpacker would report as unreadable. */
bool IsEmptyArchive(const char* path) {
    char start[4] = "";
    if (FILE* file = fopen(path, "rb")) {
        if (fread(start, 1, sizeof start, file) != sizeof start) start[0] = 0;
        fclose(file);
    }
    return memcmp(start, "PK\5\6", sizeof start) == 0;
}

/** Deletes a file below the folder, or another one that stands in place of its parents. */
void DeleteFile(const XString& folder, const XString& place) {
    std::filesystem::path path(folder.c_str());
    for (const auto& part : std::filesystem::path(place.c_str())) {
        path /= part;
        std::error_code ignored;
        if (is_directory(symlink_status(path, ignored))) continue;
        remove(path, ignored);
        return;
    }
}

/** What could not be unpacked is read from the package, unless an older file hides it. */
void DeletePackageFiles(const XString& package, const XString& folder) {
    PYX::UnzipOptions options;
    options.place = [&folder](const char* name) {
        const XString place = PackagePlace(name);
        if (PYX::StaysUnderFolder(place.view()) && !PackNumber(place)) DeleteFile(folder, place);
        return XString(); // nothing is unpacked
    };
    PYX::Unzip(package, folder, options);
}

} // namespace

bool UpdateWorker::isFirstRun() const {
    return !PYX::IsRegularFile(setup_.downloadFolder + FirstRunMarker());
}

void UpdateWorker::_startCacheApk() {
    if (_cacheApk(setup_.package) != PYX::Unzipped::Done) { // the next start tries again
        PYX::Log("Can't cache %s", setup_.package.c_str());
        if (!stopped_) DeletePackageFiles(setup_.package, setup_.downloadFolder);
    }
    board_.add(stopped_ ? UpdateBoard::kStopped : UpdateBoard::kPrepared);
}

PYX::Unzipped UpdateWorker::_cacheApk(const XString& package) {
    PYX::Log("Cache %s", package.c_str());
    const XString marker = setup_.downloadFolder + FirstRunMarker();
    remove(marker);
    ForgetPacks(setup_.downloadFolder);

    FirstRunProgress percentage;
    bool indexed = true;
    PYX::UnzipOptions options;
    options.place = PackagePlace;
    options.progress = [&](const PYX::UnzipProgress& progress) {
        board_.setProgress(percentage.at(progress), TR("正在为第一次运行做准备"));
        return stopped_.load();
    };
    options.written = [&](const char* place, const char* path) {
        const int number = PackNumber(place);
        if (number) indexed &= AddToPackIndex(setup_.downloadFolder, number, path, "first run");
    };
    const PYX::Unzipped result = PYX::Unzip(package, setup_.downloadFolder, options);
    if (result != PYX::Unzipped::Done) return result;
    if (!indexed) return PYX::Unzipped::NotWritten;
    board_.setProgress(100, TR("正在为第一次运行做准备"));
    // This is the last step: an interrupted preparation must start again.
    rename(setup_.downloadFolder + kManifest, marker);
    return result;
}

PYX::Unzipped UpdateWorker::_unzipUpdate(const XString& archive) {
    bool indexed = true;
    PYX::UnzipOptions options;
    options.place = PatchPlace;
    options.progress = [&](const PYX::UnzipProgress& progress) {
        return onUnzipFileCallback(progress.entry, progress.entries);
    };
    options.written = [&](const char* place, const char* path) {
        const int number = PackNumber(place);
        if (number) indexed &= AddToPackIndex(setup_.downloadFolder, number, path, "update");
    };
    PYX::Unzipped result = PYX::Unzip(archive, setup_.downloadFolder, options);
    if (result == PYX::Unzipped::Unreadable && IsEmptyArchive(archive))
        result = PYX::Unzipped::Done;
    if (result != PYX::Unzipped::Done) return result;
    // Without this record the same patch would be installed at every start.
    if (!indexed || !saveUpdateCompleted()) return PYX::Unzipped::NotWritten;
    onUnzipFileCallback(1, 1);
    return result;
}

bool UpdateWorker::onUnzipFileCallback(int index, int count) {
    board_.setProgress(PercentOf(index, count), TR("展开文件"));
    return stopped_;
}

bool UpdateWorker::saveUpdateCompleted() const {
    return WriteInstalledPatch(setup_.downloadFolder, patch_);
}

} // namespace Hollowmere
