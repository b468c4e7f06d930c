/*
 * Builds a set of numbered packs from an index in the download folder and hands it to the file
 * utilities once it is complete. A lookup strips the path down to the name inside a pack, then
 * asks the packs from the highest number downwards.
 */
#include "Classes/files/pack_files.h"

#include "Classes/rules/pack_scramble.h"
#include "framework/log.h"
#include "framework/path.h"

#include <charconv>
#include <cstdlib>

namespace Hollowmere {

namespace {

constexpr const char* kIndex = "qk_client_pak2_file.xml";

/** The file's name inside a pack: relative to the assets. */
const char* EntryName(const char* path) {
    // "/data/assets/ui/a.png" becomes "ui/a.png". Without "assets" in the path, only a leading
    // slash is dropped.
    if (const char* assets = strstr(path, "assets")) {
        path = assets + strlen("assets");
        if (*path) ++path;
    }
    return *path == '/' ? path + 1 : path;
}

} // namespace

void PackFiles::AddPak2_FileName_Zip(int number, const char* file) {
    if (auto files = PYX::ZipFiles::open(file))
        packs_[number] = std::move(files);
    else
        PYX::Log("Resource pack %d can't be opened: '%s'", number, file);
}

ByteArray* PackFiles::getFileData_Pak2(const char* path) const {
    const char* name = EntryName(path);
    for (const auto& [number, files] : packs_) {
        if (!files->contains(name)) continue;
        ByteArray* bytes = files->read(name);
        if (bytes) ScramblePackFile(name, bytes->data(), bytes->length());
        // The highest pack that contains the name decides, even when reading it fails: the result
        // is then null and lower packs are not tried.
        return bytes;
    }
    return nullptr;
}

bool _InitPak2_FileSys() {
    const auto path = FileUtils::sharedFileUtils()->getDownloadPath().front() + kIndex;
    if (!PYX::IsRegularFile(path)) {
        FileUtils::sharedFileUtils()->ClosePak2FileSys(); // of the client before this one
        return false;
    }
    pyx_singlebyte::XmlParse index;
    // Reads past the cache, because an update has just written this file.
    if (LoadXmlFromFile(index, path, false, false) == 0) return false;
    const pyx_singlebyte::XmlNode* range = index.FindFirstNode("pak2res");
    if (!range) return false;

    const int lowest = atoi(range->FindAttribValue("min"));
    const int highest = atoi(range->FindAttribValue("max"));
    auto packs = std::make_shared<PackFiles>();
    for (const auto* pack : index.Elements()) {
        const std::string_view name = pack->get_Name().view();
        int number;
        const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), number);
        // The whole element name must be a number: "12" is accepted, while "12a" and "pak2res" are
        // skipped.
        if (error != std::errc() || end != name.data() + name.size()) continue;
        const auto file = pack->FindAttribValue("filename");
        if (number < lowest || number > highest || file.IsEmpty()) continue;
        packs->AddPak2_FileName_Zip(number, file);
    }
    if (packs->empty()) PYX::Log("No resource pack of '%s' can be read", path.c_str());
    // This replaces the former packs even when the new set is empty, and the result is still true.
    FileUtils::sharedFileUtils()->setPacks(std::move(packs));
    return true;
}

} // namespace Hollowmere
