#include "Classes/UI/Dialog/gems/gem_hole_item_ctl.h"

#include "framework/translation.h"

namespace Hollowmere {

void GemHoleItemCtl::showHole(ItemAttribute* gem) {
    setHoleImg(false);
    setItemAtt(gem, 0);
}

void GemHoleItemCtl::setHoleImg(bool diggable) {
    if (diggable) setItemAtt(nullptr, 0);
    diggable_ = diggable;
    setGhostSoulHoleImg(diggable);
}

void GemHoleItemCtl::showLocked(int forgeLevel, bool diggable) {
    setHoleImg(false);
    setItemAtt(nullptr, 0);
    setLocked(true,
              forgeLevel > 0 ? PYX::FormatTranslated("需强化\n%d级", forgeLevel).c_str() : "");
    diggable_ = diggable;
}

void GemHoleItemCtl::openItemDesc() {
    if (kind())
        ItemIconCtl::openItemDesc();
    else if (diggable_)
        CallBackDescLayer("itemcallback_DigHole");
}

} // namespace Hollowmere
