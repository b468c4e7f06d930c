#pragma once

#include "Classes/UI/GameControls/item_icon_ctl.h"

namespace Hollowmere {

/** A place for a gem in worn equipment. A click calls "itemcallback_DigHole" where a hole can be
 *  opened, and "itemcallback_FreeHole" on a hole without a gem. */
class GemHoleItemCtl : public ItemIconCtl {
public:
    GemHoleItemCtl();
    /** A hole with its gem, or null for a free one. */
    void showHole(ItemAttribute* gem);
    /** A place without a hole; `diggable`: a hole can be opened here. */
    void setHoleImg(bool diggable);
    /** A place that opens at that forge level; 0 shows no level. */
    void showLocked(int forgeLevel);
    bool isFree() const;
    void openItemDesc() override;

private:
    /** The text that is shown while there is no gem. */
    void setEmptyText(const char* text);

    const char* onTap_ = nullptr; // the callback while there is no gem
};

} // namespace Hollowmere
