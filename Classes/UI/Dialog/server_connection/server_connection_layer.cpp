/*
 * Shows the server list and, above it, the last used server. Entering starts the connection for
 * the list and draws what is already known. When updateServerList is called, everything is redrawn
 * from GameLogin, which holds both the list and the last server.
 */
#include "Classes/UI/Dialog/server_connection/server_connection_layer.h"

#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/server_list_unit.h"
#include "Classes/application/connections.h"
#include "Classes/application/login.h"
#include "Classes/application/scenes.h"
#include "framework/log.h"

#include <algorithm>

namespace Hollowmere {

namespace {
constexpr int kChosen = 7010;
} // namespace

const LayoutNeeds ServerConnectionLayer::kNeeds =
    NeedsOf<ServerConnectionLayer>("ui/config/ui_config_server_connection.xml")
        .part(kChosen, &ServerConnectionLayer::chosen_)
        .part(7011, &ServerConnectionLayer::chosenRow_)
        .part(7012, &ServerConnectionLayer::refresh_)
        .part(7051, &ServerConnectionLayer::harbour_)
        .part(7050, &ServerConnectionLayer::list_)
        .part(7060, &ServerConnectionLayer::emptyNote_)
        .callback("btnRefresh", &ServerConnectionLayer::btnRefresh)
        .callback("btnClose", &ServerConnectionLayer::btnClose);

ServerConnectionLayer* ServerConnectionLayer::create(pane::Node* scene) {
    return makeFromLayout<ServerConnectionLayer>(scene);
}

bool ServerConnectionLayer::initAfterCreate() {
    // A missing part is only logged and the layer still opens, because showChosen can do without
    // it.
    if (!chosen_)
        PYX::Log("ServerConnectionLayer::initAfterCreate faild : cannot find btn by tag[%d]",
                 kChosen);
    return true;
}

void ServerConnectionLayer::enter() {
    CommonLayer::enter();
    GameConnections::shared()->connectToSvrlist();
    // Draws the last server without waiting for a list.
    showChosen();
}

void ServerConnectionLayer::keyBack() {
    GameScenes::shared()->SwitchTo_LoginScene(false);
}

void ServerConnectionLayer::btnRefresh(pane::Object*) {
    GameConnections::shared()->getServerList();
}

// Counts the rows on display, not the entries in GameLogin; a missing list control counts as no
// servers. The scene asks this after a lost connection to decide whether the player can stay here.
bool ServerConnectionLayer::hasServers() const {
    return list_ && list_->getUnitCounts() > 0;
}

/** Without a list, the last used server can still be entered. */
static bool isOffered(const ServerInfo& server) {
    // Servers are matched by name alone. If B and C are offered, a last server A is not; with an
    // empty list A passes, but an empty name never does.
    const auto& offered = GameLogin::shared()->get_ServerList();
    return !server.name.IsEmpty() &&
           (offered.empty() || std::ranges::any_of(offered, [&](const ServerInfo& one) {
                return one.name == server.name;
            }));
}

void ServerConnectionLayer::showChosen() {
    const ServerInfo& server = GameLogin::shared()->get_LastServer();
    if (chosen_) chosen_->setData(server.name, server.flags);
    const bool isShown = isOffered(server);
    if (chosenRow_) chosenRow_->setVisible(isShown);
    constexpr float kBelowRow = 14, kInMiddle = 60;
    // Only y changes: 14 leaves room for the visible row, 60 is used when the row is hidden.
    if (harbour_) harbour_->setPosition({harbour_->position().x, isShown ? kBelowRow : kInMiddle});
}

void ServerConnectionLayer::updateServerList() {
    const auto& servers = GameLogin::shared()->get_ServerList();
    if (emptyNote_) emptyNote_->setVisible(servers.empty());
    // The note for an empty list has its own button to ask again, so only one of the two is
    // visible.
    if (refresh_) refresh_->setVisible(!servers.empty());
    // A new list may no longer contain the last server, so its row is checked again.
    showChosen();
    fillList<ServerListUnitCtl>(list_, servers, [](auto& cell, const ServerInfo& server) {
        cell.setData(server.name, server.flags);
    });
}

} // namespace Hollowmere
