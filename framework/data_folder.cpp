/*
 * Points the file lookup at a folder and reads each regular file whole into a new ByteArray,
 * ignoring the mode and cache arguments.
 */
#include "framework/data_folder.h"

#include "framework/data_file.h"
#include "framework/path.h"
#include "framework/whole_file.h"

#include <algorithm>

void Hollowmere::ReadDataFrom(const std::string& folder) {
    // Static because a lambda with captures can't become a plain function pointer.
    static std::string place;
    place = folder + "/";
    g_pfnFileLookup = [](const char* path, const char*, bool) -> ByteArray* {
        const std::string file = place + path;
        if (!PYX::IsRegularFile(file.c_str())) return nullptr;
        const std::string text = PYX::WholeFile(file);
        ByteArray* bytes = ByteArray::create(nullptr, text.size());
        if (bytes) std::ranges::copy(text, bytes->data());
        return bytes;
    };
}
