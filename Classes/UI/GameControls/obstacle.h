#pragma once

#include "engine/menu.h"
#include "framework/xstring.h"

namespace Hollowmere {

/** Enables the button if `obstacle` is empty. Otherwise a tap on the grey button tells the
 *  obstacle. The button may be null. */
void enableUnless(pane::MenuItem* button, const pyx_singlebyte::XString& obstacle);

} // namespace Hollowmere
