/*
 * Holds the frames that layouts are placed against, and derives a scale and a height from the size
 * of the view. anchorFrame returns null until buildAnchorFrames has run, and again after
 * releaseAnchorFrames; the frames live in one shared array.
 */
#include "Classes/UI/Controller/anchor_frames.h"

#include "Classes/UI/Controller/menu_frame.h"
#include "engine/loop.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace Hollowmere {

static std::array<pane::Own<CMenuFrame>, kAnchorFrames>& frames() {
    // Never destroyed, because the engine may be gone before static objects.
    static auto& all = *new std::array<pane::Own<CMenuFrame>, kAnchorFrames>;
    return all;
}

// 1920 by 1080 is wider than the proportion, so its box is 1728 by 1080.
static pane::Size largestBox(pane::Size area) {
    constexpr float kProportion = 1.6f;
    if (area.width / area.height > kProportion)
        return {std::floor(kProportion * area.height), area.height};
    return {area.width, std::floor(area.width / kProportion)};
}

void buildAnchorFrames() {
    const pane::Loop& loop = pane::Loop::shared();
    const pane::Vec2 origin = loop.visibleOrigin();
    const pane::Size area = loop.visibleSize();
    const pane::Size box = largestBox(area);
    for (int i = 0; i < kAnchorFrames; ++i) {
        pane::Own<CMenuFrame>& frame = frames()[i];
        frame = pane::Own<CMenuFrame>::adopt(new CMenuFrame);
        frame->setContentSize(i ? box : area);
        // Frame 6 gets column 2 and row 1. With 1920 by 1080, its box lies 192 to the right of the
        // origin and 0 above it, as the box fills the height.
        const int column = i ? (i - 1) % 3 : 0, row = i ? (i - 1) / 3 : 0;
        frame->setPosition(origin + pane::Vec2{(area.width - box.width) / 2 * column,
                                               (area.height - box.height) / 2 * row});
    }
}

void releaseAnchorFrames() {
    frames().fill({});
}

CMenuFrame* anchorFrame(int index) {
    return frames()[index > 0 && index < kAnchorFrames ? index : 0];
}

// most must be at least 1, as std::clamp needs ordered bounds.
float growthOfWindows(float most) {
    const pane::Loop& loop = pane::Loop::shared();
    return std::clamp(loop.visibleSize().height / loop.windowSize().height, 1.f, most);
}

// A view 960 high and a window of 640 leave 160 at scale 1.2.
float spareHeight(float scale) {
    const pane::Loop& loop = pane::Loop::shared();
    return std::max(0.f, loop.visibleSize().height / scale - loop.windowSize().height);
}

} // namespace Hollowmere
