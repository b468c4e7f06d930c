#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Dialog/ghost_souls/soul_group_cell.h"
#include "framework/delegate.h"

namespace Hollowmere {

class CTTFLabel;
class ItemIconCtl;
class QVGhostSoulSubject;

/** Opens the next soul slots of a group, for a material. */
class GhostSoulOpenSlotLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    /** Chooses the group of a unit, before the dialog is shown. */
    void refreshData(int unit, int group);
    void setVisible(bool visible) override;

private:
    void showOwned();
    void btnOpenSlot(pane::Object*);
    void OnGhostSoulChanged(QVGhostSoulSubject* souls, int event);

    int unit_ = 0, group_ = 0;
    pane::Weak<ItemIconCtl> neededItem_, ownedItem_;
    pane::Weak<CTTFLabel> needed_, owned_;
    SoulSpirits spirits_;
    PYX::Subscription ofSubject_;
};

} // namespace Hollowmere
