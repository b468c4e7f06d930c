/*
 * Drives the role creation screen through its own controls and checks the profession, figure and
 * name that result. The fixture opens the scene and keeps a pointer to its layer, in which the
 * tests look up controls by tag. Changes of card and figure are animated, so frames must pass
 * before their result is read.
 */
#include "Classes/UI/Dialog/role_creation/role_creation_layer.h"
#include "Classes/UI/Dialog/role_creation/role_creation_scene.h"
#include "Classes/application/world.h"
#include "tests/Classes/unit/hero_stage.h"

using namespace Hollowmere;

namespace {

constexpr int kManChosen = 3161, kMan = 3163, kWoman = 3164;

class RoleCreationTest : public HeroStage {
protected:
    // The ASSERT macros cannot be used in a constructor. If the screen has no such child, layer
    // stays null, which is why the tests begin with ASSERT_TRUE(layer).
    RoleCreationTest() {
        loop().replace(RoleCreationScene::create());
        surface.frames(2);
        surface.back();     // skips the story so far
        surface.frames(60); // the first card has come to the front
        for (pane::Node* child : loop().runningScreen()->children())
            if (auto* found = dynamic_cast<RoleCreationLayer*>(child)) layer = found;
    }

    template <class Control = pane::Node>
    Control* part(int tag) {
        auto* found = NodeUtil::getDeepChildByTag<Control>(layer, tag);
        EXPECT_TRUE(found) << tag;
        return found;
    }
    /** The selected profession: its button is disabled. */
    int profession() {
        for (int i = 1; i <= 3; ++i)
            if (!part<pane::MenuItem>(3150 + i)->enabled()) return i;
        return 0;
    }
    /** The only visible card. */
    pane::Node* cardInFront() {
        // Cards out of sight are recognised by a horizontal scale of 0, so a second card with any
        // other scale is a failure.
        pane::Node* front = nullptr;
        for (pane::Node* card : part(3004)->children()) {
            if (card->scaleX() == 0) continue;
            EXPECT_FALSE(front) << "two cards are seen";
            front = card;
        }
        return front;
    }

    RoleCreationLayer* layer = nullptr;
};

TEST_F(RoleCreationTest, TheSelectedCardMovesToTheFront) {
    ASSERT_TRUE(layer);
    for (const bool backward : {false, true, true, false}) {
        const int before = profession();
        layer->chgProfScroll(1, backward);
        surface.frames(40);
        // Professions run from 1 to 3 in a ring. Forward, 3 gives 3 % 3 + 1 = 1; backward, 1 gives
        // (1 + 1) % 3 + 1 = 3.
        EXPECT_EQ(profession(), (before + (backward ? 1 : 0)) % 3 + 1);
        const pane::Vec2 place = cardInFront()->position();
        EXPECT_NEAR(place.x, 0, 1);
        EXPECT_NEAR(place.y, -part(3004)->contentSize().height / 6, 1);
    }
}

TEST_F(RoleCreationTest, WhatIsTypedReplacesTheProposedName) {
    ASSERT_TRUE(layer);
    auto* field = part<CTextField>(3018);
    ASSERT_TRUE(field->hasContentExceptHold());
    field->beginEditing();
    // The first character has to displace the proposed name, and the second has to be appended,
    // not displace the text again.
    for (const char* character : {"阿", "九"}) pane::Keyboard::type(character);
    surface.frames(1);
    EXPECT_STREQ(field->getString(), "阿九");
}

TEST_F(RoleCreationTest, AnotherFigureBringsANameOnlyInPlaceOfAProposedOne) {
    ASSERT_TRUE(layer);
    auto* field = part<CTextField>(3018);
    // Changes the profession by a drag to the left and then the figure by the button of the one
    // not chosen, letting each animation end, and returns the resulting name.
    const auto turnBoth = [&] {
        surface.drag({300, 180}, {200, 185});
        surface.frames(60);
        part<pane::MenuItem>(part(kManChosen)->visible() ? kWoman : kMan)->activate();
        surface.frames(60);
        return std::string(field->getString());
    };
    const std::string proposed = field->getString();
    EXPECT_NE(turnBoth(), proposed);
    field->beginEditing();
    pane::Keyboard::type("阿九");
    EXPECT_EQ(turnBoth(), "阿九");
    part<pane::MenuItem>(3020)->activate();
    EXPECT_STRNE(field->getString(), "阿九") << "the dice";
}

TEST_F(RoleCreationTest, AChoiceWaitsUntilTheFiguresStand) {
    ASSERT_TRUE(layer);
    const int next = profession() % 3 + 1;
    const bool wasMan = part(kManChosen)->visible();
    // The figure is chosen only 5 frames after the profession, while the cards still move. Both
    // choices must have taken effect 60 frames later.
    part<pane::MenuItem>(3150 + next)->activate();
    surface.frames(5);
    part<pane::MenuItem>(wasMan ? kWoman : kMan)->activate();
    surface.frames(60);
    EXPECT_EQ(profession(), next);
    EXPECT_NE(part(kManChosen)->visible(), wasMan);
}

TEST_F(RoleCreationTest, RefusesInvalidNames) {
    ASSERT_TRUE(layer);
    const struct {
        const char *name, *complaint;
    } cases[] = {
        {"", "请输入角色名称"},
        {"青 灯", "角色名称不能包含空格和下列字符"},
        {"a/b", "角色名称不能包含空格和下列字符"},
        {"100%", "角色名称不能包含空格和下列字符"},
        {"青灯客", ""},
    };
    // An empty complaint marks a name that must be accepted. That case comes last because its name
    // stays in the field for the creation request below.
    for (const auto& [name, complaint] : cases) {
        part<CTextField>(3018)->setString(name);
        EXPECT_EQ(layer->canCreateRole(), !*complaint) << name;
        EXPECT_TRUE(answer().starts_with(complaint)) << name;
    }
    GameWorld::shared()->set_LeadPlayer(nullptr); // an account without a hero
    application.loginGameServer("account", "password");
    application.loginAnswered();
    // Discards the requests made by the login, so that the last check sees only what the button
    // sends.
    asked();
    part<pane::MenuItem>(3021)->activate();
    EXPECT_EQ(asked(), "CreateHero ");
}

} // namespace
