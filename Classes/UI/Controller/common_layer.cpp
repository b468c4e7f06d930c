#include "Classes/UI/Controller/common_layer.h"

#include "Classes/UI/Controller/layout_needs.h"

namespace Hollowmere {

CommonLayer::CommonLayer() {
    setTouchFlags(kTouchReachable | kTouchChildren);
}

MenuCallback CommonLayer::getMenuSelectorFunc(const char* name) {
    const LayoutNeeds* table = needs();
    return table ? table->callback(name) : nullptr;
}

unsigned CommonLayer::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) {
    if (event == kKeyBack) keyBack();
    if (event == kKeyMenu) keyMenu();
    return ColorSheet::qkOnNativeTouchEvent(point, event, touch);
}

} // namespace Hollowmere
