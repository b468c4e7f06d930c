#pragma once

#include "Classes/UI/Controller/common_node.h"

namespace Hollowmere {

struct LevelGiftAtt;
struct TotalLoginGiftAtt;

// Both list what a gift holds in their grid, the node of tag 300. `popupParent` is where the items
// explain themselves.

/** The gift for a level. Items that only add a value are shown as that value. */
class AwardItemsUnit : public CommonNode {
public:
    void initData(const LevelGiftAtt& gift, pane::Node* popupParent);
};

/** The gift for days of play. A buddy may come last. */
class LoginAwardItemsUnit : public CommonNode {
public:
    void initData(const TotalLoginGiftAtt& gift, pane::Node* popupParent);
};

} // namespace Hollowmere
