/*
 * The public setters all pass through `setHoleImg`, which resets the opacity, the text and the
 * callback in `onTap_`; the callers then add their own state on top. A click goes to
 * `openItemDesc`, which describes the gem if there is one and otherwise fires the stored callback.
 * A null `onTap_`, as on a locked place, makes the click do nothing.
 */
#include "Classes/UI/Dialog/gems/gem_hole_item_ctl.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "framework/translation.h"

namespace Hollowmere {

static constexpr uint8_t kFull = 255, kFaint = 90; // opacities
static constexpr const char *kDig = "itemcallback_DigHole", *kFill = "itemcallback_FreeHole";

GemHoleItemCtl::GemHoleItemCtl() {
    setTouchFlags(kTakesClicks); // a second tap is for the next hole
}

void GemHoleItemCtl::showHole(ItemAttribute* gem) {
    setHoleImg(false);
    setEmptyText(TR("可镶嵌"));
    onTap_ = kFill;
    setItemAtt(gem, 0);
}

// With false the old item stays in the icon, so `showHole` and `showLocked` must set or clear it
// themselves.
void GemHoleItemCtl::setHoleImg(bool diggable) {
    if (diggable) setItemAtt(nullptr, 0);
    onTap_ = diggable ? kDig : nullptr;
    NodeUtil::setChildrenOpacity(*this, kFull);
    setEmptyText(diggable ? TR("可打孔") : "");
}

void GemHoleItemCtl::showLocked(int forgeLevel) {
    setHoleImg(false);
    setItemAtt(nullptr, 0);
    setLocked(true,
              forgeLevel > 0 ? PYX::FormatTranslated("需强化\n%d级", forgeLevel).c_str() : "");
    if (forgeLevel <= 0) NodeUtil::setChildrenOpacity(*this, kFaint);
}

bool GemHoleItemCtl::isFree() const {
    // Comparing addresses is enough, because `onTap_` only ever receives null or one of the two
    // constants above.
    return !kind() && onTap_ == kFill;
}

void GemHoleItemCtl::setEmptyText(const char* text) {
    constexpr int kEmptyMark = 9; // child that the icon hides while it has a picture
    auto* label = dynamic_cast<CTTFLabel*>(childByTag(kEmptyMark));
    if (!label) {
        label = dynamic_cast<CTTFLabel*>(
            UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName("hole_text", nullptr));
        if (!label) return;
        label->setPosition({contentSize().width / 2, contentSize().height / 2});
        addChild(label, 0, kEmptyMark);
    }
    label->setText(text);
}

void GemHoleItemCtl::openItemDesc() {
    if (kind())
        ItemIconCtl::openItemDesc();
    else if (onTap_)
        CallBackDescLayer(onTap_);
}

} // namespace Hollowmere
