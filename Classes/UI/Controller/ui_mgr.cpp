/*
 * Frees the shared layout manager, then the data of the tip layer.
 */
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"

namespace Hollowmere {

void UIMgr::endGame() {
    UIXMLMgr::purgeData();
    TipInfoLayer::purgeData();
}

} // namespace Hollowmere
