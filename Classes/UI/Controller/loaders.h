#pragma once

namespace Hollowmere {

class UIXMLMgr;

// Each puts its loaders into the manager, under the type names of the layouts.

/** Layers, labels, text fields, pictures, menus, bars. */
void registerBasicLoaders(UIXMLMgr& manager);
/** Buttons, switches, tab bars, grids, pages, wheels. */
void registerControlLoaders(UIXMLMgr& manager);
/** What shows the game's own objects. */
void registerGameLoaders(UIXMLMgr& manager);

} // namespace Hollowmere
