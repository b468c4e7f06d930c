#include "Classes/UI/Controller/long_text_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/container_layers.h"
#include "Classes/UI/Controller/more_mark.h"

namespace Hollowmere {

const LayoutNeeds LongTextLayer::kLongText = NeedsOf<LongTextLayer>("")
                                                 .part(1001, &LongTextLayer::text_)
                                                 .part(1002, &LongTextLayer::scroll_)
                                                 .callback("btnClose", &LongTextLayer::btnClose);

bool LongTextLayer::initAfterCreate() {
    if (!scroll_ || !text_) return false;
    scroll_->fitText(*text_);
    MoreMark::addTo(*scroll_);
    return true;
}

void LongTextLayer::showText(const char* text) {
    if (!scroll_ || !text_) return;
    text_->setText(text);
    scroll_->fitText(*text_);
    scroll_->updateDefaultOffset();
}

} // namespace Hollowmere
