/*
 * Fills one entry of the server list. The name appears at once, while the two pictures are loaded
 * in the background: setServerState splits the state into two numbers, showPicture hides the old
 * sprite and requests the file, and the arrival callback sets the texture and shows the sprite
 * again. A press on the entry hands the stored name to the login.
 */
#include "Classes/UI/Controller/server_list_unit.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/application/login.h"
#include "engine/sprite.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <cstring>

namespace Hollowmere {

namespace {

enum Tag { kName = 1, kState = 10, kSpecial = 11 };
// Positions in the layout manager's list of path formats.
enum PathFormat : size_t { kStateFormat = 6, kSpecialFormat = 7 };

// Both arrivals end here. Without a picture the sprite stays hidden, as showPicture has left it; a
// layout without the sprite is accepted silently.
void arrive(pane::Node& unit, int tag, pane::Texture* picture, const char* who) {
    auto* sprite = NodeUtil::getDeepChildByTag<pane::Sprite>(&unit, tag);
    if (!picture) PYX::Log("ServerListUnitCtl::%s cannot find image", who);
    if (!picture || !sprite) return;
    sprite->setTexture(picture);
    sprite->setVisible(true);
}

} // namespace

void ServerListUnitCtl::setData(const pyx_singlebyte::XString& name, uint8_t state) {
    if (auto* button = NodeUtil::getDeepChildByTag<CMenuTTFLabel>(this, kName))
        button->setString(name.IsEmpty() ? TR("无") : name.c_str());
    // The placeholder for an empty name is only for display: chooseServer gets the name as it was
    // passed in.
    name_ = name;
    setServerState(state);
}

void ServerListUnitCtl::setServerState(uint8_t state) {
    // A state of 0x23 gives state picture 3 and special picture 2, so each number ranges from 0 to
    // 15.
    showPicture(kState, kStateFormat, state & 15,
                static_cast<pane::Callback<pane::Texture*>>(&ServerListUnitCtl::asynchStateImage));
    showPicture(kSpecial, kSpecialFormat, state >> 4,
                static_cast<pane::Callback<pane::Texture*>>(&ServerListUnitCtl::asynchSpcialImage));
}

void ServerListUnitCtl::showPicture(int tag, size_t format, int number,
                                    pane::Callback<pane::Texture*> arrival) {
    // Hidden first, so that the old picture doesn't stand for the new state while the load is
    // running or after it has failed.
    if (pane::Node* sprite = NodeUtil::getDeepChildByTag(this, tag)) sprite->setVisible(false);
    // Special number 0 means that there is nothing to show. State number 0 has a picture of its
    // own and goes on.
    if (tag == kSpecial && number == 0) return;
    const auto& formats = UIXMLMgr::sharedUIXMLMgr()->PathFormat;
    // A list that is too short is treated like an empty entry: it is logged, nothing is loaded and
    // the sprite stays hidden.
    if (format >= formats.size() || formats[format].IsEmpty()) {
        PYX::Log("ServerListUnitCtl::setData : not find strFormatPath of %s",
                 tag == kState ? "ServerSelect_State" : "ServerSelect_Special");
        return;
    }
    pyx_singlebyte::XString digits;
    digits.Format("%d", number);
    pyx_singlebyte::XString path = formats[format];
    // The number is put in by text replacement, so the configured path isn't interpreted as a
    // format string.
    path.Replace("%d", digits);
    pane::TextureStore::shared().loadAsync(path, pane::Link<pane::Texture*>(this, arrival));
}

void ServerListUnitCtl::asynchStateImage(pane::Texture* picture) {
    arrive(*this, kState, picture, "asynchStateImage");
}

void ServerListUnitCtl::asynchSpcialImage(pane::Texture* picture) {
    arrive(*this, kSpecial, picture, "asynchSpcialImage");
}

MenuCallback ServerListUnitCtl::getMenuSelectorFunc(const char* name) {
    // The layout asks for callbacks by name; any name but this one gets null.
    return strcmp(name, "btnServer") == 0
               ? static_cast<MenuCallback>(&ServerListUnitCtl::btnServerUnitCallback)
               : nullptr;
}

void ServerListUnitCtl::btnServerUnitCallback(pane::Object*) {
    GameLogin::shared()->chooseServer(name_);
}

} // namespace Hollowmere
