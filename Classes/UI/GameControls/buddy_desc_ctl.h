#pragma once

#include "Classes/UI/Controller/popup_layer.h"
#include "Classes/att/Forward.h"

#include <array>

namespace Hollowmere {

class CMenuTTFLabel;
class CTTFLabel;

/** Describes a kind of buddy beside the control that shows it. */
class BuddyDescCtl : public PopupLayer {
public:
    static constexpr int kTag = 9300;
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    /** False without a kind, an owner or a parent. */
    bool setItem(const BuddyAttribute* kind, pane::Node* owner);

private:
    void updateContent(const BuddyAttribute& kind);
    void btnCallback(pane::Object*) { close(); }

    std::array<pane::Weak<CTTFLabel>, 8> lines_;
    pane::Weak<CMenuTTFLabel> button_;
};

} // namespace Hollowmere
