#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/GameControls/layout_format.h"
#include "Classes/UI/GameControls/picture_request.h"

namespace pane {
class Sprite;
}

namespace Hollowmere {

class CMenuTTFLabel;
class IconValueCtl;
struct MinerAttribute;

/** A miner for hire. After it was disabled, only new data enable it again. */
class MinerCtl : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void initData(const MinerAttribute& row, unsigned index, int bonusPercent);
    /** Shows the mark for a multiplied yield; 0 hides it. */
    void setDouble(int multiplier);
    /** The listener receives the button, whose parent is this row. */
    void setListener(pane::Link<pane::Object*> listener);
    bool getEnable() const { return enabled_; }
    void setEnable(bool enabled);
    /** The VIP level from which on the miner is for hire. */
    void setNeededVip(int level);
    /** Without blasts left, or without the money, the button is dark; a tap on it still tells why.
     */
    void setBlastsLeft(bool any);
    unsigned index() const { return index_; }
    /** The price in ingots; 0 when it is paid in paper money. */
    int goldCost() const { return goldCost_; }

private:
    void showButton();

    pane::Weak<pane::Sprite> icon_, doubleMark_;
    pane::Weak<CTTFLabel> yield_;
    pane::Weak<IconValueCtl> cost_;
    pane::Weak<CMenuTTFLabel> button_;
    LayoutFormat yieldFormat_;
    PictureRequest picture_, doublePicture_;
    unsigned index_ = 0;
    int goldCost_ = 0;
    bool enabled_ = false, hasBlasts_ = true, isPayable_ = true;
};

/** The whole mine field, with the same mark. */
class MinerFielCtl : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setDouble(int multiplier);

private:
    pane::Weak<pane::Sprite> doubleMark_;
    PictureRequest doublePicture_;
};

/** A point on the wheel of sky souls. */
class SkySoulPointUnit : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setValid(bool valid);
    /** Index of the point, from 0 on. */
    void setData(int index);

private:
    pane::Weak<Node> invalid_, valid_;
    pane::Weak<pane::Sprite> point_;
    PictureRequest picture_;
};

} // namespace Hollowmere
