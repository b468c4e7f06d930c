/*
 * Logs messages that are dropped for want of a dialog.
 */
#include "Classes/netpkt/to_subject.h"

#include "framework/log.h"

namespace Hollowmere {

void DropWithoutDialog(const char* message) {
    PYX::Log("%s dropped: its dialog is missing", message);
}

} // namespace Hollowmere
