/*
 * Loads XML documents and CSV tables through the file lookup and writes XML back to disk. The CSV
 * reader keeps a view of the unread text: each ReadField consumes one field with its separator and
 * tells whether the row goes on, which drives the loops in LoadCSVFromString. The loaders hold the
 * file's bytes in a FileBytes until parsing is done, so they are released on every return.
 */
#include "framework/data_file.h"

#include "framework/file.h"
#include "framework/log.h"
#include "framework/path.h"

#include <algorithm>

namespace Hollowmere {

using pyx_singlebyte::XmlParse;
using pyx_singlebyte::XString;

bool hasDataFile(const char* path) {
    return *path && FileBytes(getFileData(path, "rb", false));
}

int LoadXmlFromFile(XmlParse& document, const char* path, bool log, bool useCache) {
    const FileBytes bytes(getFileData(path, "rb", useCache));
    if (!bytes) {
        if (log) PYX::Log("LoadXmlFromFile(%s) failed to load xml file", path);
        return 0;
    }
    const auto* text = reinterpret_cast<const char*>(bytes->data());
    if (document.Parse(text, uint32_t(bytes->length()))) return 1;
    if (log) PYX::Log("LoadXmlFromFile(%s) failed to serialize xml file", path);
    return 0;
}

int SaveXmlToFile(const XmlParse& document, const char* path) {
    VMemFile text;
    // Opening with null gives the memory file a buffer of its own, which grows as the document is
    // written.
    text.Open(nullptr, 0);
    document.Write(text, 0);
    if (!PYX::ReplaceFile(path, {"\xEF\xBB\xBF", {text.data(), text.GetLength()}}))
        PYX::Log("SaveXmlToFile(%s) failed to write xml file", path);
    return 0;
}

namespace {

class CSVReader {
public:
    explicit CSVReader(std::string_view text) : rest_(text) {}

    bool AtEnd() const { return rest_.empty(); }

    /** Returns whether the row has another field after this one. */
    bool ReadField(XString& field) {
        const bool quoted = rest_.starts_with('"');
        if (quoted) rest_.remove_prefix(1);
        const size_t length = MeasureField(quoted);
        // The raw length is enough, since the copy only drops characters: carriage returns, and
        // the second of two adjoining quotes, so that `a""b` becomes `a"b`.
        char* const begin = field.GetBuffer(int(length));
        char* out = begin;
        for (size_t i = 0; i < length; ++i) {
            if (rest_[i] == '\r') continue;
            *out++ = rest_[i];
            if (rest_[i] == '"' && i + 1 < length && rest_[i + 1] == '"') ++i;
        }
        // Cuts the field at its first NUL, if it has one.
        field.ReleaseBuffer(int(strnlen(begin, size_t(out - begin))));
        rest_.remove_prefix(length);
        if (quoted) Skip(1);
        // When nothing but carriage returns is left, the search returns npos, which Skip limits to
        // the rest.
        Skip(rest_.find_first_not_of('\r'));
        if (AtEnd()) return false;
        const bool rowEnds = rest_[0] == '\n';
        // After a comma the row goes on even at the end of the text, so "a," yields two fields,
        // the second one empty.
        Skip(1);
        return !rowEnds;
    }

private:
    void Skip(size_t count) { rest_.remove_prefix(std::min(count, rest_.size())); }

    /** The length of the raw field, without a closing quote. */
    size_t MeasureField(bool quoted) const {
        if (!quoted) return std::min(rest_.find_first_of(",\n"), rest_.size());
        size_t quote = rest_.find('"');
        // A doubled quote belongs to the field, so the search goes on behind the pair. Without a
        // closing quote the field takes all the remaining text.
        while (quote != rest_.npos && rest_.substr(quote + 1, 1) == "\"")
            quote = rest_.find('"', quote + 2);
        return std::min(quote, rest_.size());
    }

    std::string_view rest_;
};

} // namespace

void LoadCSVFromString(CSVRows& rows, const char* text, int length) {
    rows.clear();
    CSVReader reader({text, size_t(length)});
    size_t widest = 0;
    while (!reader.AtEnd()) {
        std::vector<XString>& row = rows.emplace_back();
        // Rows tend to be equally wide, so reserving the widest so far saves reallocations.
        row.reserve(widest);
        while (reader.ReadField(row.emplace_back())) {
        }
        widest = std::max(widest, row.size());
    }
}

int LoadCSVFromFile(CSVRows& rows, const char* path) {
    const FileBytes bytes(getFileData(path, "rb", true));
    if (!bytes) return 0;
    LoadCSVFromString(rows, reinterpret_cast<const char*>(bytes->data()), int(bytes->length()));
    return 1;
}

int TransposeTwoDimensional(const CSVRows& input, CSVRows& output) {
    const size_t width = input.empty() ? 0 : input[0].size();
    // The result is built apart, so `output` stays unchanged on failure and may be the same table
    // as `input`. The first row sets the width: a shorter row fails, and a longer one loses its
    // surplus fields.
    CSVRows transposed(width);
    for (const std::vector<XString>& row : input) {
        if (row.size() < width) return 0;
        for (size_t i = 0; i < width; ++i) transposed[i].push_back(row[i]);
    }
    output.swap(transposed);
    return 1;
}

} // namespace Hollowmere
