#pragma once

#include "engine/scroll.h"
#include "engine/sprite.h"

namespace Hollowmere {

/** An arrow on the lower edge of a view that scrolls up and down: more follows below. */
class MoreMark : public pane::Sprite {
public:
    /** The view must have a parent. */
    static void addTo(pane::ScrollView& view);

private:
    void update(float) override;

    pane::Weak<pane::ScrollView> view_;
};

} // namespace Hollowmere
