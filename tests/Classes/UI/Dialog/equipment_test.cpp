/*
 * Opens the equipment dialog, the backpack and their neighbours for a hero with hired buddies, and
 * checks whose things they show. That choice lives in hero->curEquipUnitIndex, where 0 is the hero
 * and other values are the RankId of a buddy; pages, suggestions and the forge change it, and so
 * does dismissing a buddy. The tests change the hero directly or press a button, let a few frames
 * pass where needed, then read the controls or asked(), which the fixture has emptied.
 */
#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Dialog/can_do/growth_ways.h"
#include "Classes/UI/Dialog/equipment/buddy_equip_unit_layer.h"
#include "Classes/UI/Dialog/equipment/equip_layer.h"
#include "Classes/UI/Dialog/equipment/kitbag_layer.h"
#include "Classes/UI/Dialog/equipment/role_att_layer.h"
#include "Classes/UI/Dialog/forging/equipment_forge_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/training/buddy_train_layer.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/UI/GameControls/unit_column.h"
#include "Classes/application/down_file_manager.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/dressed_figure.h"
#include "Classes/unit/player_unit.h"
#include "engine/menu.h"
#include "tests/Classes/UI/Dialog/main_display.h"
#include "tests/Classes/unit/hero_stage.h"

using namespace Hollowmere;
using testing::ElementsAre;

namespace {

class EquipmentTest : public HeroStage {
protected:
    EquipmentTest() : HeroStage(1280, 720) {
        QVSubjectFactory::RegisterAllFactory();
        hero = takeHero();
        display = createMainDisplay(scene);
        surface.frames(3);
        asked();
    }

    // The place selects the record, not the rank, so a buddy hired later can have a lower place.
    std::shared_ptr<QVBuddyUnit> hire(uint32_t place) {
        const auto buddy = QVBuddyUnit::make();
        EXPECT_TRUE(buddy->Initialize(hero, buddyRecord(place)));
        EXPECT_TRUE(hero->Buddy_Add__(buddy, false));
        return buddy;
    }
    void openBag() {
        display->openEquipKitbagDialog();
        surface.frames(3);
    }
    template <class Dialog>
    static CommonPageScroll& pagesOf(Dialog* dialog, int tag) {
        return *NodeUtil::getDeepChildByTag<CommonPageScroll>(dialog, tag);
    }
    CommonPageScroll& pages() { return pagesOf(display->getEquipLayer(true), 10105); }
    CommonPageScroll& cells() { return pagesOf(display->getKitbagLayer(true), 10210); }
    static BuddyEquipUnitLayer* page(CommonPageScroll& all, unsigned place) {
        return dynamic_cast<BuddyEquipUnitLayer*>(all.getPage(place));
    }
    std::vector<std::string> names(CommonPageScroll& all) {
        std::vector<std::string> found;
        for (unsigned i = 0; i < all.getPageCounts(); ++i)
            found.push_back(textIn(all.getPage(i), 101001));
        return found;
    }
    // Writes the cells as runs: the index where a run begins, then o for open or x for locked, and
    // at the end the number of cells. Three open cells before two locked ones give 0o3x5.
    std::string lockedCells() {
        std::string marks;
        for (unsigned i = 0; i < cells().getUnitCounts(); ++i) {
            const pane::Node* lock = cells().getUnit(i)->childByTag(4);
            const bool locked = lock && lock->visible();
            if (marks.empty() || (marks.back() == 'x') != locked)
                marks += std::to_string(i) + (locked ? "x" : "o");
        }
        return marks + std::to_string(cells().getUnitCounts());
    }
    void press(pane::Node* dialog, int tag) {
        NodeUtil::getDeepChildByTag<pane::MenuItem>(dialog, tag)->activate();
        surface.frames(1);
    }

    CMainGameLayer* display;
};

TEST_F(EquipmentTest, ShowsTheTeamInOrder) {
    // The declarators run from left to right, so second is hired before first. The pages
    // nevertheless put the fighter of the formation after the hero, and then first before second,
    // so the order of hiring doesn't decide.
    const auto second = hire(1), first = hire(0), fighter = hire(2);
    hero->get_Formation()->AutoJoinBattleSlot(unsigned(fighter->RankId));
    openBag();
    const std::string heroName = hero->get_Name().c_str();
    const auto name = [](const auto& buddy) { return std::string(buddy->get_Name()); };
    EXPECT_THAT(names(pages()), ElementsAre(heroName, name(fighter), name(first), name(second)));
    EXPECT_TRUE(NodeUtil::getDeepChildByTag(page(pages(), 1), 992)->visible());
    EXPECT_FALSE(NodeUtil::getDeepChildByTag(page(pages(), 2), 992)->visible());

    pages().setChoosedPageIndex(2, true, true);
    // A page index and a RankId are different numbers; the dialog has to translate the chosen page
    // into the rank of its buddy.
    EXPECT_EQ(hero->curEquipUnitIndex, unsigned(first->RankId));
    display->getKitbagLayer(true)->closeWithPartner();
    EXPECT_FALSE(display->hasOpenDialogs());
    openBag();
    EXPECT_EQ(pages().getChoosedPageIndex(), 2u) << "the page of the same buddy";
    display->openRoleAttDialog();
    surface.frames(3);
    EXPECT_EQ(pages().getChoosedPageIndex(), 2u) << "beside the statistics, too";
    openBag();
    EXPECT_EQ(pages().getChoosedPageIndex(), 2u);

    // The new page is added at the end while the dialog is open, and the choice stays where it
    // was.
    const auto newcomer = hire(3);
    EXPECT_EQ(names(pages()).back(), name(newcomer));
    EXPECT_EQ(hero->curEquipUnitIndex, unsigned(first->RankId)) << "he may come late";
    hero->Buddy_Fire(unsigned(first->RankId));
    EXPECT_THAT(names(pages()), ElementsAre(heroName, name(fighter), name(second), name(newcomer)));
}

TEST_F(EquipmentTest, AWayToGrowthLeadsToWhomItConcerns) {
    constexpr uint32_t kBell = 2001, kSoul = 4001;
    const auto fighter = hire(0);
    hero->get_Formation()->AutoJoinBattleSlot(unsigned(fighter->RankId));
    hero->set_Level(50);
    // The hero wears something in each of these slots and needs nothing himself, so the bell in
    // the bag is of use only to the fighter.
    for (size_t slot = EquipSlot_FirstMagic; slot <= EquipSlot_LastGhostSoul; ++slot)
        hero->get_Wallet(Wallet_Worn)
            ->PlaceItem(slot, QVGoods::make(slot <= EquipSlot_LastMagic ? kBell : kSoul));
    hero->get_Wallet(Wallet_MagicEquipment)->PlaceItem(0, QVGoods::make(kBell));
    // The ways are found anew at each call, since they depend on the levels at that moment.
    const auto ways = [] {
        auto found = FindGrowthWays();
        std::erase_if(found, [](const GrowthWay& way) {
            return way.feature != Feature::MagicEquipment && way.feature != Feature::GhostSouls;
        });
        return found;
    };
    EXPECT_TRUE(ways().empty()) << "his level allows neither";
    fighter->set_Level(50);
    ASSERT_EQ(ways().size(), 2u);
    for (const GrowthWay& way : ways()) {
        // Each round starts from the hero, so that the way itself has to choose the fighter.
        hero->curEquipUnitIndex = 0;
        way.open(*display, way.unit);
        for (uint32_t file = 1; file < 5; ++file) // one has the hours of the souls
            application.get_DownFileManager()->DownFileFinished(file, false);
        surface.frames(3);
        EXPECT_EQ(int(hero->curEquipUnitIndex), fighter->RankId) << way.name;
    }
}

TEST_F(EquipmentTest, ACeremonyIsSuggestedForWhoFallsBehind) {
    for (auto& building : hero->get_Home()->Buildings) building.Level = 45;
    const auto strong = hire(0), weak = hire(1);
    hero->set_Level(50);
    strong->set_Level(50);
    for (const auto& buddy : {strong, weak})
        hero->get_Formation()->AutoJoinBattleSlot(unsigned(buddy->RankId));
    const auto ceremonies = [] {
        auto found = FindGrowthWays();
        std::erase_if(found, [](const GrowthWay& way) { return way.feature != Feature::Home; });
        return found;
    };
    // Only weak was not raised to 50, so the one suggestion has to be for him.
    ASSERT_EQ(ceremonies().size(), 1u);
    ceremonies()[0].open(*display, ceremonies()[0].unit);
    surface.frames(3);
    EXPECT_EQ(
        NodeUtil::getDeepChildByTag<UnitColumn>(display->getBuddyTrainLayer(true), 23014)->chosen(),
        weak->RankId);
    // The record with place 0 is that of strong. While he is in training, the suggestion for weak
    // goes too.
    hero->get_Home()->Training = {.Buddy = buddyRecord(0)->Guid, .Minutes = 60};
    EXPECT_TRUE(ceremonies().empty()) << "nobody else can begin";
}

TEST_F(EquipmentTest, ShowsAnotherUnitWhenItsBuddyIsDismissed) {
    for (uint32_t place : {0, 1}) hire(place);
    hero->curEquipUnitIndex = 2;
    // The buddies have ranks 1 and 2. Without the first, the other moves to 1 and the choice goes
    // from 2 to 1. Dismissing that one as well leaves only the hero, 0.
    hero->Buddy_Fire(1);
    EXPECT_EQ(hero->curEquipUnitIndex, 1u);
    hero->Buddy_Fire(1);
    EXPECT_EQ(hero->curEquipUnitIndex, 0u);
}

TEST_F(EquipmentTest, ShowsWornItems) {
    constexpr uint32_t kHat = 1051;
    openBag();
    auto* own = page(pages(), 0);
    auto* icon = NodeUtil::getDeepChildByTag<ItemIconCtl>(own, 101013);
    const std::string life = textIn(own, 101022);
    const auto hat = QVGoods::make(kHat);
    hero->get_Wallet(Wallet_Worn)->SwapItem(kHatSlot, hat, WalletSynch_Single);
    EXPECT_EQ(icon->goods(), hat);
    // The first number is added, the second counts in thousandths, so 500 means half as much
    // again. A life of 200 becomes (3,000,000 + 200) * 3 / 2 = 4,500,300.
    hero->get_BattleAttribute()->BD.Add(BattleData_MaxLife, {3'000'000, 500});
    own->updateDatas();
    EXPECT_EQ(textIn(own, 101022), std::to_string((3'000'000 + atoi(life.c_str())) * 3 / 2));
}

TEST_F(EquipmentTest, TheBagBesideAShopIsForTheHeroAtFirst) {
    hire(0);
    hero->curEquipUnitIndex = 1;
    // The shop starts with the hero in place of the buddy chosen before. The forge on top chooses
    // 1 for itself, and when it closes, the choice of 0 comes back with the shop.
    display->openShopKitbagDialog(nullptr);
    EXPECT_EQ(hero->curEquipUnitIndex, 0u);
    display->openEquipForgeDialg(1);
    EXPECT_EQ(hero->curEquipUnitIndex, 1u);
    display->popTopmostUI(display->getEquipForgeLayer(true));
    EXPECT_EQ(hero->curEquipUnitIndex, 0u) << "it appears again";
}

TEST_F(EquipmentTest, AHiddenPageChoosesNobody) {
    hire(0);
    openBag();
    display->openEquipForgeDialg(1);
    // The change reaches the pages of the bag while they lie under the forge. The page chosen
    // there is the hero's, and it must not overwrite the choice of the forge.
    hero->Buddy_Modify(1);
    EXPECT_EQ(hero->curEquipUnitIndex, 1u) << "the one who is chosen in the forge";
}

TEST_F(EquipmentTest, AsksBeforeABuddyIsDismissed) {
    hire(0);
    openBag();
    // The hero can't dismiss himself, so his own page hides this button.
    EXPECT_FALSE(NodeUtil::getDeepChildByTag(page(pages(), 0), 101009)->visible());
    asked();
    press(page(pages(), 1), 101009);
    // Answer 2 declines, and nothing is requested; the default answer further down confirms.
    EXPECT_THAT(answer(2), testing::HasSubstr("确定要解雇"));
    EXPECT_EQ(asked(), "");
    press(page(pages(), 1), 101009);
    answer();
    EXPECT_EQ(asked(), "FireBuddy ");
}

TEST_F(EquipmentTest, TheEquipmentOfOtherPlayersHasNoActions) {
    const auto player = std::make_shared<QVPlayerUnit>();
    ASSERT_TRUE(player->Initialize(8, "听雨", Profession_EarthFiend, Sexuality_Male, 12));
    player->Buddies.push_back(QVBuddyUnit::make());
    ASSERT_TRUE(player->Buddies[0]->Initialize(buddyRecord(0), 5));
    display->ViewedPlayer = player;
    display->openTargetDialog();
    auto& shown = pagesOf(display->getTargetEquipLayer(true), 10105);
    EXPECT_THAT(names(shown), ElementsAre("听雨", std::string(buddyRecord(0)->Name)));
    // The page of the player and that of his buddy must both have the buttons 101006 to 101009
    // disabled.
    for (unsigned place : {0u, 1u})
        for (int tag = 101006; tag <= 101009; ++tag)
            EXPECT_FALSE(
                NodeUtil::getDeepChildByTag<pane::MenuItem>(page(shown, place), tag)->enabled());
    display->getRoleAttLayer(true)->closeWithPartner();
    EXPECT_FALSE(display->hasOpenDialogs());
}

TEST_F(EquipmentTest, TheBackpackClosesWithTheDialogBesideIt) {
    const auto player = std::make_shared<QVPlayerUnit>();
    ASSERT_TRUE(player->Initialize(8, "听雨", Profession_EarthFiend, Sexuality_Male, 12));
    display->ViewedPlayer = player;
    openBag();
    // Looks up the handler of the close button by name and calls it directly. True means that
    // neither the panel nor its neighbour is left.
    const auto closes = [this](SidePanel* panel) {
        (panel->*panel->getMenuSelectorFunc("btnClose"))(nullptr);
        surface.frames(1);
        return !display->hasOpenDialogs();
    };
    // An empty node covers the bag while the mode is that of the store. Taking it away must
    // restore the mode of the bag that appears again.
    pane::Node* store = pane::pooled<pane::Node>();
    application.kitbagMode = Kitbag_Store;
    display->pushFullscreenUI(store, 0);
    display->popTopmostUI(store);
    EXPECT_EQ(application.kitbagMode, Kitbag_Equipment);
    EXPECT_TRUE(closes(display->getKitbagLayer(true)));

    // Either of the two dialogs may have been opened first; what was there before must not stay
    // behind when the later pair is closed.
    openBag();
    display->openTargetDialog();
    EXPECT_TRUE(closes(display->getRoleAttLayer(true)));
    display->openTargetDialog();
    openBag();
    EXPECT_TRUE(closes(display->getKitbagLayer(true)));
}

TEST_F(EquipmentTest, ShowsALockOnSlotsThatCanBeBought) {
    const auto bag = hero->get_Wallet(Wallet_Backpack);
    const int usual = bag->get_SlotCount(), most = bag->get_MostBackpack();
    openBag();
    EXPECT_EQ(lockedCells(), "0o" + std::to_string(usual) + "x" + std::to_string(most));

    hero->ChgCurrency(Money_Ingots, 1000, ValueChanged_Silent);
    auto* last = static_cast<ItemIconCtl*>(cells().getUnit(unsigned(most - 1)));
    last->m_IconEvent();
    // Touching a locked cell leads to the page with the first locked one. With 20 open slots and
    // 16 cells to a page, that would be 20 / 16, page 1.
    EXPECT_EQ(cells().getChoosedPageIndex(), unsigned(usual) / cells().getUnitCountsPerGridPage());
    EXPECT_THAT(answer(), testing::HasSubstr("50元宝解锁5个格子"));
    EXPECT_EQ(asked(), "BuyBackpackSlots ");
    hero->Wallet_BackpackAdd(5);
    EXPECT_EQ(lockedCells(), "0o" + std::to_string(usual + 5) + "x" + std::to_string(most));

    // A bag larger than the maximum for sale shows all its slots without a lock and isn't cut
    // down. The wallet of the gems gets no extra cells for sale either.
    bag->ResizeSlot(unsigned(most + 7));
    display->getKitbagLayer()->BindWallet(bag);
    EXPECT_EQ(lockedCells(), "0o" + std::to_string(most + 7));
    EXPECT_EQ(bag->get_SlotCount(), most + 7);
    const auto gems = hero->get_Wallet(Wallet_Gems);
    display->getKitbagLayer()->BindWallet(gems);
    EXPECT_EQ(cells().getUnitCounts(), unsigned(gems->get_SlotCount()));
}

TEST_F(EquipmentTest, TheBackpackShowsChangesOfGoodsAndMoney) {
    constexpr uint32_t kCake = 5001;
    openBag();
    const auto bag = hero->get_Wallet(Wallet_Backpack);
    const auto cake = QVGoods::make(kCake);
    bag->PlaceItem(7, cake);
    EXPECT_EQ(static_cast<ItemIconCtl*>(cells().getUnit(7))->goods(), cake);
    bag->DelSlot(7);
    EXPECT_FALSE(static_cast<ItemIconCtl*>(cells().getUnit(7))->goods());

    auto* money = NodeUtil::getDeepChildByTag(display->getKitbagLayer(), 10710);
    hero->ChgCurrency(Money_Paper, 123456, ValueChanged_Silent);
    // Money is shown in units of 10,000 with the rest dropped: 123456 / 10000 = 12.
    EXPECT_EQ(textIn(money, 1), "12万");
    asked();
    (display->getKitbagLayer()->*display->getKitbagLayer()->getMenuSelectorFunc("SortBagCallback"))(
        nullptr);
    EXPECT_EQ(asked(), "SortWallet ");
}

} // namespace
