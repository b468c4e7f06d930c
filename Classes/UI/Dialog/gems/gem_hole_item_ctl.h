#pragma once

#include "Classes/UI/GameControls/item_icon_ctl.h"

namespace Hollowmere {

/** A place for a gem in worn equipment. One that can be opened asks for that when it is clicked, by
 *  the callback "itemcallback_DigHole". */
class GemHoleItemCtl : public ItemIconCtl {
public:
    /** A hole with its gem, or null for a free one. */
    void showHole(ItemAttribute* gem);
    /** A place that can become a hole. */
    void setHoleImg(bool diggable);
    /** A place for later: with the forge level that brings it, or 0. */
    void showLocked(int forgeLevel, bool diggable);
    void openItemDesc() override;

private:
    /** Shows while no gem is there. */
    void setEmptyText(const char* text);

    bool diggable_ = false;
};

} // namespace Hollowmere
