#pragma once

#include "Classes/UI/Controller/common_node.h"

#include <vector>

namespace Hollowmere {

/** Part of a guide's page, of the same size: darkens everything except the controls that the page
 *  explains, and points at them. */
class GuideLight : public CommonNode {
public:
    /** The tags of the explained controls on the screen. */
    void setSubjects(std::vector<int> tags) { subjects_ = std::move(tags); }
    /** Whether the page asks for a tap on the controls: the arrow points at them, and the tap
     *  reaches them. */
    void setCanBeTried(bool can) { canBeTried_ = can; }
    bool canBeTried() const { return canBeTried_; }
    /** Whether the words move beside the controls, away from their place in the layout. */
    void setMovesWords(bool moves) { movesWords_ = moves; }
    bool movesWords() const { return movesWords_; }
    /** The opacity of the shade around the controls. */
    void setDarkness(uint8_t darkness) { darkness_ = darkness; }
    /** Returns the lit rectangle in its own space. If the screen doesn't show any of the controls,
     *  the rectangle is empty and the light is hidden. */
    pane::Rect shineInto(pane::Node& screen);
    /** Places the arrow beside the lit rectangle, but not over the words. */
    void pointAt(const pane::Rect& lit, const pane::Rect& words);

private:
    void darkenAround(const pane::Rect& lit);

    std::vector<int> subjects_;
    bool canBeTried_ = true, movesWords_ = true;
    uint8_t darkness_ = 0;
};

} // namespace Hollowmere
