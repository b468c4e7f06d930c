#pragma once

#include "Classes/UI/Controller/ui_tag.h"
#include "engine/menu.h"

namespace Hollowmere {

/** The menu of the layouts. It contains buttons and takes the size that they need. */
class CMenuFrame : public pane::Menu, public UITagProtocol {};

} // namespace Hollowmere
