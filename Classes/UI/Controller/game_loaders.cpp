/*
 * Connects the layout type server_select_unit_ctl with the loader that builds ServerListUnitCtl
 * controls.
 */
#include "Classes/UI/Controller/loaders.h"
#include "Classes/UI/Controller/server_list_unit.h"
#include "Classes/UI/Controller/xml_loader.h"

namespace Hollowmere {

void registerGameLoaders(UIXMLMgr& manager) {
    addLoader<CTypeXmlLoader<ServerListUnitCtl>>(manager, "server_select_unit_ctl");
}

} // namespace Hollowmere
