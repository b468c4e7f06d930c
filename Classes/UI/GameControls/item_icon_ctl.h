#pragma once

#include "Classes/UI/Controller/common_node.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/att/Forward.h"
#include "Classes/unit/Forward.h"
#include "framework/delegate.h"
#include "framework/guid.h"
#include "framework/reference.h"
#include "framework/xstring.h"

#include <memory>
#include <optional>
#include <vector>

namespace Hollowmere {

class CTTFLabel;

/** The place of an icon. It determines the pop-up's buttons and the effect of a double click. */
enum ItemIconClassify : int32_t {
    ItemIcon_None = 0,
    ItemIcon_Backpack = 1,
    ItemIcon_Worn = 2,
    ItemIcon_Plain = 3,
    ItemIcon_Display = 4, // awards, materials, rows in other dialogs
    ItemIcon_GemBag = 5,
    ItemIcon_InlaidGem = 6,
    ItemIcon_MagicBag = 7,
    ItemIcon_WornMagic = 8,
    ItemIcon_SoulBag = 9,
    ItemIcon_SoulSlot = 10,
    ItemIcon_SoulFood = 11, // a click selects the soul to be devoured
    ItemIcon_InPopup = 12,
};

enum ItemSoulState : int32_t { Soul_None = 0, Soul_Chosen, Soul_NotChosen, Soul_Barred };

/** The icon of a kind of item, or of goods that the hero owns.
 *
 * A click opens the pop-up that describes the item (ItemDescCtl). The icon also calls functions of
 * the dialog: it looks for the nearest ancestor that knows the name, and passes itself.
 *
 *     "itemcallback_DoubleClick"         a double click on a gem
 *     "itemcallback_SelGhostSoulSolt"    a click on a soul slot
 *     "itemcallback_DigGhostSoulHole"    a click on a soul slot that can be opened
 *     "itemGhostSoulBeEat"               a soul was marked or unmarked
 *
 * The buttons of the pop-up have callbacks of the same kind. The layout has the labels for the
 * count (tag 1) and the level (6), and the node that is only visible in an empty icon (9). */
class ItemIconCtl : public CommonNode {
public:
    /** Called after a click has opened the pop-up. */
    PYX::MultDelegate<void()> m_IconEvent;

    ItemIconCtl();
    ~ItemIconCtl() override;
    /** Returns false for a kind that layouts can't use. */
    bool initWithIconClassify(ItemIconClassify classify);

    // Contents
    /** Shows a kind of item; null for an empty slot. A count of 0 keeps the present count. */
    void setItemAtt(ItemAttribute* kind, unsigned count);
    void setItemAttGuid(const _GUID& kind);
    /** Shows goods; empty for an empty slot. */
    void setItem(const std::shared_ptr<QVGoods>& goods);
    /** The same, but the picture is shown in another icon. */
    void setItem1(const std::shared_ptr<QVGoods>& goods, ItemIconCtl* pictureIn);
    /** Shows the item that represents a value in lists of awards. */
    void setValueItem(ValueIconShow value, unsigned count);
    static _GUID getValueItemGuid(ValueIconShow value);
    /** Shows a picture that belongs to no item. */
    void setItemIcon(const char* path);
    /** 0 hides it. */
    void setItemCount(unsigned count);
    void setItemForgeLev(const char* text);
    void setShowFontSize(float size);
    /** Call it when count or level of the goods have changed. */
    void updateItemData();
    ItemAttribute* kind() const { return m_pItemAtt.get(); }
    const std::shared_ptr<QVGoods>& goods() const { return m_pGoods; }

    // Marks
    void setLocked(bool locked, const char* text = nullptr);
    /** Shows a soul slot that can still be opened. */
    void setGhostSoulHoleImg(bool shown);
    void setItemSoulState(ItemSoulState state);
    void switchItemSoulState();
    ItemSoulState soulState() const { return m_nSoulState; }
    void setSpecID(unsigned number);
    void setChoose(bool chosen);
    bool chosen() const { return m_bChoose; }
    void setGray(bool gray);
    /** The icon appears with `turns` rotations; with 0 it only springs. */
    void runShowAction(float seconds, int turns);

    // Touches
    ItemIconClassify getIconClassify() const { return m_eIconClassify; }
    void setIconClassify(ItemIconClassify classify) { m_eIconClassify = classify; }
    /** The parent of the pop-up; without one the scene's pop-up layer is used. */
    void setDescLayerParent(pane::Node* parent) { m_pDescLayerParent = parent; }
    void setEnable(bool enabled) { m_bEnable = enabled; }
    /** With false, the picture is loaded at once and has no frame. */
    void setAsync(bool async) { m_bAsync = async; }
    virtual void openItemDesc();
    static ItemDescCtl* getDescLayer(ItemIconCtl* icon);
    void CallBackDescLayer(const char* name);
    /** The click at the end of the present press does nothing: the press has done it already. */
    void ignoreClick() { m_bIgnoresClick = true; }
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    CTTFLabel* label(int tag) const;
    void showText(int tag, const char* text);
    void showStatistic(int kind);
    pyx_singlebyte::XString levelText() const;
    void showKind(ItemAttribute* kind);
    void showPicture(ItemAttribute* kind);
    void putPicture(pane::Texture* picture, const REF<ItemAttribute>& kind);
    void setOverlay(int tag, const char* name, bool shown);
    /** The buttons for the pop-up; no value when it must not open. */
    std::optional<std::vector<ItemDescFuncClassify>> offers() const;
    std::vector<ItemDescFuncClassify> offersOfBackpack() const;
    void onDoubleClick();

    REF<ItemAttribute> m_pItemAtt;
    std::shared_ptr<QVGoods> m_pGoods;
    ItemIconClassify m_eIconClassify = ItemIcon_None;
    pane::Vec2 m_InnerInset;
    pane::Weak<pane::Node> m_pDescLayerParent;
    PictureRequest picture_;
    ItemSoulState m_nSoulState = Soul_None;
    bool m_bEnable = true;
    bool m_bIgnoresClick = false;
    bool m_bChoose = false;
    bool m_bAsync = true;
    bool m_bHoleImg = false;
};

} // namespace Hollowmere
