#pragma once

#include "engine/file_utils.h"
#include "framework/path.h"

/** The folder of the package that was built with this program. */
inline pyx_singlebyte::XString packageFolder() {
    return _pyxFileGetModulePathA() + "/../package/";
}

/** Reads data files from the package, for rows that need no running game. */
inline void usePackage() {
    FileUtils::sharedFileUtils()->setResourceDirectory(packageFolder());
}
