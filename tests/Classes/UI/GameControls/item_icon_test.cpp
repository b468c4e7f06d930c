/*
 * Tests the icon of an item and the popup that describes it, from the picture and count on the
 * icon to the requests its buttons send. An icon gets either goods or a bare attribute row, and
 * its classification together with the kitbag mode decides which buttons the popup offers. Actions
 * start from a press, a tap or a double click, and asked() then tells which requests went out.
 * Much depends on the wallet: its slot may hold something else by the time the player decides, and
 * then nothing may be sent.
 */
#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/item_desc_ctl.h"
#include "engine/sprite.h"
#include "tests/Classes/UI/GameControls/things_stage.h"

using namespace Hollowmere;
using pane::Node;

namespace {

class ItemIconTest : public ThingsStage {
protected:
    ItemIconCtl* icon(ItemIconClassify classify, pane::Vec2 place = {700, 300}) {
        auto* made = make<ItemIconCtl>("common_item_icon", place);
        made->setIconClassify(classify);
        return made;
    }
    ItemDescCtl* popup() { return dynamic_cast<ItemDescCtl*>(stage->popups->childByTag(9250)); }
    /** Texts of the buttons, or "closed". */
    std::string buttons() {
        // A popup may be gone or merely hidden, and both count as closed. An open popup without
        // buttons gives an empty string instead, so the two can be told apart.
        if (!popup() || !popup()->visible()) return "closed";
        std::string texts;
        for (int tag = 20; tag < 24; ++tag) {
            auto* button = NodeUtil::getDeepChildByTag<CMenuTTFLabel>(popup(), tag);
            if (button->visible())
                texts += dynamic_cast<pane::Label*>(button->label())->text() + " ";
        }
        return texts;
    }
    void press(int tag) { tap(NodeUtil::getDeepChildByTag(popup(), tag)); }
};

TEST_F(ItemIconTest, ShowsCountAndLevel) {
    const struct {
        uint32_t item;
        bool held;
        uint32_t forged;
        int stack;
        const char *level, *count;
    } cases[] = {
        {kBlade, true, 0, 1, "0级", ""}, {kBlade, true, 12, 1, "12级", ""},
        {kBlade, false, 0, 1, "", ""},   {kBell, true, 13, 1, "3阶1星", ""},
        {kSoul, false, 0, 1, "1级", ""}, {kSoul, true, 0, 1, "", "经验"},
        {kCake, true, 0, 5, "", "5"},    {kCake, true, 0, 1, "", ""},
    };
    auto* shown = icon(ItemIcon_Display);
    for (const auto& c : cases) {
        // The icon is used for every row and must be emptied first: a count of 0 in setItemAtt
        // keeps the old count, as the cake below shows.
        shown->setItem({});
        if (c.held) {
            const auto goods = QVGoods::make(c.item);
            goods->set_ForgeLev(c.forged);
            // The stack is set for stackable items only; the others keep the value they were made
            // with.
            if (goods->Attribute->StackEnable) goods->StackDurable = c.stack;
            shown->setItem(goods);
        } else {
            shown->setItemAtt(&item(c.item), 0);
        }
        // The bell counts in ranks of six steps, starting at rank 1: 13 is 2 * 6 + 1, so rank 3
        // with 1 star.
        EXPECT_EQ(textOf(shown, 6), c.level) << c.item;
        EXPECT_EQ(textOf(shown, 1), c.count) << c.item;
    }
    shown->setItem({});
    shown->setItemAtt(&item(kCake), 7);
    shown->setItemAtt(&item(kCake), 0);
    EXPECT_EQ(textOf(shown, 1), "7");
    shown->setItem(QVGoods::make(uint32_t(kBlade)));
    shown->setItemAtt(&item(kGem), 0);
    EXPECT_FALSE(shown->goods()) << "the blade must not be sold in place of the gem";
}

TEST_F(ItemIconTest, ShowsTheLastRequestedPicture) {
    auto* shown = icon(ItemIcon_Display);
    shown->setItemAtt(&item(kBlade), 0);
    // Asked for before the blade's picture has been loaded. Whichever load ends first, the gem has
    // to be the one that stays.
    shown->setItemAtt(&item(kGem), 0);
    surface.untilLoaded();
    const auto* picture = dynamic_cast<pane::Sprite*>(shown->childByTag(3));
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->texture(), pane::TextureStore::shared().load(item(kGem).IconPath));
    shown->setItemAtt(&item(kBell), 0);
    // The bell's picture is still on its way here, and must not appear on the emptied icon when it
    // arrives.
    shown->setItem({});
    surface.untilLoaded();
    EXPECT_FALSE(shown->childByTag(3));

    ItemAttribute lost;
    lost.IconPath = "ui/image/icon/lost.png";
    shown->setItemAtt(&item(kGem), 0);
    surface.untilLoaded();
    shown->setItemAtt(&lost, 0);
    surface.untilLoaded();
    EXPECT_FALSE(shown->childByTag(3)) << "that is another item";
    // The icon was given the address of a local variable and lives on in the stage after this body
    // ends, so it has to let go of it here.
    shown->setItemAtt(nullptr, 0);
}

TEST_F(ItemIconTest, ThePopupHasTheButtonsForItsPlace) {
    // The same item gets other buttons depending on where it lies and what the kitbag is open for:
    // a cake in the backpack can be used, sold, or neither. "closed" means that no popup opens,
    // while an empty text is a popup without buttons.
    const struct {
        ItemIconClassify where;
        uint32_t item;
        KitbagMode mode;
        const char* buttons;
    } cases[] = {
        {ItemIcon_Backpack, kBlade, Kitbag_Equipment, "装备 丢弃 "},
        {ItemIcon_Backpack, kCake, Kitbag_Equipment, "使用 丢弃 "},
        {ItemIcon_Backpack, kCake, Kitbag_Store, "贩卖 "},
        {ItemIcon_Backpack, kCake, Kitbag_TreasureShop, ""},
        {ItemIcon_Worn, kBlade, Kitbag_Equipment, "卸下 "},
        {ItemIcon_Worn, kBlade, Kitbag_Store, ""},
        {ItemIcon_GemBag, kGem, Kitbag_Equipment, "镶嵌 合成 丢弃 一键合成 "},
        {ItemIcon_InlaidGem, kGem, Kitbag_Equipment, "拆卸 合成 "},
        {ItemIcon_MagicBag, kBell, Kitbag_Equipment, "装备 丢弃 "},
        {ItemIcon_WornMagic, kBell, Kitbag_Equipment, "卸下 "},
        {ItemIcon_SoulBag, kSoul, Kitbag_Equipment, ""},
        {ItemIcon_SoulSlot, kSoul, Kitbag_Equipment, "升级 卸下 "},
        {ItemIcon_SoulFood, kSoul, Kitbag_Equipment, "closed"},
        {ItemIcon_Display, kBlade, Kitbag_Equipment, ""},
    };
    for (const auto& c : cases) {
        application.kitbagMode = c.mode;
        auto* shown = icon(c.where);
        shown->setItem(hold(c.item));
        shown->openItemDesc();
        EXPECT_EQ(buttons(), c.buttons) << c.where << ' ' << c.item << ' ' << c.mode;
        // Otherwise a row that expects "closed" would find the popup of the row before it.
        if (popup()) popup()->close();
        shown->removeFromParent();
    }
}

TEST_F(ItemIconTest, LootIsComparedWithWhatTheHeroWears) {
    const auto buddy = QVBuddyUnit::make();
    buddy->Initialize(hero, buddyRecord(0));
    hero->Buddy_Add__(buddy, false);
    // The buddy wears the same blade as the loot. A comparison with the buddy would therefore show
    // no gain, and the plus sign expected below proves that the hero was meant.
    buddy->get_Wallet(Wallet_Worn)->PlaceItem(size_t(item(kBlade).Slot), QVGoods::make(kBlade));
    auto* loot = icon(ItemIcon_Display);
    loot->setItemAtt(&item(kBlade), 0);
    const auto comparison = [&](unsigned shownLast) {
        hero->curEquipUnitIndex = shownLast;
        loot->openItemDesc();
        return textOf(popup(), 26);
    };
    const std::string own = comparison(0);
    // The equipment window last showed the buddy in the second call, and the text must not change
    // for that.
    EXPECT_TRUE(own.starts_with("比身上的 +")) << own;
    EXPECT_EQ(comparison(1), own);
}

TEST_F(ItemIconTest, ThePopupStaysOnTheScreenAndFitsItsText) {
    // The places are two opposite corners, where the popup has to give way to the edge, and one in
    // the middle. In each it must also leave the icon uncovered.
    for (const uint32_t id : {uint32_t(kBlade), uint32_t(kCake), uint32_t(kGem), uint32_t(kBell)})
        for (const pane::Vec2 place : {pane::Vec2{0, 0}, {1180, 620}, {600, 300}}) {
            auto* shown = icon(ItemIcon_GemBag, place);
            shown->setItem(hold(id));
            shown->openItemDesc();
            surface.frames(1);
            const pane::Rect box = popup()->boundingBox();
            EXPECT_GE(box.left(), 0);
            EXPECT_GE(box.bottom(), 0);
            EXPECT_LE(box.right(), 1280);
            EXPECT_LE(box.top(), 720);
            EXPECT_FALSE(box.intersection(shown->boundingBox()).size.width > 0) << id;
            // Walks down the popup with y pointing up: every visible line must start at or below
            // the end of the line above it, with 0.1 allowed for rounding. The last one must end
            // inside the popup.
            float below = box.size.height;
            // The tags are in the order of the lines on the screen, where 8 comes between 5 and 6.
            for (int tag : {1, 2, 3, 4, 5, 8, 6, 7}) {
                const Node* line = NodeUtil::getDeepChildByTag(popup(), tag);
                if (!line->visible()) continue;
                EXPECT_LE(line->boundingBox().top(), below + 0.1f) << id << " line " << tag;
                below = line->boundingBox().bottom();
            }
            EXPECT_GE(below, 0);
            shown->removeFromParent();
        }
}

TEST_F(ItemIconTest, ButtonsUseSellAndWearItems) {
    const auto cake = hold(kCake, 3);
    auto* shown = icon(ItemIcon_Backpack);
    shown->setItem(cake);
    shown->openItemDesc();
    press(20);
    EXPECT_EQ(asked(), "UseGoods ");
    EXPECT_EQ(buttons(), "使用 丢弃 ") << "there are more";
    // The server sends the rest of the stack as new goods.
    hero->get_Wallet(Wallet_Backpack)
        ->SwapItem(cake->PacketSlot, QVGoods::make(uint32_t(kCake)), WalletSynch_Bulk);
    // The icon still holds the old goods, but the slot has a cake again, so the button works. This
    // was the last one, and the popup closes.
    press(20);
    EXPECT_EQ(asked(), "UseGoods ");
    EXPECT_EQ(buttons(), "closed");

    application.kitbagMode = Kitbag_Store;
    shown->openItemDesc();
    // In the store the first button sells. That also goes out as UseGoods, so the request alone
    // doesn't tell the two apart.
    press(20);
    EXPECT_EQ(asked(), "UseGoods ");
    EXPECT_EQ(buttons(), "closed");
}

TEST_F(ItemIconTest, IgnoresActionsAfterTheGoodsHaveMoved) {
    const auto cake = hold(kCake, 3);
    auto* shown = icon(ItemIcon_Backpack);
    shown->setItem(cake);
    shown->openItemDesc();
    // The slot now holds a blade while the icon and its popup still show the cake. A request for
    // this slot would use up the wrong item.
    hero->get_Wallet(Wallet_Backpack)
        ->SwapItem(cake->PacketSlot, QVGoods::make(uint32_t(kBlade)), WalletSynch_Bulk);
    press(20);
    EXPECT_EQ(asked(), "");
    EXPECT_EQ(buttons(), "closed");
    shown->qkOnNativeTouchEvent({}, kTouchDoubleClick, nullptr);
    EXPECT_EQ(asked(), "");
}

TEST_F(ItemIconTest, EquipmentOfOtherPlayersCannotBeTakenOff) {
    auto* shown = icon(ItemIcon_Worn);
    // These goods are in no wallet of the hero, as when looking at someone else's equipment.
    shown->setItem(QVGoods::make(uint32_t(kBlade)));
    shown->qkOnNativeTouchEvent({}, kTouchDoubleClick, nullptr);
    EXPECT_FALSE(NodeUtil::getDeepChildByTag(stage, 9110)) << "no message about a full bag";
    EXPECT_EQ(asked(), "");
}

TEST_F(ItemIconTest, ThrowsAwayOnlyTheGoodsOfTheQuestion) {
    const auto cake = hold(kCake, 3);
    const auto bag = hero->get_Wallet(Wallet_Backpack);
    auto* shown = icon(ItemIcon_Backpack);
    shown->setItem(cake);
    // Asks to throw the cake away and answers with the given button, 1 for yes and 2 for no. With
    // moved, another item lies in the slot while the question is open, and the cake returns
    // afterwards for the next call.
    const auto discard = [&](int button, bool moved) {
        shown->openItemDesc();
        press(21);
        surface.tap(1200, 700); // beside both
        EXPECT_EQ(buttons(), "使用 丢弃 ") << "a question is still open";
        const Goods held = (*bag)[cake->PacketSlot];
        if (moved)
            bag->SwapItem(cake->PacketSlot, QVGoods::make(uint32_t(kBlade)), WalletSynch_Bulk);
        EXPECT_EQ(answer(button), "确定要丢弃物品？");
        if (moved) bag->SwapItem(0, held, WalletSynch_Bulk);
        return asked();
    };
    EXPECT_EQ(discard(2, false), "");
    EXPECT_EQ(buttons(), "使用 丢弃 ");
    // Even a yes sends nothing if the slot has changed since the question was asked.
    EXPECT_EQ(discard(1, true), "");
    EXPECT_EQ(discard(1, false), "UseGoods ");
    EXPECT_EQ(buttons(), "closed");
}

TEST_F(ItemIconTest, AClickOpensThePopupAndADoubleClickUsesTheItem) {
    auto* shown = icon(ItemIcon_Backpack);
    shown->setItem(hold(kCake, 2));
    int clicks = 0;
    const auto heard = shown->m_IconEvent.subscribe([&] { ++clicks; });
    tap(shown);
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(buttons(), "使用 丢弃 ");
    surface.back();
    EXPECT_EQ(buttons(), "closed");
    theAtt.VipCapabilities.assign(1, {});
    theAtt.VipCapabilities[0].MaxStamina = 100;
    shown->qkOnNativeTouchEvent({}, kTouchDoubleClick, nullptr);
    EXPECT_EQ(asked(), "UseGoods ");
    // At the maximum of 100 set above, the cake would be wasted. The double click then opens the
    // popup instead of sending a request.
    hero->ModifySingleValue(SingleValue_Stamina, 100, ValueChanged_Silent);
    shown->qkOnNativeTouchEvent({}, kTouchDoubleClick, nullptr);
    EXPECT_EQ(asked(), "") << "the hero isn't tired";
    EXPECT_EQ(buttons(), "使用 丢弃 ");
    shown->setEnable(false);
    tap(shown);
    // Still the one click from the first tap: the double clicks didn't raise the event, and
    // neither did the disabled icon.
    EXPECT_EQ(clicks, 1);
}

TEST_F(ItemIconTest, ShortensAmountsAndDescribesItems) {
    auto* value = make<IconValueCtl>("value_icon", {700, 300});
    const struct {
        ValueIconShow kind;
        int amount;
        const char* text;
    } cases[] = {
        {ValueIcon_PaperMoney, 9999, "9999"}, {ValueIcon_PaperMoney, 12345, "1万"},
        {ValueIcon_PaperMoney, 0, "1万"},     {ValueIcon_Water, 7, ""},
        {ValueIcon_TextOnly, 3, "3"},         {ValueIconShow(99), 4, "4"},
    };
    // The order of the rows matters: an amount of 0 keeps the text of the row before, here 12345
    // shortened to 1万. An unknown kind such as 99 still shows its number, but no picture.
    for (const auto& c : cases) {
        value->initData(c.kind, c.amount);
        EXPECT_EQ(textOf(value, 1), c.text) << c.kind;
        EXPECT_EQ(value->childByTag(2)->visible(), c.kind == ValueIcon_PaperMoney) << c.kind;
    }
    // A plain amount has nothing to describe. Only after it has been given an item does a tap open
    // the popup, and then without buttons.
    tap(value);
    EXPECT_EQ(buttons(), "closed");
    value->initData(&item(kGem), 2, stage->popups);
    tap(value);
    EXPECT_EQ(buttons(), "");
    EXPECT_EQ(textOf(popup(), 1), std::string(item(kGem).Name.c_str()));
}

} // namespace
