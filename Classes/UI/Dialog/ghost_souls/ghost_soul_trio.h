#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/layout_needs.h"

#include <array>

namespace Hollowmere {

class IconValueCtl;
class ItemIconCtl;

/** Another way to raise a soul of the bag: exactly three others are laid beside it, and paper money
 *  is paid. No button of the present layouts leads here. */
class GhostSoulTrio : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** Lays the icon's soul beside the one that is to be raised. */
    void btnBag_LevelUp_add(pane::Object* icon);

private:
    void btnLvUp(pane::Object*);
    void btnClearLvUp(pane::Object*);

    pane::Weak<IconValueCtl> price_;
    pane::Weak<ItemIconCtl> soul_, result_;
    std::array<pane::Weak<ItemIconCtl>, 3> materials_;
};

} // namespace Hollowmere
