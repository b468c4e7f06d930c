/*
 * Shows the servers in pages, with the one that GameLogin holds as the last shown apart. The
 * layout supplies `chosen_` and `list_`; either may be null, so the methods test them before use.
 * Entering connects for the server list, while updateServerList rebuilds the pages from what
 * GameLogin holds at that moment.
 */
#include "Classes/UI/Dialog/SceneServerConnection/server_connection_layer.h"

#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/server_list_unit.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/application/connections.h"
#include "Classes/application/login.h"
#include "Classes/application/scenes.h"
#include "framework/log.h"

namespace Hollowmere {

namespace {
constexpr const char* kLayout = "ui/config/ui_config_server_connection.xml";
constexpr int kChosen = 7010;
} // namespace

const LayoutNeeds ServerConnectionLayer::kNeeds =
    NeedsOf<ServerConnectionLayer>(kLayout)
        .part(kChosen, &ServerConnectionLayer::chosen_)
        .part(7050, &ServerConnectionLayer::list_)
        .callback("btnClose", &ServerConnectionLayer::btnClose);

ServerConnectionLayer* ServerConnectionLayer::create(pane::Node* scene) {
    return UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<ServerConnectionLayer>(kLayout,
                                                                                       scene);
}

bool ServerConnectionLayer::initAfterCreate() {
    // A missing part is only logged: the layer still opens, just without the last server.
    if (!chosen_)
        PYX::Log("ServerConnectionLayer::initAfterCreate faild : cannot find btn by tag[%d]",
                 kChosen);
    return true;
}

void ServerConnectionLayer::enter() {
    CommonLayer::enter();
    GameConnections::shared()->connectToSvrlist();
    showChosen();
}

void ServerConnectionLayer::keyBack() {
    GameScenes::shared()->SwitchTo_LoginScene(false);
}

// Needs no server list, as name and flags come from get_LastServer; so enter can call it at once.
void ServerConnectionLayer::showChosen() {
    const ServerInfo& server = GameLogin::shared()->get_LastServer();
    if (chosen_) chosen_->setData(server.name, server.flags);
}

void ServerConnectionLayer::updateServerList() {
    if (!list_) return;
    list_->clear();
    // Hidden before the test for an empty list, so that it stays hidden when there are no servers.
    if (chosen_) chosen_->setVisible(false);
    const auto& servers = GameLogin::shared()->get_ServerList();
    if (servers.empty()) return;
    if (chosen_) chosen_->setVisible(true);
    showChosen();
    for (size_t i = 0; i < servers.size(); ++i) {
        auto* unit = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<ServerListUnitCtl>(
            "server_select_unit", nullptr);
        // A unit that can't be made is skipped but keeps its number: if the second of three fails,
        // the others are added with 0 and 2.
        if (!unit) continue;
        unit->setData(servers[i].name, servers[i].flags);
        list_->addUnit(unit, unsigned(i), false, false);
    }
    list_->placePages(true, true, 0);
}

} // namespace Hollowmere
