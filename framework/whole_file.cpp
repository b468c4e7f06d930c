#include "framework/whole_file.h"

#include <fstream>
#include <sstream>

std::string PYX::WholeFile(const std::string& path) {
    std::ostringstream bytes;
    bytes << std::ifstream(path, std::ios::binary).rdbuf();
    return std::move(bytes).str();
}
