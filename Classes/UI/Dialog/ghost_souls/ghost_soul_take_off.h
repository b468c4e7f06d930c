#pragma once

#include "Classes/UI/Controller/popup_layer.h"

namespace Hollowmere {

/** A button above a worn soul that takes it off; a press elsewhere closes it. */
class GhostSoulTakeOff : public PopupLayer {
public:
    static const LayoutNeeds kNeeds;
    static constexpr int kTag = 104;
    static constexpr int kCodesOfUnit = 100; // code = unit * kCodesOfUnit + hole

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void openOn(pane::Node& entry, int code);

private:
    void btnUnequip(pane::Object*);

    int code_ = 0;
};

} // namespace Hollowmere
