#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"

namespace Hollowmere {

class CTTFLabel;
class MagicEquipLevCtl;

/** One place of worn equipment: what lies there and how far it has been improved. An empty one can
 *  offer something to buy. Its tag is the slot. */
class EquipmentForgeLevCtl : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** The template of what shows faintly in the empty place. */
    void setMark(const char* name);
    /** The context decides what the icon's pop-up offers and which level shows. `popupParent` may
     *  be null: then it stays as it was. */
    void setData(const std::shared_ptr<QVGoods>& goods, pane::Node* popupParent,
                 ItemIconClassify context);
    /** What is sold for the empty place, or null. */
    void setOffer(const ItemAttribute* piece);
    /** The empty place needs no offer: something for it lies in the bag. */
    void showInBag();

private:
    pane::Weak<ItemIconCtl> icon_;
    pane::Weak<CTTFLabel> name_, level_, price_;
    pane::Weak<MagicEquipLevCtl> magicLevel_;
    pane::Weak<pane::Node> buy_;
};

} // namespace Hollowmere
