#pragma once

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

/** A folder of the test's own, removed with all its files at the end. */
class TemporaryFolder {
public:
    TemporaryFolder() {
        std::string name = (std::filesystem::temp_directory_path() / "test-XXXXXX").string();
        if (!mkdtemp(name.data())) abort();
        path_ = name + "/";
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;
    ~TemporaryFolder() { std::filesystem::remove_all(path_); }

    /** With a slash at its end. */
    const std::string& path() const { return path_; }
    std::string operator/(const std::string& name) const { return path_ + name; }

    std::string write(const std::string& name, const std::string& content) const {
        const std::string file = path_ + name;
        std::filesystem::create_directories(std::filesystem::path(file).parent_path());
        std::ofstream(file, std::ios::binary) << content;
        return file;
    }

private:
    std::string path_;
};
