#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/Message/tip_info_layer.h"

namespace Hollowmere {

void UIMgr::endGame() {
    UIXMLMgr::purgeData();
    TipInfoLayer::purgeData();
}

} // namespace Hollowmere
