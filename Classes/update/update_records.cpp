#include "Classes/update/update_records.h"

#include "Classes/rules/client_identity.h"
#include "framework/data_file.h"
#include "framework/log.h"
#include "framework/path.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

namespace Hollowmere {

using pyx_singlebyte::XmlParse;

namespace {

constexpr const char* kInstalledPatch = "version.xml";
constexpr const char* kPackIndex = "qk_client_pak2_file.xml";

XString NumberText(int number) {
    XString text;
    text.Format("%d", number);
    return text;
}

/** Bypasses the file cache, because these files change while the game runs. */
bool Load(XmlParse& document, const char* path) {
    return LoadXmlFromFile(document, path, false, false) != 0;
}

bool ReadPatch(const char* path, versioninfo_tuple& patch) {
    XmlParse document;
    const XmlNode* list = Load(document, path) ? document.FindFirstNode("List") : nullptr;
    if (!list) return false;
    patch = {atoi(list->FindAttribValue("Ver")), 0, list->FindAttribValue("File"),
             list->FindAttribValue("MD5")};
    return true;
}

} // namespace

XString FirstRunMarker() {
    XString name;
    name.Format("AndroidManifest_%d.xml", ClientIdentity::kClientVersion);
    return name;
}

versioninfo_tuple ReadInstalledPatch(const XString& downloadFolder) {
    versioninfo_tuple patch{-1, 0, {}, {}};
    if (!ReadPatch(downloadFolder + kInstalledPatch, patch)) ReadPatch(kInstalledPatch, patch);
    return patch;
}

bool WriteInstalledPatch(const XString& downloadFolder, const versioninfo_tuple& patch) {
    XmlParse document;
    document.set_Name("version");
    XmlNode& list = *document.AddNode("List");
    list.AddAttrib("Ver") = NumberText(patch.version);
    list.AddAttrib("File") = patch.file;
    list.AddAttrib("MD5") = patch.md5;
    SaveXmlToFile(document, downloadFolder + kInstalledPatch);
    return ReadInstalledPatch(downloadFolder).isSameFile(patch);
}

Transfer ReadTransfer(const XString& path) {
    XmlParse document;
    if (!PYX::IsRegularFile(path) || !Load(document, path)) return {};
    return {document.FindAttribValue("File"), document.FindAttribValue("MD5"),
            atoi(document.FindAttribValue("Offset")), atoi(document.FindAttribValue("Length"))};
}

void WriteTransfer(const XString& path, const Transfer& transfer) {
    XmlParse document;
    document.set_Name("Downloading");
    document.AddAttrib("File") = transfer.file;
    document.AddAttrib("MD5") = transfer.md5;
    document.AddAttrib("Offset") = NumberText(transfer.offset);
    document.AddAttrib("Length") = NumberText(transfer.length);
    SaveXmlToFile(document, path);
}

int PackNumber(const char* place) {
    constexpr ptrdiff_t kMostDigits = 4; // limits the numbers that are tried
    const char* file = strstr(place, "totalinnerdata");
    if (!file || file == place || file[-1] != '/') return 0;
    const char* end = file - 1;
    const bool isNumber = std::all_of(place, end, [](char c) { return c >= '0' && c <= '9'; });
    return isNumber && end - place <= kMostDigits ? atoi(place) : 0;
}

void ForgetPacks(const XString& downloadFolder) {
    remove(downloadFolder + kPackIndex);
}

bool AddToPackIndex(const XString& downloadFolder, int number, const char* path,
                    const char* occasion) {
    const XString file = downloadFolder + kPackIndex;
    const XString name = NumberText(number);
    const XString key = name + "/filename";
    XmlParse index;
    if (PYX::IsRegularFile(file)) Load(index, file);
    index.set_Name("client_pak2_file");
    const int lowest = atoi(index.FindAttribValueEx("pak2res/min"));
    const int highest = atoi(index.FindAttribValueEx("pak2res/max"));
    PYX::Log("%s max old %d", occasion, highest);
    PYX::Log("%s max cur %d", occasion, number);
    index.AddAttribEx("pak2res/min") = NumberText(std::min(lowest, number));
    index.AddAttribEx("pak2res/max") = NumberText(std::max(highest, number));
    index.AddAttribEx(key) = path;
    SaveXmlToFile(index, file);

    XmlParse written;
    return Load(written, file) && written.FindAttribValueEx(key) == path;
}

} // namespace Hollowmere
