/*
 * Draws one dot per page from two images that are loaded at creation and shared by the dots.
 * `setPage` rebuilds the row only when the count or the chosen page changes, and sizes the node to
 * fit it. `reset` forgets both numbers, so that the next valid `setPage` builds the row again.
 */
#include "Classes/UI/Controller/common_page.h"

#include "engine/sprite.h"
#include "framework/log.h"

namespace Hollowmere {

using pane::Texture;

CommonPage* CommonPage::createWithData(const char* chosenImage, const char* otherImage,
                                       pane::Size dotSize, unsigned gap) {
    return pane::pooled<CommonPage>(chosenImage, otherImage, dotSize, gap);
}

bool CommonPage::initWithData(const char* chosenImage, const char* otherImage, pane::Size dotSize,
                              unsigned gap) {
    const auto load = [](const char* path) {
        Texture* texture = pane::TextureStore::shared().load(path);
        if (!texture)
            PYX::Log("CommonPage::initWithData failed: cannot create choose img from path[%s]",
                     path);
        return texture;
    };
    // Both images are tried before the result is checked, so that each missing one is logged.
    chosenImage_ = load(chosenImage);
    otherImage_ = load(otherImage);
    dotSize_ = dotSize;
    gap_ = gap;
    setContentSize(dotSize);
    return chosenImage_ && otherImage_;
}

void CommonPage::setPage(unsigned count, unsigned chosen) {
    if (count == 0) {
        PYX::Log("CommonPage::setPage failed: invalid nCount[%d]", count);
        return;
    }
    // A `chosen` of 0 passes and leaves all dots unchosen, as `i + 1` starts at 1.
    if (chosen > count || (count == count_ && chosen == chosen_)) return;
    count_ = count;
    chosen_ = chosen;
    setVisible(count > 1); // a single dot tells nothing
    removeAllChildren();
    const float step = dotSize_.width + float(gap_);
    // No gap follows the last dot: three dots 10 wide with a gap of 5 take 3 * 15 - 5 = 40.
    setContentSize({float(count) * step - float(gap_), dotSize_.height});
    for (unsigned i = 0; i < count; ++i) {
        pane::Sprite* dot = pane::Sprite::create(i + 1 == chosen ? chosenImage_ : otherImage_);
        const pane::Size size = dot->contentSize();
        dot->setScaleX(dotSize_.width / size.width);
        dot->setScaleY(dotSize_.height / size.height);
        dot->setPosition({float(i) * step + dotSize_.width / 2, dotSize_.height / 2});
        addChild(dot, 0, int(i + 1));
    }
}

void CommonPage::reset() {
    count_ = chosen_ = 0;
    removeAllChildren();
}

} // namespace Hollowmere
