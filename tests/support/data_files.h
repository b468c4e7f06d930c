#pragma once

#include "framework/data_file.h"

#include <cstdlib>
#include <cstring>
#include <fstream>
#include <iterator>
#include <map>
#include <mutex>
#include <string>

/** While this object exists, data files are read from here: first the texts of the test, then the
 *  files below a folder. Counts how often each was requested. */
class DataFiles {
public:
    explicit DataFiles(std::string folder = {}) : folder_(std::move(folder)) {
        current_ = this;
        Hollowmere::g_pfnFileLookup = Find;
    }
    ~DataFiles() { Hollowmere::g_pfnFileLookup = before_; }

    std::map<std::string, std::string> texts;
    std::map<std::string, int> asked;

private:
    static ByteArray* Find(const char* path, const char*, bool) {
        const std::lock_guard lock(current_->mutex_);
        ++current_->asked[path];
        std::string text;
        if (const auto named = current_->texts.find(path); named != current_->texts.end()) {
            text = named->second;
        } else {
            std::ifstream file(current_->folder_ + "/" + path, std::ios::binary);
            if (current_->folder_.empty() || !file) return nullptr;
            text.assign(std::istreambuf_iterator<char>(file), {});
        }
        auto* data = static_cast<uint8_t*>(malloc(text.size() + 1));
        memcpy(data, text.data(), text.size());
        return ByteArray::create(data, text.size());
    }

    static inline DataFiles* current_ = nullptr;
    decltype(Hollowmere::g_pfnFileLookup) before_ = Hollowmere::g_pfnFileLookup;
    std::mutex mutex_;
    std::string folder_;
};
