/*
 * Takes paths apart, joins and normalises them, and offers small helpers for strings and files.
 * The splitting functions rest on LastComponent, which finds the last component as offsets into
 * the caller's text. Joining climbs with the root function, while normalising writes into a buffer
 * of the source's length. Apart from the functions that ask the file system, paths are handled
 * purely as text, so links are not resolved and a folder need not exist.
 */
#include "framework/path.h"

#include "framework/fresh_file.h"

#include <algorithm>
#include <climits>
#include <strings.h>
#include <sys/stat.h>
#include <unistd.h>

using pyx_singlebyte::XString;

namespace {

constexpr const char* kSeparators = "/\\";
constexpr auto npos = std::string_view::npos;

std::string_view View(const char* text) {
    return text ? text : std::string_view();
}

bool IsSeparator(char byte) {
    return byte == '/' || byte == '\\';
}

char Lower(char byte) {
    // Changes only A to Z, so the bytes of multi-byte UTF-8 characters stay as they are, whatever
    // the locale.
    return byte >= 'A' && byte <= 'Z' ? char(byte + ('a' - 'A')) : byte;
}

bool StartsWithSeparators(std::string_view path, size_t count) {
    return path.size() >= count && path.substr(0, count).find_first_not_of(kSeparators) == npos;
}

/** The position of the last component, without trailing separators. */
struct LastComponent {
    std::string_view path;
    size_t start;
    size_t end;

    /** `networkPrefix`: the "//host" before a path is not a component. */
    LastComponent(const char* text, bool networkPrefix) : path(View(text)) {
        size_t floor = 0;
        if (networkPrefix && StartsWithSeparators(path, 2)) {
            // In //host/a/b the floor is 6, behind the host, so the component is b; for //host
            // alone it is empty.
            floor = path.find_first_of(kSeparators, 2);
            if (floor == npos) floor = path.size();
        }
        // A failed search gives npos, and npos + 1 is 0, so a path of separators only, or without
        // any, needs no special case.
        end = path.find_last_not_of(kSeparators) + 1;
        if (end < floor) end = floor;
        start = path.substr(0, end).find_last_of(kSeparators) + 1;
        if (start < floor) start = floor;
    }
    /** The position of the dot before the extension, or the component's end. */
    size_t Dot() const {
        const size_t dot = path.substr(0, end).rfind('.');
        // A dot before the component belongs to a folder, as in a.b/c. A leading dot counts:
        // .profile has the extension profile and an empty title.
        return dot == npos || dot < start ? end : dot;
    }
};

XString Text(std::string_view text) {
    return XString(text);
}

} // namespace

XString _pyxFileGetRootA(const char* path) {
    const LastComponent last(path, true);
    // Without the separator check //host would yield a cut host name, because its component starts
    // at the end of the host.
    if (!last.start || !IsSeparator(last.path[last.start - 1])) return {};
    return Text(last.path.substr(0, last.start == 1 ? 1 : last.start - 1));
}

XString _pyxFileGetNameA(const char* path) {
    const LastComponent last(path, true);
    return Text(last.path.substr(last.start, last.end - last.start));
}

XString _pyxFileGetExtA(const char* path) {
    const LastComponent last(path, true);
    const size_t dot = last.Dot();
    return dot == last.end ? XString() : Text(last.path.substr(dot + 1, last.end - dot - 1));
}

XString _pyxFileGetTitleA(const char* path) {
    const LastComponent last(path, true);
    return Text(last.path.substr(last.start, last.Dot() - last.start));
}

XString _pyxFileRemoveExtA(const char* path) {
    const LastComponent last(path, false);
    const size_t dot = last.Dot();
    return Text(dot == last.end ? last.path : last.path.substr(0, dot));
}

XString _pyxFileGetFullPathA(const char* base, const char* path) {
    std::string_view rest = View(path);
    const std::string_view start = View(base);
    if (StartsWithSeparators(rest, 2) || (rest.size() > 1 && rest[1] == ':')) return Text(rest);
    if (StartsWithSeparators(rest, 1)) {
        // A single leading separator keeps just the base's drive: C:/a and /x give C:/x.
        const bool drive = start.size() > 1 && start[1] == ':';
        return Text(start.substr(0, drive ? 2 : 0)) + Text(rest);
    }
    XString result = Text(start);
    // Handles only the leading steps: a/b and ../c give a/c. From the first ordinary step on, the
    // rest is appended unresolved.
    while (!rest.empty()) {
        const size_t end = rest.find_first_of(kSeparators);
        const std::string_view step = rest.substr(0, end);
        if (step == "..") {
            const XString parent = _pyxFileGetRootA(result);
            const bool atRoot = result.GetLength() == 1 && IsSeparator(result.GetAt(0));
            if (!atRoot) result = parent;
            if (!atRoot && parent.IsEmpty()) break;
        } else if (step != ".") {
            break;
        }
        rest.remove_prefix(end == npos ? rest.size() : end + 1);
    }
    if (rest.empty()) return result;
    if (!result.IsEmpty() && !IsSeparator(result.GetAt(result.GetLength() - 1))) result += '/';
    return result + Text(rest);
}

XString _pyxFileGetRelativePathA(const char* base, const char* path) {
    const std::string_view from = View(base);
    const std::string_view to = View(path);
    size_t common = 0;
    size_t afterSeparator = 0;
    for (; common < from.size() && common < to.size(); ++common) {
        if (IsSeparator(from[common]) && IsSeparator(to[common]))
            afterSeparator = common + 1;
        else if (Lower(from[common]) != Lower(to[common]))
            break;
    }
    if (!common) return Text(to);

    const std::string_view baseRest = from.substr(common);
    const std::string_view pathRest = to.substr(common);
    XString climb;
    // Each folder left in the base costs one step up; a separator at its very end does not count.
    for (size_t i = 0; i + 1 < baseRest.size(); ++i)
        if (IsSeparator(baseRest[i])) climb += "../";
    if (pathRest.empty()) return climb;
    // The base is a prefix of the path: data and data/a give a. With data and database the match
    // ends inside a name, so the code goes on to ../database.
    if (baseRest.empty()) {
        if (IsSeparator(pathRest[0])) return Text(pathRest.substr(1));
        if (IsSeparator(from.back())) return Text(pathRest);
    }
    // Returns to the last common separator, so that a half-matched name is written whole: a/box
    // and a/boy give ../boy.
    return "../" + climb + Text(to.substr(afterSeparator));
}

XString _pyxFileFixupPathA(const char* path, int length) {
    return _pyxFileFixupPathExA(path, true, length);
}

namespace {

/** Writes the normal form of a path, which is never longer than the path; returns its end. */
char* __gc_fix_pathname(std::string_view path, char* out, bool lower) {
    const auto skipSeparators = [&path] {
        path.remove_prefix(std::min(path.find_first_not_of(kSeparators), path.size()));
    };
    // Keeps up to two leading separators, because //host differs from /host.
    for (int i = 0; i < 2 && i < int(path.size()) && IsSeparator(path[size_t(i)]); ++i)
        *out++ = '/';
    const bool absolute = StartsWithSeparators(path, 1);
    skipSeparators();

    char* const root = out; // ".." never removes anything before this point
    for (bool first = !absolute; !path.empty(); first = false) {
        const std::string_view step = path.substr(0, path.find_first_of(kSeparators));
        path.remove_prefix(step.size());
        const bool separated = !path.empty();
        skipSeparators();
        // A leading . of a relative path stays, so ./a remains ./a, while a/./b becomes a/b.
        if (step == "." && !first) continue;
        if (step == ".." && out != root) {
            char* parent = out - 1;
            while (parent != root && parent[-1] != '/') --parent;
            const std::string_view last(parent, size_t(out - 1 - parent));
            // A . or .. already written is no folder that could be cancelled, so ../../a stays.
            if (last != "." && last != "..") {
                out = parent;
                // Without a separator after the .. the parent loses its own as well: a/b/.. gives
                // a, but a/b/../ gives a/.
                if (!separated && out != root) --out;
                continue;
            }
        }
        for (const char byte : step) *out++ = lower ? Lower(byte) : byte;
        if (separated) *out++ = '/';
    }
    return out;
}

} // namespace

XString _pyxFileFixupPathExA(const char* path, bool lower, int length) {
    const std::string_view source = length < 0 ? View(path) : View(path).substr(0, size_t(length));
    XString result;
    char* begin = result.GetBuffer(int(source.size()));
    result.ReleaseBuffer(int(__gc_fix_pathname(source, begin, lower) - begin));
    return result;
}

bool _pyxFileMakeSurePathExists(const char* path) {
    const XString whole = _pyxFileFixupPathExA(path, false);
    const auto exists = [](const char* folder) {
        struct stat status;
        return stat(folder, &status) == 0 && S_ISDIR(status.st_mode);
    };
    // Each round takes a longer prefix, as a parent must exist before its child: a, then a/b. The
    // leading separator of an absolute path gives an empty prefix, which is skipped.
    for (int end = 0; end < whole.GetLength(); ++end) {
        end = whole.Find('/', end);
        if (end < 0) end = whole.GetLength();
        const XString folder = whole.Left(end);
        if (folder.IsEmpty() || exists(folder)) continue;
        // Another thread may have created the folder in the meantime.
        if (mkdir(folder, 0755) != 0 && !exists(folder)) return false;
    }
    return true;
}

XString _pyxFileGetCurrentPathA() {
    char path[PATH_MAX];
    return getcwd(path, sizeof path) ? _pyxFileFixupPathExA(path, false) : XString();
}

namespace {

XString LinkTarget(const char* link) {
    char path[PATH_MAX];
    // readlink adds no NUL, so the length must be passed on; failure gives -1 and an empty result.
    const ssize_t length = readlink(link, path, sizeof path);
    return length > 0 ? XString(path, int(length)) : XString();
}

} // namespace

XString _pyxFileGetModulePathA(const char* link) {
    return _pyxFileGetRootA(LinkTarget(link));
}

XString _pyxFileGetModuleNameA(const char* link) {
    return _pyxFileGetNameA(LinkTarget(link));
}

bool _pyxFileComparePathA(const char* a, const char* b) {
    return strcasecmp(a, b) == 0;
}

void _pyxCutFilePath(const char* prefix, XString& path) {
    // Cuts what both have in common, even if the prefix matches only in part: data/ui takes data/
    // from data/fx.
    int common = 0;
    while (prefix[common] && prefix[common] == path.GetAt(common)) ++common;
    path.Delete(0, common);
}

XString _pyxParseString(XString& out, const char* data, int size) {
    const bool marked = size >= 3 && memcmp(data, "\xEF\xBB\xBF", 3) == 0;
    out = XString(data + (marked ? 3 : 0), size - (marked ? 3 : 0));
    return out;
}

int _pyxSplitStringA(const char* text, const char* separators, std::vector<XString>& pieces,
                     bool skipEmpty) {
    // Pieces are appended, and the final count includes those already in the vector; a null or
    // empty text returns 0 at once.
    if (!text || !*text) return 0;
    for (;;) {
        const size_t length = strcspn(text, separators);
        const bool last = !text[length];
        // An empty piece at the end is never added: a,,b, gives a, an empty piece and b, or just a
        // and b with skipEmpty.
        if (length || !(skipEmpty || last)) pieces.emplace_back(text, int(length));
        if (last) return int(pieces.size());
        text += length + 1;
    }
}

int _pyxSplitStringA(const char* text, char separator, std::vector<XString>& pieces,
                     bool skipEmpty) {
    const char separators[] = {separator, 0};
    return _pyxSplitStringA(text, separators, pieces, skipEmpty);
}

int64_t filelength(int descriptor) {
    struct stat status;
    return fstat(descriptor, &status) == 0 ? status.st_size : -1;
}

void memswp(void* a, void* b, size_t count) {
    auto* bytes = static_cast<char*>(a);
    // The two ranges must not overlap.
    std::swap_ranges(bytes, bytes + count, static_cast<char*>(b));
}

namespace PYX {

bool StaysUnderFolder(std::string_view relativePath) {
    // A ':' as second character marks a drive, and joining treats such a path as absolute.
    if (relativePath.empty() || relativePath[0] == '/' || relativePath.substr(1, 1) == ":")
        return false;
    for (const char byte : relativePath)
        if (uint8_t(byte) < 0x20 || byte == 0x7F || byte == '\\') return false;
    while (!relativePath.empty()) {
        const std::string_view step = relativePath.substr(0, relativePath.find('/'));
        // Whole steps are compared, so a/../b is refused, but ..a and a..b are accepted.
        if (step == "..") return false;
        relativePath.remove_prefix(std::min(step.size() + 1, relativePath.size()));
    }
    return true;
}

bool ReplaceFile(const char* path, std::initializer_list<std::string_view> contents) {
    FreshFile file(path);
    if (!file.IsOpen()) return false;
    // The parts form one file in the given order; Keep is reached only when each was written.
    for (const std::string_view part : contents)
        if (!file.Write(part)) return false;
    return file.Keep();
}

bool IsRegularFile(const char* path) {
    struct stat status;
    // stat follows links, so a link to a regular file counts.
    return path && stat(path, &status) == 0 && S_ISREG(status.st_mode);
}

int64_t FileSize(const char* path) {
    struct stat status;
    return stat(path, &status) == 0 ? status.st_size : 0;
}

} // namespace PYX
