#pragma once

#include "framework/xstring.h"

#include <vector>

// Paths are UTF-8; '/' and '\\' both separate on input.

pyx_singlebyte::XString _pyxFileGetRootA(const char* path);
pyx_singlebyte::XString _pyxFileGetNameA(const char* path);
pyx_singlebyte::XString _pyxFileGetExtA(const char* path);
pyx_singlebyte::XString _pyxFileGetTitleA(const char* path);
pyx_singlebyte::XString _pyxFileRemoveExtA(const char* path);
/** Joins two paths; each leading "../" removes a folder of the base. The result may be outside the
 *  base, so check paths from outside first (see below). */
pyx_singlebyte::XString _pyxFileGetFullPathA(const char* base, const char* path);
pyx_singlebyte::XString _pyxFileGetRelativePathA(const char* base, const char* path);
/** Normalises a path: one kind of separator, "." and ".." resolved, ASCII letters in lower case.
 *  Every asset name that the game composes has this form. */
pyx_singlebyte::XString _pyxFileFixupPathA(const char* path, int length = -1);
/** The same, but can keep the case, as download, cache and configuration paths require. */
pyx_singlebyte::XString _pyxFileFixupPathExA(const char* path, bool lower, int length = -1);
/** Creates all missing directories of the path, the last component included. */
bool _pyxFileMakeSurePathExists(const char* path);
pyx_singlebyte::XString _pyxFileGetCurrentPathA();
pyx_singlebyte::XString _pyxFileGetModulePathA(const char* link = "/proc/self/exe");
pyx_singlebyte::XString _pyxFileGetModuleNameA(const char* link = "/proc/self/exe");
bool _pyxFileComparePathA(const char* a, const char* b);
void _pyxCutFilePath(const char* prefix, pyx_singlebyte::XString& path);

/** The bytes without a leading UTF-8 byte-order mark. */
pyx_singlebyte::XString _pyxParseString(pyx_singlebyte::XString& out, const char* data, int size);
int _pyxSplitStringA(const char* text, const char* separators,
                     std::vector<pyx_singlebyte::XString>& pieces, bool skipEmpty);
int _pyxSplitStringA(const char* text, char separator, std::vector<pyx_singlebyte::XString>& pieces,
                     bool skipEmpty);

int64_t filelength(int descriptor);
void memswp(void* a, void* b, size_t count);

namespace PYX {

/** Whether a relative path from outside (a server, an archive, a catalogue) may be joined to a
 *  folder: not empty, not absolute, no ".." step, no backslash, no NUL or other control byte. */
bool StaysUnderFolder(std::string_view relativePath);

/** Writes beside the old file, checks, then renames: the old file survives every failure. */
bool ReplaceFile(const char* path, std::initializer_list<std::string_view> contents);

bool IsRegularFile(const char* path);
/** Returns 0 when there is no such file. */
int64_t FileSize(const char* path);

} // namespace PYX
