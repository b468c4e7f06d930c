#pragma once

#include "Classes/UI/Controller/popup_layer.h"
#include "Classes/att/Forward.h"

#include <array>

namespace Hollowmere {

class CMenuTTFLabel;
class CTTFLabel;

/** A pop-up that describes a buddy beside the control that shows it. */
class BuddyDescCtl : public PopupLayer {
public:
    static constexpr int kTag = 9300;
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    /** Returns false when one of the parameters or the parent is null. */
    bool setItem(const BuddyAttribute* kind, pane::Node* owner);

private:
    void updateContent(const BuddyAttribute& kind);
    void btnCallback(pane::Object*) { close(); }

    std::array<pane::Weak<CTTFLabel>, 8> lines_;
    pane::Weak<CMenuTTFLabel> button_;
};

} // namespace Hollowmere
