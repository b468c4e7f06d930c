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

/** A miner for hire. Once it is disabled, only new data enable it again. */
class MinerCtl : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void initData(const MinerAttribute& row, unsigned index, int bonusPercent);
    /** Marks that the field yields so many times as much; 0 does not. */
    void setDouble(int multiplier);
    /** Of the button, whose parent is this row. */
    void setListener(pane::Link<pane::Object*> listener);
    bool getEnable() const { return enabled_; }
    void setEnable(bool enabled);
    unsigned index() const { return index_; }
    /** In ingots; 0 when it is paid in paper money. */
    int goldCost() const { return goldCost_; }

private:
    pane::Weak<pane::Sprite> icon_, doubleMark_;
    pane::Weak<CTTFLabel> yield_;
    pane::Weak<IconValueCtl> cost_;
    pane::Weak<CMenuTTFLabel> button_;
    LayoutFormat yieldFormat_;
    PictureRequest picture_, doublePicture_;
    unsigned index_ = 0;
    int goldCost_ = 0;
    bool enabled_ = false;
};

/** The mine field as a whole, with the same mark. */
class MinerFielCtl : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setDouble(int multiplier);

private:
    pane::Weak<pane::Sprite> doubleMark_;
    PictureRequest doublePicture_;
};

/** A point of the wheel of sky souls. */
class SkySoulPointUnit : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setValid(bool valid);
    /** Which point it is, from 0 on. */
    void setData(int index);

private:
    pane::Weak<Node> invalid_, valid_;
    pane::Weak<pane::Sprite> point_;
    PictureRequest picture_;
};

} // namespace Hollowmere
