#pragma once

#include "Classes/update/version_rules.h"

namespace Hollowmere {

// What updates remember in files. Folders end in a slash.

/** Name of the file whose existence says that the package's data has been unpacked. */
XString FirstRunMarker();

/** The patch installed last; version -1 when neither the folder nor the package names one. */
versioninfo_tuple ReadInstalledPatch(const XString& downloadFolder);
bool WriteInstalledPatch(const XString& downloadFolder, const versioninfo_tuple& patch);

/** A download that may be interrupted, and goes on only when the same file is wanted again. */
struct Transfer {
    XString file;
    XString md5;
    int offset = 0;  // bytes received
    int length = -1; // of the whole file, once it is known
};
Transfer ReadTransfer(const XString& path);
void WriteTransfer(const XString& path, const Transfer& transfer);

/** The number of the resource pack that a file below the download folder is; 0 for other files. */
int PackNumber(const char* place);
/** The occasion is for the log. */
bool AddToPackIndex(const XString& downloadFolder, int number, const char* path,
                    const char* occasion);

} // namespace Hollowmere
