/*
 * Shows one item as an icon with its texts and marks, and turns clicks into descriptions or
 * actions. The content comes as goods, as a bare kind or as a picture path; m_pGoods and
 * m_pItemAtt hold it, and updateItemData derives the level, the count and the soul's statistic
 * from them. The picture is loaded at once or, with m_bAsync, handed to putPicture when it is
 * ready. Marks are children that are found by their tag. A click leads to openItemDesc, which gets
 * the buttons from offers by the class of the icon and passes them to an ItemDescCtl; in a few
 * classes a double click acts directly.
 */
#include "Classes/UI/GameControls/item_icon_ctl.h"

#include "Classes/UI/Controller/choose_frame.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_scene.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Controller/xml_loader.h"
#include "Classes/UI/GameControls/goods_actions.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/item_desc_ctl.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/config.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/lead_home.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_rules.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/unit/hero_unit.h"
#include "engine/loop.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"
#include "engine/texture.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <utility>

namespace Hollowmere {

using pane::Node;
using pane::Texture;
using pyx_singlebyte::XString;
using Goods = std::shared_ptr<QVGoods>;

namespace {

// kSoulMarks is the first of three tags, 10 to 12, one for each mark of setItemSoulState, so new
// tags must keep clear of them. kLockText is looked up inside the lock and not in the icon.
enum Tag {
    kCount = 1,
    kGround = 2,
    kPicture = 3,
    kLock = 4,
    kFrameOfChosen = 5,
    kLevel = 6,
    kQualityFrame = 8,
    kEmptyMark = 9,
    kSoulMarks = 10,
    kNumber = 14,
    kStatistic = 15,
    kLockText = 18,
};
constexpr int kFoodsClassify = 4;
constexpr float kSmallIcon = 80; // below this width, texts would cover the picture

bool isMagic(const ItemAttribute& item) {
    return item.Slot >= EquipSlot_FirstMagic && item.Slot <= EquipSlot_LastMagic;
}

/** Puts the level into the upper left corner, or to the foot, where a long one hides less. */
void placeLevel(const Node& icon, Node& level, bool atFoot) {
    const pane::Size size = icon.contentSize();
    const pane::Rect box = level.boundingBox();
    const bool isSmall = size.width < kSmallIcon;
    const pane::Vec2 inset = isSmall ? pane::Vec2{7, 4} : pane::Vec2{11, 9};
    const pane::Vec2 corner = atFoot ? pane::Vec2{isSmall ? 10.f : 20.f, 8}
                                     : pane::Vec2{inset.x, size.height - inset.y - box.size.height};
    // Moves the label by the distance between the wanted corner and its box, so its anchor doesn't
    // matter. In an icon of 100 by 100, a label 20 high goes to x 11 and y 100 - 9 - 20 = 71.
    level.setPosition(level.position() + corner - box.origin);
}

/** Whether it would only restore stamina that the hero has. */
bool isWasted(const ItemAttribute& item) {
    const auto hero = leadHero();
    // Without a hero or an effect nothing counts as wasted. onDoubleClick opens the description
    // for wasted goods instead of using them up.
    return hero && item.Effector && item.Effector->RestoresStamina() &&
           hero->get_SingleValue(SingleValue_Stamina) >= hero->get_MaxStamina();
}

void removePicture(Node& icon) {
    icon.removeChildByTag(kPicture);
    icon.removeChildByTag(kQualityFrame);
}

} // namespace

ItemIconCtl::ItemIconCtl() {
    setTouchFlags(kTakesClicks | kTakesDoubleClicks);
}
ItemIconCtl::~ItemIconCtl() = default;

bool ItemIconCtl::initWithIconClassify(ItemIconClassify classify) {
    if (classify < ItemIcon_Backpack || classify > ItemIcon_InPopup) {
        PYX::Log("ItemIconCtl::initWithBgFile faild: error iconClassify=[%d] with tag=[%d]",
                 classify, getUITag());
        return false;
    }
    m_eIconClassify = classify;
    // The picture, the quality frame and the overlays are all fitted with this inset.
    m_InnerInset = {5, 5};
    return true;
}

// Contents

void ItemIconCtl::setItemAtt(ItemAttribute* kind, unsigned count) {
    // Goods of another kind go, so that updateItemData can't write their level and stack onto the
    // new kind. Goods of the same kind stay.
    if (m_pGoods && m_pGoods->Attribute.get() != kind) m_pGoods.reset();
    if (!kind) {
        setItemCount(0);
        setItemForgeLev("");
    }
    // A count of 0 leaves the label as it is; just a null kind clears it. If goods stay,
    // updateItemData replaces the count below.
    if (count) setItemCount(count);
    showKind(kind);
    showPicture(kind);
    updateItemData();
}

void ItemIconCtl::setItemAttGuid(const _GUID& kind) {
    // An empty GUID stands for the item of paper money.
    setItemAtt(theAtt.Find<ItemAttribute>(kind ? kind : getValueItemGuid(ValueIcon_PaperMoney)), 0);
}

void ItemIconCtl::setItem(const Goods& goods) {
    setItem1(goods, nullptr);
}

// With pictureIn, another icon gets the picture while this one keeps the item, the texts and the
// clicks. Null goods clear both.
void ItemIconCtl::setItem1(const Goods& goods, ItemIconCtl* pictureIn) {
    if (!goods) {
        m_pGoods.reset();
        setItemAtt(nullptr, 0);
        if (pictureIn) pictureIn->showPicture(nullptr);
        return;
    }
    // The same goods may come again with another stack or level. They keep their picture, and just
    // the texts are renewed.
    if (goods != m_pGoods) {
        m_pGoods = goods;
        showKind(goods->Attribute.get());
        (pictureIn ? pictureIn : this)->showPicture(goods->Attribute.get());
    }
    updateItemData();
}

void ItemIconCtl::setValueItem(ValueIconShow value, unsigned count) {
    setItemAtt(theAtt.Find<ItemAttribute>(getValueItemGuid(value)), count);
}

_GUID ItemIconCtl::getValueItemGuid(ValueIconShow value) {
    const XString own = numberedConfigText("ValueItem/Value", value);
    // A value without an item of its own in the configuration takes the default one.
    return _String2Guid(
        own.IsEmpty() ? GameConfig::shared()->get_ConfigText("ValueItem/ValueDefault") : own);
}

void ItemIconCtl::setItemIcon(const char* path) {
    showKind(nullptr);
    m_pGoods.reset();
    setItemCount(0);
    setItemForgeLev("");
    if (Node* mark = childByTag(kEmptyMark)) mark->setVisible(false);
    const auto& missing = UIXMLMgr::sharedUIXMLMgr()->ImgPath;
    // An empty path is replaced by the first picture of ImgPath, if there is one; showPicture does
    // the same for a kind without a path.
    if (!*path && !missing.empty()) path = missing[0];
    // putPicture gets no kind from here and returns before it reaches the frame, so the frame of
    // the former item has to go now.
    removeChildByTag(kQualityFrame);
    picture_.load(path, [this](Texture* picture) { putPicture(picture, {}); });
}

void ItemIconCtl::showKind(ItemAttribute* kind) {
    m_pItemAtt = REF<ItemAttribute>::share(kind);
    // This picture belongs to the former item. updateItemData puts a new one in when the next
    // goods are a soul with a statistic.
    removeChildByTag(kStatistic);
}

void ItemIconCtl::showPicture(ItemAttribute* kind) {
    if (Node* mark = childByTag(kEmptyMark)) mark->setVisible(!kind);
    if (!kind) {
        // The load is dropped first, as a picture still on its way would otherwise appear in the
        // emptied icon.
        picture_.drop();
        removePicture(*this);
        return;
    }
    const auto& missing = UIXMLMgr::sharedUIXMLMgr()->ImgPath;
    const XString path = kind->IconPath.IsEmpty() && !missing.empty() ? missing[0] : kind->IconPath;
    if (!m_bAsync) {
        Texture* picture = pane::TextureStore::shared().load(path);
        if (!picture) return removePicture(*this);
        putIconPicture(*this, kPicture, 0, picture, m_InnerInset);
        return;
    }
    // The callback keeps the kind that this load was started for. m_pItemAtt would not do: it may
    // have changed in the meantime, and an icon that just lends its picture area to setItem1
    // doesn't get it set there.
    picture_.load(path, [this, shown = REF<ItemAttribute>::share(kind)](Texture* picture) {
        putPicture(picture, shown);
    });
}

void ItemIconCtl::putPicture(Texture* picture, const REF<ItemAttribute>& kind) {
    if (!picture) {
        // Without this, the icon would go on showing the picture of the former item.
        removePicture(*this);
        if (!kind)
            PYX::Log("ItemIconCtl::updateIconShow failed: cannot find icon path");
        else if (kind->IconPath.IsEmpty())
            PYX::Log("ItemIconCtl::updateIconShow failed: cannot find icon path of item which "
                     "guid=[%s]",
                     _Guid2StringA(kind->Guid).c_str());
        else
            PYX::Log("ItemIconCtl::updateIconShow failed: cannot find icon path [%s]",
                     kind->IconPath.c_str());
        return;
    }
    putIconPicture(*this, kPicture, 0, picture, m_InnerInset);
    if (!kind) return;
    Texture* frame =
        pane::TextureStore::shared().load(numberedConfigText("QualityFrame/Q", kind->Quality));
    // The frame lies at order 1, above the picture at order 0.
    if (frame) putIconPicture(*this, kQualityFrame, 1, frame, m_InnerInset);
}

CTTFLabel* ItemIconCtl::label(int tag) const {
    return NodeUtil::getChildByTag<CTTFLabel>(*this, tag);
}

void ItemIconCtl::showText(int tag, const char* text) {
    CTTFLabel* shown = label(tag);
    // An icon whose layout lacks this label simply does without the text.
    if (!shown) return;
    if (*text) shown->setText(text);
    shown->setVisible(*text);
}

void ItemIconCtl::setItemCount(unsigned count) {
    showText(kCount, count ? std::to_string(count).c_str() : "");
}

void ItemIconCtl::setItemForgeLev(const char* text) {
    showText(kLevel, text);
}

void ItemIconCtl::setShowFontSize(float size) {
    for (int tag : {kCount, kLevel})
        if (CTTFLabel* shown = label(tag)) shown->setFontSize(size);
}

XString ItemIconCtl::levelText() const {
    const auto level = [](unsigned number) { return PYX::FormatTranslated("%u级", number); };
    // Needs a kind; updateItemData returns before this call when there is none.
    const ItemAttribute& item = *m_pItemAtt;
    if (item.Classify == kFoodsClassify) return level(item.Level);
    const unsigned forged = m_pGoods ? m_pGoods->get_ForgeLev() : item.ForgeLev;
    // Goods show their level even when it is 0, a bare kind just when it is forged from the start.
    const bool tells = m_pGoods || forged;
    if (item.Slot >= EquipSlot_FirstOrdinary && item.Slot <= EquipSlot_LastOrdinary && tells)
        return level(forged);
    if (isMagic(item) && tells)
        return PYX::FormatTranslated("%u阶%u星", forged / kStarsOfRank + 1, forged % kStarsOfRank);
    // A bare kind of soul counts as level 1, while goods at level 0 get no text.
    const unsigned soul = m_pGoods ? m_pGoods->GhostSoulLv : 1;
    if (item.Slot >= EquipSlot_GhostSoul && item.Slot <= EquipSlot_LastGhostSoul && soul)
        return level(soul);
    return {};
}

void ItemIconCtl::updateItemData() {
    if (!m_pItemAtt) return;
    setItemForgeLev(levelText());
    // The label is placed after its text is set, because the place depends on the size of its box.
    // Magic equipment has the longer text, with rank and star, and gets it at the foot.
    if (CTTFLabel* level = label(kLevel)) placeLevel(*this, *level, isMagic(*m_pItemAtt));
    if (!m_pGoods) return;
    if (m_pItemAtt->Slot == EquipSlot_GhostSoul) {
        const int kind = FirstStatistic(m_pGoods->GhostSoulBD);
        const bool isNamed = contentSize().width >= kSmallIcon;
        // A soul uses the count label for the name of its statistic, or for the word for
        // experience if it has none. A small icon leaves it out, and showStatistic then puts the
        // picture at the foot.
        showText(kCount, !isNamed ? "" : kind ? StatisticName(kind) : TR("经验"));
        showStatistic(kind);
    } else {
        const int stack = m_pGoods->get_Stack();
        // A single piece shows no number, as 0 hides the label.
        setItemCount(stack < 2 ? 0 : unsigned(stack));
    }
}

/** Puts the picture of a soul's statistic into the upper right corner, or below it if no name
 *  stands there. */
void ItemIconCtl::showStatistic(int kind) {
    constexpr float kShare = 0.4f, kInset = 0.1f; // of the icon
    // The method runs at each update of a soul, so the old picture goes first; this also clears it
    // when there is no statistic any more.
    removeChildByTag(kStatistic);
    Texture* picture =
        kind ? pane::TextureStore::shared().load(numberedPicture(Picture_Statistic, kind))
             : nullptr;
    if (!picture) return;
    pane::Sprite* sprite = pane::Sprite::create(picture);
    const pane::Size size = contentSize();
    const bool low = size.width < kSmallIcon;
    sprite->setAnchor({1, low ? 0.f : 1.f});
    sprite->setScale(kShare * size.width / sprite->contentSize().width);
    // An icon of 100 by 100 gets a picture 40 wide with its upper right corner at 90, 90. One of
    // 60 by 60 gets it 24 wide with its lower right corner at 54, 6.
    sprite->setPosition({size.width * (1 - kInset), size.height * (low ? kInset : 1 - kInset)});
    addChild(sprite, 2, kStatistic);
}

// Marks

void ItemIconCtl::setOverlay(int tag, const char* name, bool shown) {
    Node* mark = childByTag(tag);
    // A mark is created when it is first shown and afterwards just hidden or shown again. Hiding
    // one that doesn't exist creates nothing.
    if (!mark && shown) {
        mark = UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName(name, nullptr);
        if (!mark) return;
        addChild(mark, 10, tag);
        fitIntoIcon(*this, *mark, m_InnerInset);
    }
    if (mark) mark->setVisible(shown);
}

void ItemIconCtl::setLocked(bool locked, const char* text) {
    // The hole and the lock share the tag kLock. The hole has to be removed first, or setOverlay
    // would find it and show it in place of the lock.
    if (locked && m_bHoleImg) setGhostSoulHoleImg(false);
    setOverlay(kLock, "icon_locked", locked);
    Node* lock = childByTag(kLock);
    auto* label = lock ? NodeUtil::getChildByTag<CTTFLabel>(*lock, kLockText) : nullptr;
    if (!label || !locked) return;
    constexpr pane::Rgb kPlain{255, 255, 255}, kBehindText{80, 84, 96};
    const bool tells = text && *text;
    label->setText(tells ? text : "");
    // The lock is darkened behind a text so that the text can be read, and it gets its plain
    // colour back when there is none.
    if (auto* picture = dynamic_cast<pane::Sprite*>(lock))
        picture->setColor(tells ? kBehindText : kPlain);
}

void ItemIconCtl::setGhostSoulHoleImg(bool shown) {
    m_bHoleImg = shown;
    // A lock under the same tag would be found and shown as the hole, so it is removed and the
    // overlay is built anew.
    removeChildByTag(kLock);
    setOverlay(kLock, "icon_hole", shown);
}

void ItemIconCtl::setItemSoulState(ItemSoulState state) {
    if (state < Soul_None || state > Soul_Barred) return;
    m_nSoulState = state;
    static constexpr const char* kMarks[] = {"icon_seled", "icon_unseled", "icon_selban"};
    // The three states must follow each other in the order of kMarks, starting with Soul_Chosen.
    // One mark at most is shown, and a state that matches none hides all three.
    for (int mark = 0; mark < 3; ++mark)
        setOverlay(kSoulMarks + mark, kMarks[mark], state == Soul_Chosen + mark);
}

void ItemIconCtl::switchItemSoulState() {
    // Just these two states swap. A soul in another state, such as Soul_Barred, stays as it is.
    if (m_nSoulState == Soul_Chosen)
        setItemSoulState(Soul_NotChosen);
    else if (m_nSoulState == Soul_NotChosen)
        setItemSoulState(Soul_Chosen);
}

void ItemIconCtl::setSpecID(unsigned number) {
    CTTFLabel* shown = label(kNumber);
    if (!shown) {
        shown = dynamic_cast<CTTFLabel*>(
            UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName("common_id", nullptr));
        if (!shown) return;
        addChild(shown, 2, kNumber);
        shown->setVisible(false); // the dialog decides when the mark is shown
    }
    shown->setText(std::to_string(number).c_str());
}

void ItemIconCtl::setChoose(bool chosen) {
    m_bChoose = chosen;
    setChooseFrame(*this, chosen, kFrameOfChosen, 100);
}

void ItemIconCtl::setGray(bool gray) {
    constexpr pane::Rgb kGray{120, 120, 120}, kPlain{255, 255, 255};
    if (auto* picture = NodeUtil::getChildByTag<pane::Sprite>(*this, kPicture))
        picture->setColor(gray ? kGray : kPlain);
}

static void hideFor(Node* node, float seconds) {
    // A node that is already hidden is left out, because the show at the end would bring it up
    // although something else has hidden it.
    if (!node || !node->visible()) return;
    node->setVisible(false);
    node->run(pane::Sequence::create({pane::delay(seconds), pane::show()}));
}

static void reveal(Node* picture, float seconds, int turns) {
    if (!picture) return;
    const auto springing = [](pane::Span* motion) {
        return pane::Ease::create(motion, pane::ease::backOut);
    };
    // The picture was scaled to fit the icon, so this scale is read before it is changed, and both
    // motions end with it.
    const float x = picture->scaleX(), y = picture->scaleY();
    picture->setRotation(0);
    picture->run(springing(pane::rotateTo(seconds, float(turns) * 360)));
    if (turns) {
        picture->setScale(0.7f);
        picture->run(springing(pane::scaleTo(seconds, x, y)));
    } else {
        // Without turns, the picture swells to 1.8 times its size and falls back: of one second,
        // 0.82 go to the growth and 0.18 to the return.
        constexpr float kGrows = 0.82f, kBeyond = 1.8f;
        picture->setScale(0.1f);
        picture->run(
            pane::Sequence::create({pane::scaleTo(seconds * kGrows, x * kBeyond, y * kBeyond),
                                    pane::scaleTo(seconds * (1 - kGrows), x, y)}));
    }
}

void ItemIconCtl::runShowAction(float seconds, int turns) {
    hideFor(childByTag(kGround), seconds);
    // For a soul these labels can name its statistic and level, so they stay hidden while the
    // picture is moving.
    if (m_pItemAtt && m_pItemAtt->Slot == EquipSlot_GhostSoul)
        for (int tag : {kCount, kLevel}) hideFor(childByTag(tag), seconds);
    for (int tag : {kPicture, kQualityFrame}) reveal(childByTag(tag), seconds, turns);
}

// Touches

unsigned ItemIconCtl::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) {
    if (!m_bEnable) return 0;
    // The flag holds for one event: it is read and cleared here, whatever that event is.
    const bool ignoresClick = std::exchange(m_bIgnoresClick, false);
    // Elsewhere, two quick clicks are those of an impatient player.
    const bool hasDoubleClick = m_eIconClassify == ItemIcon_Backpack ||
                                m_eIconClassify == ItemIcon_Worn ||
                                m_eIconClassify == ItemIcon_GemBag;
    if (event == kTouchDoubleClick && hasDoubleClick) {
        onDoubleClick();
    } else if (event & (kTouchClick | kTouchDoubleClick) && !ignoresClick) {
        openItemDesc();
        m_IconEvent();
    }
    return event & touchFlags();
}

void ItemIconCtl::onDoubleClick() {
    // Keeps its own reference, since the calls below may give the icon other goods.
    const Goods goods = m_pGoods;
    const auto unit = ShownUnit();
    if (!goods || !unit) return;
    const bool isInBag = m_eIconClassify == ItemIcon_Backpack;
    // Another player's equipment has the same kind of icon, so the slot is checked.
    if ((isInBag || m_eIconClassify == ItemIcon_Worn) && !LiesInItsPlace(goods)) return;
    const bool equipment = QVGoods::isEquipAvailable(goods);
    if (m_eIconClassify == ItemIcon_Worn && equipment) {
        if (unit->Wallet_TestDismountGoods(goods->PacketSlot))
            SendForGoods(goods, NetPacket_WalletUseGoods::kWear);
        else
            refuse(TR("背包空间不足，无法卸下"));
    } else if (isInBag && equipment) {
        if (unit->Wallet_TestEquipGoods(goods))
            SendForGoods(goods, NetPacket_WalletUseGoods::kWear);
    } else if (isInBag && QVGoods::isUseAvailable(goods)) {
        if (isWasted(*goods->Attribute))
            openItemDesc();
        else
            unit->Wallet_UseGoods(goods->PacketSlot, goods->PacketWallet);
    } else if (m_eIconClassify == ItemIcon_GemBag && goods->Attribute->GemClassify) {
        CallBackDescLayer("itemcallback_DoubleClick");
    }
}

void ItemIconCtl::openItemDesc() {
    ItemDescCtl* popup = getDescLayer(this);
    if (!popup) return;
    // The callbacks below run code of the dialog, which may remove the pop-up. This reference
    // keeps it alive until setItem.
    const pane::Own<ItemDescCtl> held = popup;
    // The dialog hears about the slot first, even if the slot is empty.
    if (m_eIconClassify == ItemIcon_SoulSlot) CallBackDescLayer("itemcallback_SelGhostSoulSolt");
    if (!m_pItemAtt) {
        if (m_eIconClassify == ItemIcon_SoulSlot && m_bHoleImg)
            CallBackDescLayer("itemcallback_DigGhostSoulHole");
        if (m_eIconClassify == ItemIcon_Worn) refuse(TR("这里还空着"));
        return;
    }
    if (m_eIconClassify == ItemIcon_SoulFood) {
        if (!m_pGoods) return;
        // The mark changes before the callback, so the dialog finds the new state. A soul offered
        // as food opens no description.
        switchItemSoulState();
        CallBackDescLayer("itemGhostSoulBeEat");
    } else if (const auto functions = offers()) {
        popup->setOwnerClassify(m_eIconClassify);
        popup->setItem(m_pItemAtt.get(), m_pGoods, this, *functions);
    }
}

// No value means that nothing opens. An empty list still opens the description, but without
// buttons.
std::optional<std::vector<ItemDescFuncClassify>> ItemIconCtl::offers() const {
    using Functions = std::vector<ItemDescFuncClassify>;
    const ItemAttribute& item = *m_pItemAtt;
    // These four classes may show a bare kind. The others need goods, which the cases below read
    // without a test, as ItemIcon_SoulBag does.
    const bool needsGoods = m_eIconClassify != ItemIcon_None && m_eIconClassify != ItemIcon_Plain &&
                            m_eIconClassify != ItemIcon_Display &&
                            m_eIconClassify != ItemIcon_InlaidGem;
    if (needsGoods && !m_pGoods) return {};
    Functions functions;
    const auto offer = [&](ItemDescFuncClassify function, bool possible = true) {
        if (possible) functions.push_back(function);
    };
    switch (m_eIconClassify) {
    case ItemIcon_Backpack:
        return offersOfBackpack();
    case ItemIcon_Worn:
        // Outside the equipment mode, a worn item is described without a button.
        offer(ItemDesc_Dismount, GameDialogs::shared()->kitbagMode == Kitbag_Equipment);
        break;
    case ItemIcon_GemBag:
        offer(ItemDesc_Inlay, item.GemClassify);
        offer(ItemDesc_Compose, item.GemClassify);
        offer(ItemDesc_Discard, !item.DisableAbandon);
        // This makes four buttons at most, which is as many as the pop-up has.
        offer(item.Effector ? ItemDesc_Use : ItemDesc_ComposeAll);
        break;
    case ItemIcon_InlaidGem:
        return Functions{ItemDesc_RemoveGem, ItemDesc_Compose};
    case ItemIcon_MagicBag:
        offer(ItemDesc_EquipMagic,
              item.Slot >= EquipSlot_FirstMagic && item.Slot <= EquipSlot_LastMagic);
        offer(ItemDesc_Use, bool(item.Effector));
        offer(ItemDesc_Discard, !item.DisableAbandon);
        break;
    case ItemIcon_WornMagic:
        return Functions{ItemDesc_UnequipMagic};
    case ItemIcon_SoulBag:
        // A soul without a statistic gets no buttons.
        if (FirstStatistic(m_pGoods->GhostSoulBD))
            return Functions{ItemDesc_EquipSoul, ItemDesc_RaiseSoul};
        break;
    case ItemIcon_SoulSlot:
        return Functions{ItemDesc_RaiseSoul, ItemDesc_Dismount};
    default:
        break;
    }
    return functions;
}

std::vector<ItemDescFuncClassify> ItemIconCtl::offersOfBackpack() const {
    const ItemAttribute& item = *m_pItemAtt;
    std::vector<ItemDescFuncClassify> functions;
    const int mode = GameDialogs::shared()->kitbagMode;
    // The mode decides: the store offers the sale alone, the equipment mode offers wearing or
    // using and discarding, and another mode offers nothing.
    if (mode == Kitbag_Store && !item.DisableSale) functions.push_back(ItemDesc_Sell);
    if (mode != Kitbag_Equipment) return functions;
    if (item.Slot != EquipSlot_None) {
        functions.push_back(ItemDesc_Equip);
    } else if (item.Effector) {
        const auto unit = ShownUnit();
        // Must stay in scope during the test below, which is made here just to choose a button and
        // not to use the goods.
        const JustLooking looks;
        const bool usable =
            m_pGoods->PacketWallet < Wallet_None && unit && unit->Wallet_TestUseGoods(m_pGoods);
        // Goods that can't be used now get a button that just closes the pop-up.
        functions.push_back(usable ? ItemDesc_Use : ItemDesc_Confirm);
    }
    if (!item.DisableAbandon) functions.push_back(ItemDesc_Discard);
    return functions;
}

ItemDescCtl* ItemIconCtl::getDescLayer(ItemIconCtl* icon) {
    Node* parent = icon ? icon->m_pDescLayerParent.get() : nullptr;
    const auto* scene = dynamic_cast<CommonScene*>(pane::Loop::shared().runningScreen());
    // The parent set for this icon goes first; otherwise the pop-up layer of the running screen is
    // taken, which also serves a null icon.
    if (!parent && scene) parent = scene->getLayer(SceneLayer_Popup);
    return PopupLayer::under<ItemDescCtl>(
        parent, "ItemIconCtl::getDescLayer() failed: cannot create m_sItemDescLayer");
}

void ItemIconCtl::CallBackDescLayer(const char* name) {
    // The callback is looked up by name, starting from this icon, and gets the icon as its sender.
    // The names in the button table of the pop-up arrive here too, so they must match those of the
    // dialogs.
    CXmlLoader::findCallback(name, this)(this);
}

} // namespace Hollowmere
