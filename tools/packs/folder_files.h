#pragma once

#include <algorithm>
#include <filesystem>
#include <vector>

/** All files below a folder. They are sorted, so that an archive of them is reproducible. */
inline std::vector<std::filesystem::path> filesBelow(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.is_regular_file()) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}
