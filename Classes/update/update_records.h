#pragma once

#include "Classes/update/version_rules.h"

namespace Hollowmere {

// Files in which updates store their state. Folders end in a slash.

/** The name of a file that exists when the package's data has been unpacked. */
XString FirstRunMarker();

/** The patch installed last; version -1 when neither the folder nor the package has a record. */
versioninfo_tuple ReadInstalledPatch(const XString& downloadFolder);
bool WriteInstalledPatch(const XString& downloadFolder, const versioninfo_tuple& patch);

/** An interrupted download. It is resumed only when the same file is requested again. */
struct Transfer {
    XString file;
    XString md5;
    int offset = 0;  // bytes received
    int length = -1; // size of the whole file; -1: unknown
};
Transfer ReadTransfer(const XString& path);
void WriteTransfer(const XString& path, const Transfer& transfer);

/** The number of a resource pack, given its path below the download folder; 0 for other files. */
int PackNumber(const char* place);
/** The files in packs come before all others, so those of older packages must go. */
void ForgetPacks(const XString& downloadFolder);
/** `occasion` is a text for the log. */
bool AddToPackIndex(const XString& downloadFolder, int number, const char* path,
                    const char* occasion);

} // namespace Hollowmere
