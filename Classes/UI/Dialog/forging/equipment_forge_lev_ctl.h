#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"

namespace Hollowmere {

class CTTFLabel;
class IconValueCtl;
class MagicEquipLevCtl;

/** A slot of worn equipment: its goods and their forge level. An empty slot can offer an item for
 *  sale. Its tag is the slot. */
class EquipmentForgeLevCtl : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** It also hears clicks on the icon, which open the icon's pop-up. */
    void setListener(Listener listener) override;
    /** The template of the faint picture in an empty slot. */
    void setMark(const char* name);
    /** `context` decides about the icon's pop-up and the level. If `popupParent` is null, the
     *  former one is kept. */
    void setData(const std::shared_ptr<QVGoods>& goods, pane::Node* popupParent,
                 ItemIconClassify context);
    /** The item that is sold for the empty slot, or null. Who waits for a quest may get it free. */
    void setOffer(const ItemAttribute* piece, bool isPromised = false);
    /** Shows that the backpack contains an item for the empty slot. */
    void showInBag();
    /** Tells how many of its holes are free, instead of the level. */
    void showFreeHoles(int free);
    /** Points at the button that fills the slot. */
    void setWanted(bool wanted) { SetShown(arrow_.get(), wanted); }

private:
    void placeIcon(bool aboveTexts);

    pane::Weak<ItemIconCtl> icon_;
    pane::Weak<CTTFLabel> name_, level_, inBag_;
    pane::Weak<IconValueCtl> price_;
    pane::Weak<MagicEquipLevCtl> magicLevel_;
    pane::Weak<pane::Node> buy_, arrow_;
    PYX::Subscription ofIcon_;
};

} // namespace Hollowmere
