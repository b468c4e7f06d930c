#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "framework/xstring.h"

#include <cstdint>

namespace pane {
class Sprite;
} // namespace pane

namespace Hollowmere {

class CMenuTTFLabel;

/** A game server in the list: a button with its name, its state and its special mark. */
class ServerListUnitCtl : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** The low four bits of `state` select the state's picture, the high ones the special mark. */
    void setData(const pyx_singlebyte::XString& name, uint8_t state);
    void setServerState(uint8_t state);

private:
    void btnServerUnitCallback(pane::Object* sender);

    pyx_singlebyte::XString server_;
    pane::Weak<CMenuTTFLabel> name_;
    pane::Weak<pane::Sprite> state_, special_;
    PictureRequest statePicture_, specialPicture_;
};

} // namespace Hollowmere
