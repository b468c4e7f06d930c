#include "Classes/UI/GameControls/server_list_unit.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/application/login.h"
#include "engine/sprite.h"
#include "framework/log.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

enum PathFormat : size_t { kStateFormat = 6, kSpecialFormat = 7 };

/** Hides the sprite until the picture of that number has come. */
void load(pane::Sprite* sprite, size_t format, int number, pane::Link<pane::Texture*> arrival) {
    if (sprite) sprite->setVisible(false);
    const auto& formats = UIXMLMgr::sharedUIXMLMgr()->PathFormat;
    if (format >= formats.size() || formats[format].IsEmpty()) {
        PYX::Log("ServerListUnitCtl::setData : not find strFormatPath of %s",
                 format == kStateFormat ? "ServerSelect_State" : "ServerSelect_Special");
        return;
    }
    pyx_singlebyte::XString digits;
    digits.Format("%d", number);
    pyx_singlebyte::XString path = formats[format];
    path.Replace("%d", digits);
    pane::TextureStore::shared().loadAsync(path, arrival);
}

void arrive(pane::Sprite* sprite, pane::Texture* picture, const char* who) {
    if (!picture) PYX::Log("ServerListUnitCtl::%s cannot find image", who);
    if (!picture || !sprite) return;
    sprite->setTexture(picture);
    sprite->setVisible(true);
}

} // namespace

const LayoutNeeds ServerListUnitCtl::kNeeds =
    NeedsOf<ServerListUnitCtl>("server_select_unit")
        .part(1, &ServerListUnitCtl::name_)
        .part(10, &ServerListUnitCtl::state_)
        .part(11, &ServerListUnitCtl::special_)
        .callback("btnServer", &ServerListUnitCtl::btnServerUnitCallback);

void ServerListUnitCtl::setData(const pyx_singlebyte::XString& name, uint8_t state) {
    if (name_) name_->setString(name.IsEmpty() ? TR("无") : name.c_str());
    server_ = name;
    setServerState(state);
}

void ServerListUnitCtl::setServerState(uint8_t state) {
    load(state_, kStateFormat, state & 15, {this, &ServerListUnitCtl::asynchStateImage});
    if (const int special = state >> 4)
        load(special_, kSpecialFormat, special, {this, &ServerListUnitCtl::asynchSpcialImage});
    else if (special_)
        special_->setVisible(false);
}

void ServerListUnitCtl::asynchStateImage(pane::Texture* picture) {
    arrive(state_, picture, "asynchStateImage");
}

void ServerListUnitCtl::asynchSpcialImage(pane::Texture* picture) {
    arrive(special_, picture, "asynchSpcialImage");
}

void ServerListUnitCtl::btnServerUnitCallback(pane::Object*) {
    GameLogin::shared()->chooseServer(server_);
}

} // namespace Hollowmere
