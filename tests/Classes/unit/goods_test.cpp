/*
 * Checks goods, wallets and the look of a dressed hero against a small item table, which the
 * fixture writes as XML text and loads into theAtt. Tests make goods from item numbers, Guids or
 * network records, put them into a wallet with fill() and compare single fields or the text of
 * contents(). The wallet tests also cover refusals: full stacks, slots that don't exist and sizes
 * that would lose goods.
 */
#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/unit/dressed_figure.h"
#include "Classes/unit/player_unit.h"
#include "tests/support/data_files.h"

#include <gmock/gmock.h>

using namespace Hollowmere;
using testing::ElementsAre;

namespace {

_GUID guid(uint32_t id) {
    return {id, 0, 0, {}};
}

/** A few items and short tables. */
class GoodsTest : public testing::Test {
protected:
    // The values are the item IDs and also the first field of the Guids, so contents() shows a
    // blade as 1 and a tea as 6. The tests use 99 as an item that doesn't exist.
    enum Item : uint32_t { kBlade = 1, kRobe, kPotion, kRuby, kSoul, kTea };

    GoodsTest() {
        const auto item = [this](Item id, const std::string& fields, const std::string& data = "") {
            files.texts["db/itemattribute.xml"] += "<item ID='" + std::to_string(id) + "' Guid='" +
                                                   _Guid2StringA(guid(id)).c_str() + "' " + fields +
                                                   "><BD " + data + "/></item>";
        };
        // The lambda appends to this text, so the root has to be opened before the first item and
        // closed before Reload reads it.
        files.texts["db/itemattribute.xml"] = "<L>";
        item(kBlade, "Slot='1' Classify='1' MaxStackDurable='50' InlaySlotCount='2'",
             "PhysicDamage='10'");
        item(kRobe, "Slot='2' Classify='1' Quality='3' InlaySlotCount='0' ActFile='act/*_silk.act'",
             "Speed='0,20'");
        item(kPotion, "Classify='5' StackEnable='true' MaxStackDurable='10'");
        item(kRuby, "Classify='3' GemClassify='1' Wallet='4' StackEnable='true'",
             "PhysicDamage='4'");
        item(kSoul, "Slot='11' Classify='10' Wallet='6' Quality='2'");
        item(kTea, "Classify='5' StackEnable='true' MaxStackDurable='10' Quality='1'");
        files.texts["db/itemattribute.xml"] += "</L>";
        theAtt.Reload(true, false, false);
        // Blade and robe use different lists, with one step per forge level: a blade of level 2
        // gains 5, a robe of level 1 gains 7.
        theAtt.ItemForgeData = {{1, {{0, 0, 3}, {0, 0, 5}}}, {2, {{0, 0, 7}}}};
        theAtt.GhostSoulForges.assign(10, {});
        // The soul below, of type 7 and Quality 2, reads entry 10 at level 1 and entry 19 at level
        // 10.
        theAtt.GhostSoulForges[7].values[10] = 30;
        theAtt.GhostSoulForges[7].values[19] = 90;
        theAtt.GhostSoulExps.assign(3, {});
        // Experience needed for levels 1 to 10: 25 lies between 20 and 30 and so gives level 3.
        theAtt.GhostSoulExps[2].values = {0, 10, 20, 30, 40, 50, 60, 70, 80, 90};
    }

    static std::shared_ptr<QVGoods> goods(uint32_t id, int stack = 1, const char* xml = "") {
        // A stack of -1 turns into 4294967295 here, which the sorting test uses as an oversized
        // stack.
        return QVGoods::make(GoodsNetDefine{id, 0, uint32_t(stack), xml});
    }
    static void fill(QVWallet& wallet, std::vector<std::shared_ptr<QVGoods>> contents) {
        // The wallet is emptied first because ResizeSlot refuses a size that would lose goods, and
        // resized before the loop because SwapItem rejects slots beyond the count.
        wallet.DelAllItem();
        wallet.ResizeSlot(unsigned(contents.size()));
        for (size_t slot = 0; slot < contents.size(); ++slot)
            wallet.SwapItem(slot, contents[slot], WalletSynch_Bulk);
    }
    /** Item and stack of each slot. */
    static std::string contents(const QVWallet& wallet) {
        std::string text;
        for (int slot = 0; slot < wallet.get_SlotCount(); ++slot) {
            const auto lies = wallet[size_t(slot)];
            if (lies) EXPECT_EQ(int(lies->PacketSlot), slot);
            text += lies ? std::to_string(lies->Attribute->ID) + ":" +
                               std::to_string(lies->StackDurable) + " "
                         : "- ";
        }
        return text;
    }

    DataFiles files;
    QVWallet bag{nullptr, Wallet_Backpack};
};

TEST_F(GoodsTest, AreMadeFromItems) {
    EXPECT_EQ(QVGoods::make(99u), nullptr);
    const auto blade = QVGoods::make(uint32_t(kBlade));
    EXPECT_EQ(blade->get_Durable(), 50);
    EXPECT_EQ(blade->get_Stack(), 1);
    EXPECT_EQ(blade->get_GemHoleCount(), 1);
    EXPECT_EQ(blade->PacketWallet, Wallet_None);
    EXPECT_EQ(QVGoods::make(guid(kPotion))->get_Stack(), 1);

    std::vector<int> stacks;
    // 25 potions are split by the stack limit of 10 into 10, 10 and 5. The unknown item is left
    // out, and two blades become two goods, as they don't stack.
    for (const auto& made : QVGoods::make({{guid(kPotion), 25}, {guid(99), 3}, {guid(kBlade), 2}}))
        stacks.push_back(made->get_Stack());
    EXPECT_THAT(stacks, ElementsAre(10, 10, 5, 1, 1));
}

TEST_F(GoodsTest, ReadTheirImprovements) {
    const std::string ruby = _Guid2StringA(guid(kRuby)).c_str();
    // The list has an empty first place, the ruby in the second and more places than the two of
    // InlaySlotCount; the surplus is cut off. Forge level 2 makes the value 10 + 5.
    const auto blade = goods(kBlade, 50, ("<g Forge='2' Gems=';" + ruby + ";;;'/>").c_str());
    EXPECT_EQ(blade->getValue().value, 15);
    EXPECT_EQ(blade->ForgeBD.Get(BattleData_MagicDamage).value, 5) << "like the physical damage";
    ASSERT_EQ(blade->Gems.size(), 2u) << "as many as the item can have";
    EXPECT_FALSE(blade->Gems[0]);
    EXPECT_EQ(blade->InlayGemBD.Get(BattleData_MagicDamage).value, 4);
    EXPECT_EQ(goods(kRobe, 1, "<g Forge='1'/>")->getValue(), (BattleData::Pair{0, 27}));
    EXPECT_EQ(goods(kBlade, 1, "<g Forge='9'/>")->getValue().value, 10) << "no such step";
    EXPECT_EQ(goods(kBlade, 1, "<g Forge=")->get_ForgeLev(), 0u);

    const auto offer = goods(kTea, 1, "<g Money='5' MoneyT='1' MoneyO='9' InBuy='true'/>");
    EXPECT_EQ(offer->MoneyT, Money_Ingots);
    EXPECT_TRUE(offer->InBuy);
    EXPECT_EQ(goods(kTea, 1, "<g MoneyT='1'/>")->MoneyT, Money_Paper) << "not on offer";

    const auto soul = goods(kSoul, 1, "<g GhostSoulAttType='7' GhostSoulLv='0'/>");
    // Level 0 in the record is raised to 1, the lowest level.
    EXPECT_EQ(soul->GhostSoulLv, 1u);
    EXPECT_EQ(soul->GhostSoulBD.Get(BattleData_Strenth).value, 30);
    soul->add_GhostExp(25);
    EXPECT_EQ(soul->GhostSoulLv, 3u);
    // Experience stops at 90, the last entry of the table, however much is added, and the level at
    // 10.
    soul->add_GhostExp(UINT32_MAX / 2);
    EXPECT_EQ(soul->GhostSoulLv, 10u);
    EXPECT_EQ(soul->GhostExp, 90u);
    EXPECT_EQ(soul->GhostSoulBD.Get(BattleData_Strenth).value, 90);
    soul->add_GhostExp(1);
    EXPECT_EQ(soul->GhostExp, 90u);
}

TEST_F(GoodsTest, NeedFreeSlotsOrStacks) {
    fill(bag, {goods(kPotion, 7), goods(kBlade)});
    EXPECT_EQ(bag.TestMergeItem(uint32_t(kPotion), 3), 0);
    // A shortage is reported as 1 plus the number that still fits: 3 potions join the stack of 7,
    // whereas no blade fits. 0 means enough room, -1 an unknown item.
    EXPECT_EQ(bag.TestMergeItem(uint32_t(kPotion), 4), 1 + 3);
    EXPECT_EQ(bag.TestMergeItem(uint32_t(kBlade), 1), 1);
    EXPECT_EQ(bag.TestMergeItem(99u, 1), -1);
    // Counts missing slots. Of 21 potions 3 join the stack and 18 need two slots, the blades need
    // two more; the ruby belongs to another wallet and doesn't count.
    EXPECT_EQ(bag.TestAddItem({{guid(kPotion), 21}, {guid(kBlade), 2}, {guid(kRuby), 1}}), 4);
    bag.AddSlot(1);
    EXPECT_EQ(bag.TestMergeItem(uint32_t(kBlade), 5), 0) << "one free slot is enough";
    EXPECT_EQ(bag.TestAddItem({{guid(kPotion), 21}}), 1);
    EXPECT_EQ(bag.NumOfItem(uint32_t(kPotion)), 7);
    EXPECT_EQ(bag.FindFirstSlot(guid(kBlade)), 1);

    bag.SetDefaultBackpack(3);
    EXPECT_TRUE(bag.TestAddBackpack(40));
    EXPECT_FALSE(bag.TestAddBackpack(41));
    EXPECT_FALSE(bag.TestAddBackpack(0));
    // Added to the present 3 slots in 32 bits, this number would wrap round to 2 and look small.
    EXPECT_FALSE(bag.TestAddBackpack(UINT32_MAX));
}

TEST_F(GoodsTest, AreSortedAndMerged) {
    fill(bag, {goods(kPotion, 3), nullptr, goods(kBlade), goods(kPotion, 8), goods(kTea, 2)});
    bag.SortAndMerge();
    // 3 + 8 potions become 10 and 1, and the empty slot moves to the end.
    EXPECT_EQ(contents(bag), "6:2 3:10 3:1 1:1 - ");
    EXPECT_FALSE(bag.ResizeSlot(3));
    EXPECT_TRUE(bag.ResizeSlot(4));

    fill(bag, {goods(kPotion, 4), goods(kPotion, 5), goods(kBlade)});
    bag.SortAndMerge();
    EXPECT_EQ(contents(bag), "3:9 1:1 - ");
    bag.SetItemStackDurable(0, 2);
    // Each pair names an old slot and its new stack, and its place in the list is the new slot.
    // Slot 0 is used up by the second pair, so the third is ignored, like slot 9, which doesn't
    // exist.
    bag.ReOrder({{1, 50}, {0, 1}, {0, 7}, {9, 9}});
    EXPECT_EQ(contents(bag), "1:50 3:1 - ") << "no goods are duplicated";
    EXPECT_EQ(bag.get_NumItemSlot(), 2);
    EXPECT_EQ(bag.RemoveSlot(0)->Attribute->ID, kBlade);
    // RemoveSlot closes the gap, so the potion moves up to slot 0.
    EXPECT_EQ(contents(bag), "3:1 - - ");

    fill(bag, {goods(kPotion, -1), goods(kPotion, -1), goods(kPotion, 3)});
    EXPECT_EQ(bag.NumOfItem(uint32_t(kPotion)), INT32_MAX);
    bag.SortAndMerge();
    EXPECT_EQ(contents(bag), "3:2147483647 3:2147483647 3:3 ")
        << "oversized stacks are not changed";

    // In a worn wallet the slot says where a thing is worn, so sorting leaves the goods in place
    // and RemoveSlot refuses to shift them.
    QVWallet worn(nullptr, Wallet_Worn);
    fill(worn, {nullptr, goods(kRobe), goods(kBlade)});
    worn.SortAndMerge();
    EXPECT_EQ(contents(worn), "- 2:1 1:1 ");
    EXPECT_EQ(worn.RemoveSlot(1), nullptr);
    EXPECT_FALSE(worn.ResizeSlot(2)) << "the blade would be lost";
}

TEST_F(GoodsTest, ReportChangesToTheirListeners) {
    std::string told;
    const auto token =
        bag.WalletChanged.subscribe([&](QVWallet*, WalletEvent event, int value, auto) {
            told += std::to_string(event) + ":" + std::to_string(value) + " ";
        });
    const auto says = [&] { return std::exchange(told, ""); };

    bag.ResizeSlot(3);
    EXPECT_EQ(says(), "0:3 ");
    EXPECT_FALSE(bag.ResizeSlot(UINT32_MAX));
    bag.SwapItem(1, goods(kTea), WalletSynch_Bulk);
    EXPECT_EQ(says(), "");
    // SwapItem returns what lay in the slot before, here the single tea. For slot 3 below, which
    // doesn't exist, it hands back the goods it was given.
    EXPECT_EQ(bag.SwapItem(1, goods(kTea, 5), WalletSynch_Single)->get_Stack(), 1);
    EXPECT_FALSE(bag.PlaceItem(1, goods(kTea)));
    EXPECT_TRUE(bag.PlaceItem(2, goods(kTea)));
    EXPECT_EQ(says(), "1:1 1:2 ");
    const auto outside = goods(kTea);
    EXPECT_EQ(bag.SwapItem(3, outside, WalletSynch_Single), outside);
    EXPECT_FALSE(bag.SetItemStackDurable(0, 1));
    bag.DelSlot(0);
    bag.InfoItemStackChg(3, 1, ValueChangedEvent(0));
    EXPECT_EQ(says(), "") << "invalid slots are ignored";
    bag.InfoItemStackChg(2, 7, ValueChangedEvent(0));
    bag.DelSlot(1);
    bag.DelAllItem();
    bag.Clear();
    // A stack change packs slot and amount into one number: 2 * 256 + 7 = 519. Then come the
    // emptied slot 1, -1 for the whole wallet and the event of Clear, after which nobody is told
    // any more.
    EXPECT_EQ(says(), "3:519 1:1 1:-1 2:0 ");
    bag.ResizeSlot(1);
    EXPECT_EQ(says(), "") << "the listeners were removed";
}

} // namespace

TEST_F(GoodsTest, DressTheirWearer) {
    const REF<HeroAttribute> smith(new HeroAttribute);
    smith->Action = "act/smith.act";
    QVPlayerUnit hero;
    hero.Initialize(1, smith.get());
    const auto worn = std::make_shared<QVWallet>(&hero, Wallet_Worn);
    worn->ResizeSlot(4);
    hero.set_Wallet(Wallet_Worn, worn);
    worn->SwapItem(QVEquipableUnit::kExteriorSlot, goods(kRobe), WalletSynch_Bulk);
    EXPECT_EQ(DressedFigure(hero), "act/smith.act") << "nobody painted him in silk";
    // The * in the robe's ActFile stands for the wearer's own figure. The file turns up after the
    // first query, so its absence must not be remembered.
    files.texts["act/smith_silk.act"] = "<actions/>";
    EXPECT_EQ(DressedFigure(hero), "act/smith_silk.act");
    worn->DelSlot(QVEquipableUnit::kExteriorSlot);
    EXPECT_EQ(DressedFigure(hero), "act/smith.act");
    files.texts["act/smith_hat.act"] = "<actions/>";
    // The tea has no ActFile: whatever fills this slot gives the figure its hat.
    worn->SwapItem(kHatSlot, goods(kTea), WalletSynch_Bulk);
    EXPECT_EQ(DressedFigure(hero), "act/smith_hat.act");
    files.texts["head/smith_hat.png"] = "a picture";
    EXPECT_EQ(DressedPicture(hero, "head/smith.png"), "head/smith_hat.png");
    EXPECT_EQ(DressedPicture(hero, "portrait/smith_laughs.png"), "portrait/smith_laughs.png")
        << "nobody painted him laughing under a hat";
}
