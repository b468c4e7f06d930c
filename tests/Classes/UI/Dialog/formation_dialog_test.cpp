/*
 * Plays the formation dialog with taps and drags on a test stage and compares the requests it
 * sends with the expected ones. The fixture gives a hero two buddies, opens the layer and notes
 * which slot holds the hero and which others are allowed. The dialog tests then touch slots and
 * buddies, read the requests with asked(), which also empties the record, and play the reply to a
 * join with answerJoin(). The last test needs no stage and checks only the text of the bonuses.
 */
#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Dialog/formations/formation_layer.h"
#include "Classes/UI/Dialog/formations/formation_unit_layer.h"
#include "Classes/subject/formations_subject.h"
#include "tests/Classes/UI/GameControls/things_stage.h"

using namespace Hollowmere;

namespace {

class FormationDialog : public ThingsStage {
protected:
    FormationDialog() {
        QVSubjectFactory::RegisterAllFactory();
        hero = takeHero();
        asked(); // drops the requests of new features
        for (uint32_t place : {0, 1}) {
            const auto buddy = QVBuddyUnit::make();
            buddy->Initialize(hero, buddyRecord(place));
            hero->Buddy_Add__(buddy, false);
        }
        dialog = UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<CFormationLayer>(
            CFormationLayer::kNeeds.source().c_str(), stage);
        dialog->setVisible(true);
        surface.frames(2);
        const auto formation = hero->get_Formation()->get_BattleFormation();
        id = int(formation->Attribute->ID);
        // The hero is looked for first, so his slot never lands in free. Slots that are not
        // allowed are skipped, the rest keep their ascending order. The tests index up to free[2],
        // so at least three must be found.
        for (int slot = 0; slot < 10; ++slot)
            if (formation->UnitIn(size_t(slot)) == hero)
                heroSlot = slot;
            else if (formation->IsAllowed(size_t(slot)))
                free.push_back(slot);
        asked(); // drops the first requests of the hero's features
    }

    template <class Scroll = CommonPageScroll>
    Scroll* part(int tag) {
        return NodeUtil::getDeepChildByTag<Scroll>(dialog, tag);
    }
    pane::Node* slot(int number) {
        return NodeUtil::getDeepChildByTag<CommonGrid>(part(11505)->getPage(0), 5)
            ->getUnit(unsigned(number));
    }
    void tapSlot(int number) { tap(slot(number)); }
    // The middle is measured once, so both taps hit the same point even if the first one changes
    // the grid. No frames are requested between them, as they have to count as a double tap.
    void tapTwice(int number) {
        const pane::Vec2 middle = middleOf(slot(number));
        surface.tap(middle.x, middle.y);
        surface.tap(middle.x, middle.y);
        surface.frames(30);
    }
    void tapBuddy(int unit) { tap(part(11510)->getUnitByTag(unit)); }
    void drag(pane::Node* from, pane::Node* to) {
        surface.drag(middleOf(from), middleOf(to));
        surface.frames(2);
    }
    // The second number packs the slot into the low 16 bits and the buddy above them: slot 3 with
    // buddy 1 gives 3 | 65536 = 65539.
    void answerJoin(int number, int unit) {
        receive(PacketId::JoinFormation, NetPacket_IntInt(id, number | unit << 16));
    }

    CFormationLayer* dialog;
    int id, heroSlot = 0;
    std::vector<int> free;
};

TEST_F(FormationDialog, SlotAndBuddyCanBeSelectedInEitherOrder) {
    tapBuddy(1);
    EXPECT_EQ(asked(), "");
    tapSlot(free[0]);
    EXPECT_EQ(asked(), "JoinFormation ");
    answerJoin(free[0], 1);

    tapBuddy(1);
    // This move gets no answer, so buddy 1 is still in free[0] when that slot is tapped further
    // down.
    tapSlot(free[1]);
    EXPECT_EQ(asked(), "JoinFormation ") << "a placed buddy is moved";
    tapSlot(free[2]);
    EXPECT_EQ(asked(), "") << "an empty slot";
    tapBuddy(2);
    EXPECT_EQ(asked(), "JoinFormation ");
    answerJoin(free[2], 2);

    tapSlot(free[0]);
    tapSlot(free[1]);
    EXPECT_EQ(asked(), "JoinFormation ") << "moves";
    answerJoin(free[1], 1);
    // Lets the previous tap on this slot grow old, so that only the following pair counts as a
    // double tap.
    surface.frames(60);
    tapTwice(free[1]);
    EXPECT_EQ(asked(), "LeaveFormation ");
}

TEST_F(FormationDialog, NobodyLeavesForABuddyWhileThereIsRoom) {
    tapBuddy(1);
    tapSlot(free[0]);
    answerJoin(free[0], 1);
    surface.frames(60);
    asked();
    tapSlot(free[0]);
    tapBuddy(2);
    EXPECT_EQ(asked(), "");
    tapSlot(free[1]);
    EXPECT_EQ(asked(), "JoinFormation ") << "he stays selected";
    answerJoin(free[1], 2);
    // The same slot as in the tap before, with no frames requested in between: this counts as a
    // second tap and does not choose buddy 2, so the empty slot tapped next gets nobody.
    tapSlot(free[1]);
    tapSlot(free[2]);
    EXPECT_EQ(asked(), "") << "an impatient second tap selects nobody";
}

TEST_F(FormationDialog, BuddiesCanBeDraggedIntoTheFormationAndOut) {
    pane::Node* buddy = part(11510)->getUnitByTag(1);
    tapSlot(free[1]);
    drag(buddy, part(11510)->getUnitByTag(2));
    EXPECT_EQ(asked(), "") << "the press does not fill the slot that was tapped before";
    tapBuddy(1);
    EXPECT_EQ(asked(), "") << "no slot is selected any more";
    drag(buddy, slot(free[0]));
    EXPECT_EQ(asked(), "JoinFormation ");
    answerJoin(free[0], 1);
    drag(slot(free[0]), slot(free[1]));
    EXPECT_EQ(asked(), "JoinFormation ");
    answerJoin(free[1], 1);
    drag(part(11510)->getUnitByTag(2), slot(heroSlot));
    EXPECT_EQ(tip(), "不能将主角替换下阵");
    tapSlot(free[1]);
    EXPECT_EQ(asked(), "") << "who was refused doesn't take another place";
    tapSlot(free[0]);
    EXPECT_EQ(asked(), "JoinFormation ") << "moves";
    answerJoin(free[1], 1);
    drag(slot(free[1]), buddy);
    EXPECT_EQ(asked(), "LeaveFormation ");
}

TEST_F(FormationDialog, TheHeroCannotLeaveTheFormation) {
    tapTwice(heroSlot);
    EXPECT_EQ(tip(), "主角不能下阵");
    tapBuddy(1);
    tapSlot(heroSlot);
    EXPECT_EQ(tip(), "不能将主角替换下阵");
    EXPECT_EQ(asked(), "");
    tapSlot(free[1]);
    EXPECT_EQ(asked(), "JoinFormation ");
    tapSlot(heroSlot);
    EXPECT_EQ(asked(), "") << "after the refusal, no slot is selected";
    hero->Buddy_Fire(1); // while its slot is selected
    tapSlot(free[0]);
    tapBuddy(1);
    EXPECT_EQ(asked(), "JoinFormation ");
}

TEST(FormationBonus, HasALineForEachStatistic) {
    BattleData data;
    pyx_singlebyte::XString text;
    EXPECT_FALSE(FormationUnitLayer::getBattleDataString(data, text));
    // The 100 is shown as a flat bonus and the 30 beside it is left out. Without a flat part, 50
    // becomes 5%, so the second number counts tenths of a percent.
    data.Add(BattleData_MaxLife, {100, 30});
    data.Add(BattleData_PhysicDamage, {0, 50});
    EXPECT_TRUE(FormationUnitLayer::getBattleDataString(data, text));
    EXPECT_STREQ(text, "生命 +100\n物攻 +5%");
}

} // namespace
