#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "framework/xstring.h"

#include <cstdint>

namespace pane {
class Sprite;
class Texture;
} // namespace pane

namespace Hollowmere {

class CMenuTTFLabel;

/** A game server in the list: its name to press, its state and what is special about it. */
class ServerListUnitCtl : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** The low four bits of the state choose the state picture, the high ones the special one. */
    void setData(const pyx_singlebyte::XString& name, uint8_t state);
    void setServerState(uint8_t state);

private:
    void btnServerUnitCallback(pane::Object* sender);
    void asynchStateImage(pane::Texture* picture);
    void asynchSpcialImage(pane::Texture* picture);

    pyx_singlebyte::XString server_;
    pane::Weak<CMenuTTFLabel> name_;
    pane::Weak<pane::Sprite> state_, special_;
};

} // namespace Hollowmere
