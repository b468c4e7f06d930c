#pragma once

#include "Classes/UI/Controller/common_node.h"

namespace Hollowmere {

struct LevelGiftAtt;
struct TotalLoginGiftAtt;

// Both show the contents of a gift in their grid, the node with tag 300. Pop-ups of the items are
// added to `popupParent`.

/** The gift for a level. An item that only adds a value is shown as this value. */
class AwardItemsUnit : public CommonNode {
public:
    void initData(const LevelGiftAtt& gift, pane::Node* popupParent);
};

/** The gift for days of play. The last entry may be a buddy. */
class LoginAwardItemsUnit : public CommonNode {
public:
    void initData(const TotalLoginGiftAtt& gift, pane::Node* popupParent);
};

} // namespace Hollowmere
