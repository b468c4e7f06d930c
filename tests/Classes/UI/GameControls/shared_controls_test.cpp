// Tests of the controls that many dialogs share: the hero's team, other players, gifts and chat.

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/long_text_layer.h"
#include "Classes/UI/GameControls/actions_plate.h"
#include "Classes/UI/GameControls/buddy_icon_ctl.h"
#include "Classes/UI/GameControls/chat_line.h"
#include "Classes/UI/GameControls/face.h"
#include "Classes/UI/GameControls/gift_grid.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/known_head.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/UI/GameControls/player_actions.h"
#include "Classes/UI/GameControls/unit_column.h"
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/purchase.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/subject/friends_subject.h"
#include "engine/sprite.h"
#include "engine/text_layout.h"
#include "tests/Classes/UI/GameControls/things_stage.h"

using namespace Hollowmere;
using pane::Node;

namespace {

// A fixture with the hero at place 0 of the team and three companions at places 1 to 3.
class SharedControls : public ThingsStage {
protected:
    SharedControls() {
        QVSubjectFactory::RegisterAllFactory();
        hero = takeHero();
        for (uint32_t place : {0, 1, 2}) hire(place);
        // The result is dropped: reading the requests also empties their record, so a test's first
        // asked() holds only what the test itself caused.
        asked();
    }
    void hire(uint32_t place) {
        const auto buddy = QVBuddyUnit::make();
        buddy->Initialize(hero, buddyRecord(place));
        hero->Buddy_Add__(buddy, false);
    }
    // The anchor moves to the lower left corner, so place means that corner. A size without a
    // width, such as {}, keeps the size of the layout.
    Node* view(const char* common, pane::Vec2 place, pane::Size size) {
        Node* made = UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName(common, stage);
        EXPECT_TRUE(made) << common;
        made->setAnchor({0, 0});
        made->setPosition(place);
        if (size.width > 0) made->setContentSize(size);
        return made;
    }
    // Each report adds the unit's RankId and a blank to heard, so choosing 2 and then 0 reads as
    // "2 0 ".
    UnitColumn* column() {
        auto* made = make<UnitColumn>("unit_column", {40, 100});
        made->UnitChosen += [this](const UnitColumn::Unit& unit) {
            heard += unit ? std::to_string(unit->RankId) + " " : "nobody ";
        };
        return made;
    }
    // Joins the tags in the order of the list. A tag is the unit's place in the team, so the text
    // shows how the column has sorted them.
    static std::string listed(const UnitColumn& units) {
        std::string tags;
        for (unsigned i = 0; i < units.getUnitCounts(); ++i)
            tags += std::to_string(units.getUnit(i)->tag()) + " ";
        return tags;
    }
    // Empties heard while returning it, so each expectation covers just the reports since the
    // previous call.
    std::string told() { return std::exchange(heard, ""); }

    std::string heard;
};

TEST_F(SharedControls, UnitsInTheFormationAreListedFirst) {
    const auto formations = heroSubject<QVFormationSubject>();
    ASSERT_TRUE(formations);
    formations->AutoJoinBattleSlot(2);
    UnitColumn* units = column();
    units->choose(2);
    EXPECT_EQ(listed(*units), "0 2 1 3 ");
    EXPECT_EQ(told(), "2 ");
    EXPECT_TRUE(units->getUnit(1)->childByTag(13)->visible()) << "stands in the formation";
    EXPECT_FALSE(units->getUnit(2)->childByTag(13)->visible());

    surface.frames(2);
    tap(units->getUnitByTag(1));
    tap(units->getUnitByTag(1));
    EXPECT_EQ(told(), "1 ") << "once";
    EXPECT_EQ(units->unit(), hero->get_EquipableUnit(1));

    units->leaveOut(hero->get_EquipableUnit(1));
    EXPECT_EQ(listed(*units), "0 2 3 ");
    units->leaveOut(nullptr);
    // Companions 2 and 3 take places 1 and 2. Leaving out the selected unit and then firing him
    // give one report in all, of the hero who is selected instead.
    hero->Buddy_Fire(1);
    EXPECT_EQ(listed(*units), "0 1 2 ") << "the following units moved up";
    EXPECT_EQ(told(), "0 ");
    // The hero is selected already, yet choose() reports him again, while the second tap on a
    // selected unit above stays silent.
    units->choose(7);
    EXPECT_EQ(told(), "0 ") << "an invalid unit selects the first one";

    units->choose(2);
    const auto chosen = units->unit();
    // The selection follows the unit and not the place: he moves from 2 to 1, so chosen() changes
    // while unit() does not. The single report comes from choose().
    hero->Buddy_Fire(1);
    EXPECT_EQ(units->unit(), chosen);
    EXPECT_EQ(units->chosen(), 1);
    EXPECT_EQ(told(), "2 ") << "nothing has changed for him";
}

TEST_F(SharedControls, OnlyKnownPlayersHaveAFace) {
    EXPECT_FALSE(knownHead(hero->get_Name()).IsEmpty());
    EXPECT_TRUE(knownHead("听雨").IsEmpty());
    // The shift binds tighter than the bitwise or, so only the sex moves up and the profession
    // keeps the low four bits.
    const uint8_t look = Profession_SpiritShadow | Sexuality_Female << 4;
    heroSubject<QVSocietySubject>()->AddSociety("听雨", {.look = look});
    EXPECT_FALSE(knownHead("听雨").IsEmpty());
    // The name given to Face::of is what makes this player known; nothing adds him to the society.
    showFace(pane::Sprite::create(knownHead(hero->get_Name())), Face::of(look, "小满"));
    EXPECT_FALSE(knownHead("小满").IsEmpty()) << "a dialog has shown him";
}

TEST_F(SharedControls, ActionsConcernTheSelectedPlayer) {
    struct Bar : PlayerActions {
        using PlayerActions::btnBefriend, PlayerActions::btnLook;
    };
    // This reference keeps the bar alive while it has no parent, as after the last call, when
    // parent() is still read.
    const pane::Own<Bar> bar = pane::pooled<Bar>();
    bar->btnLook(nullptr);
    EXPECT_EQ(asked(), "") << "no player is selected";
    Node *first = view("board", {300, 500}, {400, 100}),
         *second = view("board", {300, 300}, {400, 100});
    bar->openBeside(*first, "听雨");
    bar->btnLook(nullptr);
    bar->btnBefriend(nullptr);
    Purchase::Answered();
    blockPlayer(bar->player());
    EXPECT_EQ(asked(), "Player AddFriend AddToBlackList ");
    const auto society = heroSubject<QVSocietySubject>();
    ASSERT_TRUE(society);
    society->AddSociety("听雨", {.flags = SocietyAttribute::kFriend});
    bar->btnBefriend(nullptr);
    EXPECT_EQ(asked(), "") << "a friend already";
    // Counts from 1 because one friend exists already; the kMostFriends - 1 new ones fill the list
    // exactly.
    for (int i = 1; i < QVSocietySubject::kMostFriends; ++i)
        society->AddSociety(std::to_string(i).c_str(), {.flags = SocietyAttribute::kFriend});
    befriendPlayer("小满");
    EXPECT_EQ(asked(), "") << "there is no room";
    // The bar moves for another node and player, and closes for the same pair.
    bar->openBeside(*second, "小满");
    EXPECT_EQ(bar->parent(), second);
    EXPECT_EQ(bar->player(), "小满");
    bar->openBeside(*second, "小满");
    EXPECT_FALSE(bar->parent()) << "a second tap closes it";
}

TEST_F(SharedControls, MessagesAreSplitIntoLines) {
    const ChatFont font{"font/default.ttf", 22, 400};
    const std::string text = "灯火照亮了山谷里的每一条小路，也照亮了回家的人。今夜谁还在守灯？";
    const auto lines = MsgUnitCtl::cut({"【世界】", text.c_str(), "听雨", 0, kChatColors[0]}, font);
    // If a full-width character takes 22 units, 18 of them fit into 400, and the 36 characters of
    // channel and text would just fill two lines. The blanks for the seal make a third necessary.
    ASSERT_EQ(lines.size(), 3u);
    std::string whole;
    for (const MsgUnitCtl* line : lines) {
        whole += line->text();
        EXPECT_LE(pane::measureText(line->text(), font.name, font.size).width, font.width);
    }
    std::erase(whole, ' '); // the room for the seal
    EXPECT_EQ(whole, "【世界】" + text);
    EXPECT_EQ(lines[0]->ownerName(), "听雨");
    EXPECT_TRUE(lines[1]->ownerName().IsEmpty());
    EXPECT_TRUE(MsgUnitCtl::cut({}, font).empty());
}

TEST_F(SharedControls, Picture) {
    view("view_court", {0, -120}, {});
    view("garland", {-40, 584}, {});
    view("garland", {600, 584}, {});
    view("veil", {160, 40}, {620, 560});
    column()->choose(1);
    const char* names[] = {"听雨", "提灯人", "小满"};
    for (int row = 0; row < 3; ++row) {
        const float y = 450 - float(row) * 132;
        view("board", {180, y}, {580, 122});
        auto* head = view("face_ring", {270, y + 5}, {});
        auto* portrait = pane::Sprite::create();
        stage->addChild(portrait);
        portrait->setAnchor({0.5f, 0.5f});
        portrait->setPosition(head->position() + pane::Vec2{56, 56});
        showFace(portrait, Face::of(row + 1 + (1 + row % 2) * 16), row < 2);
        // The ring was added before the portrait and would lie under it, so it is raised.
        stage->reorderChild(head, 1);
        view(("medal_" + std::to_string(row + 1)).c_str(), {190, y + 20}, {});
        make<CTTFLabel>("label_value", {450, y + 60})->setText(names[row]);
    }
    playStamp(view("stamp_taken", {620, 450}, {}));
    Node* look = view("action_look", {}, {});
    Node* talk = view("action_talk", {}, {});
    Node* befriend = view("action_befriend", {}, {});
    Node* fight = view("action_fight", {}, {});
    // The card ends at x 1100, which leaves 180 of the 1280 units at its right, too few for the
    // buttons.
    auto* card = view("veil", {900, 300}, {200, 260});
    placeActions(*card, "听雨", {look, talk, befriend, fight});
    view("scroll", {820, 40}, {420, 190});
    auto* grid =
        CommonGrid::createWithData({.rows = 1, .columns = 4, .unitSize = {80, 80}, .columnGap = 8});
    stage->addChild(grid);
    grid->setPosition({860, 100});
    {
        // The helper is gone before the units are counted and drawn, so the icons must belong to
        // the grid.
        GiftGrid gifts(grid, stage);
        gifts.add(ValueIcon_GoldIngots, 300);
        gifts.add(&item(kGem), 3);
        gifts.add(&item(kCake), 12);
        gifts.add(buddyRecord(0));
        // The cast picks the overload for companions. A null record is refused and takes up no
        // cell, hence four units below.
        EXPECT_FALSE(gifts.add(static_cast<BuddyAttribute*>(nullptr)));
    }
    EXPECT_EQ(grid->units().size(), 4u);
    surface.untilLoaded();
    surface.frames(90);
    std::filesystem::create_directories("pictures");
    EXPECT_TRUE(surface.save("pictures/shared_controls.png"));
    EXPECT_GT(talk->position().x, look->position().x + look->contentSize().width);
    EXPECT_EQ(befriend->position().x, look->position().x);
    for (Node* button : {look, talk, befriend, fight})
        EXPECT_LT(button->position().x + button->contentSize().width / 2, card->position().x)
            << "at the left of the card, because there is no room at its right";
}

} // namespace
