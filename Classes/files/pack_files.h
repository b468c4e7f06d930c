#pragma once

#include "engine/file_utils.h"
#include "framework/zip_files.h"

#include <map>

namespace Hollowmere {

/** The numbered resource packs. A file in a higher pack hides files of the same name in lower ones.
 *
 *  All packs are added before the object is given to the file utilities; from then on it never
 *  changes. An update creates a new object, and readers of the old one keep it open. */
class PackFiles : public ResourcePacks {
public:
    /** A pack that can't be opened is skipped. */
    void AddPak2_FileName_Zip(int number, const char* file);
    bool empty() const { return packs_.empty(); }

    ByteArray* getFileData_Pak2(const char* path) const override;

private:
    std::map<int, std::shared_ptr<const PYX::ZipFiles>, std::greater<>> packs_;
};

/** Gives the packs in the download folder's index precedence over all other files. False when there
 *  is no index. Any thread may call it, again after each update. */
bool _InitPak2_FileSys();

} // namespace Hollowmere
