#include "framework/file.h"
#include "framework/xml_document.h"

#include <cstdlib>
#include <string>

using pyx_singlebyte::XmlParse;

namespace {

std::string Rewritten(const char* text, size_t length) {
    XmlParse document;
    if (!document.Parse(text, uint32_t(length))) return {};
    VMemFile file;
    file.Open(nullptr, 0);
    document.Write(file, 0);
    return {file.data(), file.GetLength()};
}

std::string Rewritten(const std::string& text) {
    const std::string result = Rewritten(text.data(), text.size());
    if (result.empty()) abort(); // written documents must be readable
    return result;
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
    const std::string first = Rewritten(data, size);
    if (first.empty()) return 0;
    // The first round removes trailing white space from texts; the second one must change nothing.
    const std::string second = Rewritten(first);
    if (Rewritten(second) != second) abort();
    return 0;
}
