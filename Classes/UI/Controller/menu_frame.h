#pragma once

#include "Classes/UI/Controller/ui_tag.h"
#include "engine/menu.h"

namespace Hollowmere {

/** The menu of the layouts: holds buttons and is as large as they need. */
class CMenuFrame : public pane::Menu, public UITagProtocol {};

} // namespace Hollowmere
