#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/layout_needs.h"

#include <array>

namespace Hollowmere {

class IconValueCtl;
class ItemIconCtl;

/** Another way to raise a soul in the bag: it consumes exactly three other souls and costs paper
 *  money. The present layouts have no button for it. */
class GhostSoulTrio : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** Adds the icon's soul to those that will be consumed. */
    void btnBag_LevelUp_add(pane::Object* icon);

private:
    void btnLvUp(pane::Object*);
    void btnClearLvUp(pane::Object*);

    pane::Weak<IconValueCtl> price_;
    pane::Weak<ItemIconCtl> soul_, result_;
    std::array<pane::Weak<ItemIconCtl>, 3> materials_;
};

} // namespace Hollowmere
