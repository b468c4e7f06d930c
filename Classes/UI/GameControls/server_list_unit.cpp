/*
 * Fills the list cell of a game server and passes the server's name to the login when its button
 * is clicked. `setData` sets the name and leaves the pictures to `setServerState`, which can also
 * be called alone when only the state changes.
 */
#include "Classes/UI/GameControls/server_list_unit.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/application/login.h"
#include "engine/sprite.h"
#include "framework/log.h"
#include "framework/translation.h"

namespace Hollowmere {

const LayoutNeeds ServerListUnitCtl::kNeeds =
    NeedsOf<ServerListUnitCtl>("server_select_unit")
        .part(1, &ServerListUnitCtl::name_)
        .part(10, &ServerListUnitCtl::state_)
        .part(11, &ServerListUnitCtl::special_)
        .callback("btnServer", &ServerListUnitCtl::btnServerUnitCallback);

void ServerListUnitCtl::setData(const pyx_singlebyte::XString& name, uint8_t state) {
    if (name_) name_->setString(name.IsEmpty() ? TR("无") : name.c_str());
    // Keeps the name as given, not the placeholder that the button shows for an empty one.
    server_ = name;
    setServerState(state);
}

void ServerListUnitCtl::setServerState(uint8_t state) {
    // 0x23 stands for special mark 2 and state 3.
    const int special = state >> 4;
    // Both pictures are hidden first, or those of the previous state would stay where no new path
    // is found.
    for (pane::Sprite* sprite : {state_.get(), special_.get()})
        if (sprite) sprite->setVisible(false);
    const auto path = numberedPicture(Picture_ServerState, state & 15);
    if (path.IsEmpty())
        PYX::Log("ServerListUnitCtl::setData : not find strFormatPath of ServerSelect_State");
    else
        statePicture_.loadInto(state_, path,
                               "ServerListUnitCtl::asynchStateImage cannot find image");

    // Has to come before the return: a mark still being loaded for the previous state must not
    // appear on a server without one.
    specialPicture_.drop();
    if (!special) return;
    const auto specialPath = numberedPicture(Picture_ServerSpecial, special);
    if (specialPath.IsEmpty())
        PYX::Log("ServerListUnitCtl::setData : not find strFormatPath of ServerSelect_Special");
    else
        specialPicture_.loadInto(special_, specialPath,
                                 "ServerListUnitCtl::asynchSpcialImage cannot find image");
}

void ServerListUnitCtl::btnServerUnitCallback(pane::Object*) {
    GameLogin::shared()->chooseServer(server_);
}

} // namespace Hollowmere
