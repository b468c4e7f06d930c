#pragma once

#include "engine/notices.h"
#include "framework/xstring.h"

namespace pane {

inline void reportBrokenAssumption(const char* file, const char* function, int line) {
    pyx_singlebyte::XString text;
    text.Format("%s function:%s line:%d", file, function, line);
    showMessageBox(text, "Assert error");
}

} // namespace pane

/** Returns the condition. If it is false, a message box informs the developer and execution
 *  continues: if (!VERIFY(path)) return nullptr; */
#define VERIFY(condition)                                                                          \
    ((condition) ? true : (::pane::reportBrokenAssumption(__FILE__, __func__, __LINE__), false))
