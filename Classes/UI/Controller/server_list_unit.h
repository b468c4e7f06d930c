#pragma once

#include "Classes/UI/Controller/callback_node.h"
#include "Classes/UI/Controller/common_node.h"
#include "framework/xstring.h"

#include <cstdint>

namespace pane {
class Texture;
}

namespace Hollowmere {

/** A game server in the list: its name to press, its state and what is special about it. */
class ServerListUnitCtl : public CommonNode, public CallbackNodeProtocol {
public:
    /** The low four bits of the state choose the state picture, the high ones the special one. */
    void setData(const pyx_singlebyte::XString& name, uint8_t state);
    void setServerState(uint8_t state);
    MenuCallback getMenuSelectorFunc(const char* name) override;

private:
    void btnServerUnitCallback(pane::Object* sender);
    void showPicture(int tag, size_t format, int number, pane::Callback<pane::Texture*> arrival);
    void asynchStateImage(pane::Texture* picture);
    void asynchSpcialImage(pane::Texture* picture);

    pyx_singlebyte::XString name_;
};

} // namespace Hollowmere
