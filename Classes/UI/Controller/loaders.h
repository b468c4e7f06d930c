#pragma once

#include "Classes/UI/Controller/ui_xml_mgr.h"

namespace Hollowmere {

// Each puts its loaders into the manager, under the type names of the layouts.

/** Layers, labels, text fields, pictures, menus, bars. */
void registerBasicLoaders(UIXMLMgr& manager);
/** Buttons, switches, tab bars, grids, pages, wheels. */
void registerControlLoaders(UIXMLMgr& manager);
/** What shows the game's own objects. */
void registerGameLoaders(UIXMLMgr& manager);

template <class Loader>
void addLoader(UIXMLMgr& manager, const char* type) {
    manager.registXmlLoader(type, pane::Own<Loader>::adopt(new Loader));
}

} // namespace Hollowmere
