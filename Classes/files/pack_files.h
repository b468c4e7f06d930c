#pragma once

#include "engine/file_utils.h"
#include "framework/zip_files.h"

#include <map>

namespace Hollowmere {

/** The numbered resource packs. A file in a higher pack hides those of its name in lower ones.
 *
 * Packs are added while nobody else knows the object; once it is handed to the file utilities it
 * never changes. An update makes a new one, and whoever still reads keeps the old one open. */
class PackFiles : public ResourcePacks {
public:
    /** A pack that can't be opened is skipped. */
    void AddPak2_FileName_Zip(int number, const char* file);
    bool empty() const { return packs_.empty(); }

    ByteArray* getFileData_Pak2(const char* path) const override;

private:
    std::map<int, std::shared_ptr<const PYX::ZipFiles>, std::greater<>> packs_;
};

/** Puts the packs that the download folder's index lists before all other files. False when there
 * is no index. Any thread may call it, again after each update. */
bool _InitPak2_FileSys();

} // namespace Hollowmere
