# The dialogs of all features, put together from their folders: whoever writes a dialog adds its files
# and a row to the dialogs.inl beside them. For the folder NAME this writes NAME/dialogs.h, which
# includes the folder's headers, and for all of them dialogs.h and dialogs.inl.
set(generated ${PROJECT_BINARY_DIR}/generated)
set(dialogs Classes/UI/Dialog)

file(GLOB lists CONFIGURE_DEPENDS RELATIVE ${PROJECT_SOURCE_DIR} ${dialogs}/*/dialogs.inl)
foreach(list ${lists})
  get_filename_component(folder ${list} DIRECTORY)
  file(GLOB headers CONFIGURE_DEPENDS RELATIVE ${PROJECT_SOURCE_DIR} ${folder}/*.h)
  set(includes "")
  foreach(header ${headers})
    string(APPEND includes "#include \"${header}\"\n")
  endforeach()
  file(CONFIGURE OUTPUT ${generated}/${folder}/dialogs.h @ONLY CONTENT [[
#pragma once

#include "Classes/UI/Dialog/main_screen/with.h"
@includes@
namespace Hollowmere {
#define DIALOG(Class, getter, kept, layout)                                                        \
    class Class;                                                                                   \
    template <>                                                                                    \
    inline constexpr bool kIsListed<Class> = true;
#define OPENER(opener, getter, way, corners, guide)
#define OPERATION(...)
#include "@list@"
#undef DIALOG
#undef OPENER
#undef OPERATION
} // namespace Hollowmere
]])
  string(APPEND all_headers "#include \"${folder}/dialogs.h\"\n")
  string(APPEND all_lists "#include \"${list}\"\n")
endforeach()
file(CONFIGURE OUTPUT ${generated}/${dialogs}/dialogs.h @ONLY CONTENT "#pragma once\n\n@all_headers@")
file(CONFIGURE OUTPUT ${generated}/${dialogs}/dialogs.inl @ONLY CONTENT [[
// Whoever includes this defines what he needs.
#ifndef DIALOG
#define DIALOG(Class, getter, kept, layout)
#endif
#ifndef OPENER
#define OPENER(opener, getter, way, corners, guide)
#endif
#ifndef OPERATION
#define OPERATION(...)
#endif
@all_lists@
#undef DIALOG
#undef OPENER
#undef OPERATION
]])
