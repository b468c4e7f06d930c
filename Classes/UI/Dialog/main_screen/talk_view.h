#pragma once

#include "Classes/map/Forward.h"
#include "engine/geometry.h"
#include "engine/sheet.h"

#include <vector>

namespace Hollowmere {

/** While somebody talks, the map comes nearer and rises, so that he and the hero stand above the
 *  panel with the words and not behind it. The dialog darkens the ground below, where the map may
 *  end. */
class TalkView {
public:
    /** `talker` is null while nobody talks. */
    void update(float seconds, const SceneWithRole& map, const ActionShape* talker,
                const ActionShape* hero);
    /** Enlarges the map for this frame. Touches and movements only know it in its usual size. */
    void enlarge(const SceneWithRole& map);
    void restore();
    /** Not while it still comes nearer, and the dialog becomes visible. */
    bool isNear() const { return near_ == 1; }

private:
    struct Usual {
        pane::Weak<pane::Node> node;
        pane::Vec2 place;
        float scale;
    };

    void coverEnd(const SceneWithRole& map);

    float near_ = 0;    // 0 to 1
    pane::Vec2 middle_; // the point of the screen that only rises
    float rise_ = 0;
    std::vector<Usual> usual_;
    pane::Weak<pane::ColorSheet> cover_; // below the end of the map
};

} // namespace Hollowmere
