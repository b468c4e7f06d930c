/*
 * Fills one cell of an equipment list: a worn item with its level, or an empty slot with a button
 * below the icon. `setData` comes first, as it hides what an earlier offer left behind;
 * `setOffer`, `showInBag` or `showFreeHoles` may then change the result. What stands below the
 * icon also decides its height, so the methods that show or hide the item or its button end up in
 * `placeIcon`.
 */
#include "Classes/UI/Dialog/forging/equipment_forge_lev_ctl.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/magic_equip_lev_ctl.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/unit/goods.h"
#include "engine/sprite.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

void nameButton(pane::Node* menu, const char* text) {
    constexpr int kButton = 8;
    if (auto* button = NodeUtil::getDeepChildByTag<CMenuTTFLabel>(menu, kButton))
        button->setString(text);
}

} // namespace

// Number 8 is not bound here: `nameButton` looks that label up inside the button whenever the text
// changes.
const LayoutNeeds EquipmentForgeLevCtl::kNeeds = NeedsOf<EquipmentForgeLevCtl>("equip_forge_ctl")
                                                     .part(1, &EquipmentForgeLevCtl::icon_)
                                                     .part(2, &EquipmentForgeLevCtl::name_)
                                                     .part(3, &EquipmentForgeLevCtl::level_)
                                                     .part(4, &EquipmentForgeLevCtl::magicLevel_)
                                                     .part(6, &EquipmentForgeLevCtl::buy_)
                                                     .part(7, &EquipmentForgeLevCtl::price_)
                                                     .part(9, &EquipmentForgeLevCtl::inBag_)
                                                     .part(10, &EquipmentForgeLevCtl::arrow_);

// A tap on the icon counts as one on the cell: the listener gets the cell in both cases, never the
// icon.
void EquipmentForgeLevCtl::setListener(Listener listener) {
    ListCell::setListener(listener);
    if (!icon_) return;
    icon_->setTouchFlags(kTakesClicks); // two quick ones select the piece, too
    ofIcon_ = icon_->m_IconEvent.subscribe([this, listener] { listener(this); });
}

static constexpr int kMarkOfIcon = 9; // the icon hides this child while it shows goods

// Centres the picture for an empty slot on the icon. Its tag lets `setOffer` find it again and
// change its texture.
void EquipmentForgeLevCtl::setMark(const char* name) {
    pane::Node* mark = UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName(name, nullptr);
    if (!icon_ || !mark) return;
    const pane::Size size = icon_->contentSize();
    mark->setPosition({size.width / 2, size.height / 2});
    icon_->addChild(mark, 0, kMarkOfIcon);
}

void EquipmentForgeLevCtl::setData(const std::shared_ptr<QVGoods>& goods, pane::Node* popupParent,
                                   ItemIconClassify context) {
    if (icon_) {
        icon_->setIconClassify(context);
        if (popupParent) icon_->setDescLayerParent(popupParent);
        icon_->setItem(goods);
        icon_->setItemForgeLev(""); // the level is shown below instead
    }
    if (name_) {
        const XString name = goods ? goods->Attribute->Name : XString();
        // An empty slot gets an empty name; only goods without a name are called unknown.
        name_->setText(goods && name.IsEmpty() ? TR("未知物品") : name.c_str());
    }
    const bool ordinary = context == ItemIcon_Display, magic = context == ItemIcon_WornMagic;
    SetShown(level_.get(), goods && ordinary);
    SetShown(magicLevel_.get(), goods && magic);
    // Must stay before `placeIcon`: without a piece, `setOffer` puts the icon in the middle, which
    // would be wrong above the texts of an item.
    setOffer(nullptr);
    placeIcon(goods != nullptr);
    if (goods && level_)
        level_->setText(PYX::FormatTranslated("强化等级 %d级", int(goods->ForgeLev)));
    if (goods && magicLevel_) magicLevel_->setData(goods->ForgeLev);
}

/** The icon stands in the middle unless something is written below it. */
void EquipmentForgeLevCtl::placeIcon(bool aboveTexts) {
    constexpr float kMargin = 7;
    if (!icon_) return;
    const float room = contentSize().height - icon_->contentSize().height;
    // With a cell 120 high and an icon 80 high, 40 remain: the lower edge is at 33 above texts,
    // otherwise at 20. An anchor of 0.5 then gives the position 73 or 60.
    const float foot = aboveTexts ? room - kMargin : room / 2;
    icon_->setPosition(
        {icon_->position().x, foot + icon_->anchor().y * icon_->contentSize().height});
}

// Null withdraws the offer. A promised piece keeps the button, with another text, but shows no
// price.
void EquipmentForgeLevCtl::setOffer(const ItemAttribute* piece, bool isPromised) {
    SetShown(buy_.get(), piece);
    SetShown(price_.get(), piece && !isPromised);
    SetShown(inBag_.get(), false);
    placeIcon(piece != nullptr);
    if (piece) nameButton(buy_.get(), TR(isPromised ? "任务会送" : "买一件"));
    if (piece && price_) price_->setString(std::to_string(piece->BuyPrice).c_str());
    auto* mark = icon_ ? NodeUtil::getChildByTag<pane::Sprite>(*icon_, kMarkOfIcon) : nullptr;
    if (!piece || !mark) return;
    // Each profession has its own weapon.
    if (auto* picture = pane::TextureStore::shared().load(piece->IconPath))
        mark->setTexture(picture);
}

// Unlike `setOffer`, this leaves the picture of the empty slot as it is.
void EquipmentForgeLevCtl::showInBag() {
    SetShown(buy_.get(), true);
    SetShown(price_.get(), false);
    SetShown(inBag_.get(), true);
    placeIcon(true);
    nameButton(buy_.get(), TR("穿上"));
}

void EquipmentForgeLevCtl::showFreeHoles(int free) {
    constexpr pane::Rgb kLevel{255, 231, 173};
    if (!level_) return;
    // Replaces the level that `setData` wrote, so it has to be called afterwards. With 0 the text
    // stays and only the colour returns to normal, which `setData` does not do for a reused cell.
    if (free) level_->setText(PYX::FormatTranslated("空%d孔", free));
    level_->setColor(free ? text_colors::kGood : kLevel);
}

} // namespace Hollowmere
