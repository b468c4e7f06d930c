#pragma once

#include <filesystem>
#include <fstream>
#include <string>
#include <unistd.h>

/** A temporary folder, which is removed with all its files when the test ends. */
class TemporaryFolder {
public:
    TemporaryFolder() {
        // The path is in lower case, because the game converts file names to lower case.
        const std::string start =
            (std::filesystem::temp_directory_path() / "test-").string() + std::to_string(getpid());
        int number = 0;
        do path_ = start + "-" + std::to_string(++number) + "/";
        while (!std::filesystem::create_directory(path_));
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
