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

/** Whether the condition holds; if not, a message box tells the developer and execution goes on:
 *  if (!VERIFY(path)) return nullptr; */
#define VERIFY(condition)                                                                          \
    ((condition) ? true : (::pane::reportBrokenAssumption(__FILE__, __func__, __LINE__), false))
