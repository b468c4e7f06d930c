/*
 * Puts question boxes, priced questions and tip plates on a simulated screen and checks what the
 * player sees and which answer code comes back. A test creates a box, routes its close delegate
 * into a shared list of answers, then taps, presses back or lets frames pass, and finally compares
 * the list. The code is a sum of bits: the button's number, plus 64 or 128 for the way it was
 * given. Tips have one shared instance instead, so those tests count the children of the screen.
 */
#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Dialog/messages/message_with_value_layer.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/application/messages.h"
#include "engine/clock.h"
#include "engine/text_layout.h"
#include "tests/Classes/UI/Dialog/dialog_stage.h"

#include <gmock/gmock.h>

using namespace Hollowmere;
using pane::Node;
using testing::ElementsAre;

namespace {

// Tags by which the tests find nodes in the layouts. The two button tags must stay consecutive,
// because a test computes the button's bit as tag - kFirst + 1, which gives 1 for 9003 and 2 for
// 9004.
enum Tag {
    kText = 9002,
    kFirst = 9003,
    kSecond = 9004,
    kTitle = 9005,
    kSwitch = 9007,
    kMatter = 9014,
    kTipText = 9110
};

class MessageTest : public DialogStage {
protected:
    // The tip and the clock are global, so both are reset here. Otherwise a later test would find
    // an old tip, or a clock that stands still where the last tap put it.
    ~MessageTest() override {
        TipInfoLayer::purgeData();
        pane::Clock::useSystem();
    }

    /** A player reads a question first: a quick tap after another one would be ignored. */
    void tap(Node* layer, int tag) {
        pane::Clock::set(pane::Clock::milliseconds() + 1000);
        Node* node = NodeUtil::getDeepChildByTag(layer, tag);
        ASSERT_TRUE(node) << tag;
        const pane::Size size = node->contentSize();
        const pane::Vec2 middle = node->toWorld({size.width / 2, size.height / 2});
        // Nodes measure height from the bottom of the 720 high screen and the surface from the
        // top, so a node whose middle is at 200 is tapped at 520.
        surface.tap(middle.x, 720 - middle.y);
    }
    // Returns the box so that a creation can be wrapped in the call. Answers of an earlier box are
    // dropped first, which lets one test question several boxes in turn.
    template <class Box>
    Box* listenTo(Box* box) {
        answers.clear();
        box->m_closeDelegate = [this](unsigned code) { answers.push_back(code); };
        return box;
    }
    // A button keeps its words in an inner label, so the search goes one step further for it. The
    // tag must belong to a button or a text label, since the last cast is used unchecked.
    std::string textOf(Node* layer, int tag) {
        Node* node = NodeUtil::getDeepChildByTag(layer, tag);
        if (auto* button = dynamic_cast<CMenuTTFLabel*>(node)) node = button->label();
        return dynamic_cast<CTTFLabel*>(node)->text();
    }

    // World coordinates make nodes with different parents comparable.
    static pane::Rect boxOf(Node* node) {
        return node->worldTransform().apply(pane::Rect({}, node->contentSize()));
    }

    std::vector<unsigned> answers;
};

// The buttons are a bit mask, 3 meaning both. The back key gives the second button's answer where
// there is one and otherwise that of the single button, so {3, 0, 2} and {1, 0, 1} both hold.
TEST_F(MessageTest, ReportsThePressedButtonOnce) {
    struct Case {
        unsigned buttons;
        int tapped; // 0 is the back key
        unsigned answer;
    } const cases[] = {{3, kFirst, 1}, {3, kSecond, 2}, {3, 0, 2}, {1, kFirst, 1},
                       {1, 0, 1},      {2, kSecond, 2}, {2, 0, 2}};
    for (const Case& c : cases) {
        MessageLayer* box = listenTo(MessageLayer::create("走？", c.buttons, nullptr));
        surface.frames(1);
        for (int tag : {int(kFirst), int(kSecond)})
            EXPECT_EQ(!!NodeUtil::getDeepChildByTag(box, tag), !!(c.buttons & (tag - kFirst + 1)));
        if (c.tapped)
            tap(box, c.tapped);
        else
            surface.back();
        // The box has answered by now. Another back key must not add a second code, which the
        // exact comparison below would reveal.
        surface.back();
        EXPECT_THAT(answers, ElementsAre(c.answer)) << c.buttons << ' ' << c.tapped;
        EXPECT_TRUE(screen->children().empty());
    }
}

// closeMessage answers for the player only if there is a single button and thus nothing to decide.
// With both buttons the list of answers stays empty.
TEST_F(MessageTest, TheEnterKeyAnswersNoQuestion) {
    const auto press = [&](unsigned buttons) {
        listenTo(MessageLayer::create("走？", buttons, nullptr));
        MessageLayer::closeMessage();
        return answers;
    };
    MessageLayer::closeMessage(); // there is none
    EXPECT_THAT(press(Message_Button1), ElementsAre(1));
    EXPECT_THAT(press(3), ElementsAre());
}

TEST_F(MessageTest, ADestroyedOwnerGetsNoAnswer) {
    std::string heard;
    const auto answer = [&](int tag) {
        // The newest question is the last child of the screen. As askBoth asks for the unit last,
        // the unit's question is answered first and the string reads "u+", not "+u".
        tap(screen->children().back(), tag);
        surface.frames(1);
    };
    auto* dialog = build<CommonLayer>("<layer/>");
    auto unit = std::make_shared<int>();
    const auto askBoth = [&] {
        ask(dialog, "走？", [&] { heard += "+"; }, {.onNo = [&] { heard += "-"; }});
        ask(unit, "走？", [&] { heard += "u"; });
    };
    askBoth();
    answer(kFirst);
    answer(kFirst);
    EXPECT_EQ(heard, "u+");
    ask(dialog, "走？", nullptr, {.onNo = [&] { heard += "-"; }});
    answer(kSecond);
    EXPECT_EQ(heard, "u+-");
    askBoth();
    // Both owners disappear while their questions are still open. The taps must then close the
    // boxes without running a callback, so the string keeps its old value and the screen ends up
    // empty.
    unit.reset();
    dialog->removeFromParent();
    surface.frames(1);
    answer(kFirst);
    answer(kFirst);
    EXPECT_EQ(heard, "u+-");
    EXPECT_TRUE(screen->children().empty());
}

TEST_F(MessageTest, ReportsTheChoiceNotToAskAgain) {
    const auto ask = [&] {
        return listenTo(MessageWithValueLayer::create("买？", ValueIcon_GoldIngots, 20, "加速"));
    };
    MessageWithValueLayer* box = ask();
    tap(box, kSwitch);
    tap(box, kSecond);
    // 2 is the button and 64 the ticked switch.
    EXPECT_THAT(answers, ElementsAre(2 | 64));
    box = ask();
    box->setSwitchCheckState(true);
    box->setBtnText(Message_Button1, "好(%s)", 1);
    surface.frames(40);
    // 128 says that the countdown pressed the button. The switch was ticked here too, yet 64 is
    // missing, so a timeout cannot store a lasting choice.
    EXPECT_THAT(answers, ElementsAre(1 | 128)) << "the player made no choice";
    EXPECT_FALSE(MessageWithValueLayer::create("买？", ValueIconShow(30), 20, "加速"));
    askToPay(Asker::always(), "买？", 20, {}, nullptr);
    EXPECT_FALSE(NodeUtil::getDeepChildByTag(screen, kSwitch)->visible())
        << "the switch would have no effect";
    bool isBought = false;
    // A price of 0 leaves nothing to confirm: the callback has already run when askToPay returns.
    askToPay(Asker::always(), "买？", 0, {}, [&] { isBought = true; });
    EXPECT_TRUE(isBought) << "an offer for paper money";
}

// The percent sign in "100%" must survive, as only %s is replaced by the time. After 9 frames of
// 0.1 seconds 4.1 of the 5 seconds remain, shown as 4s. The second button's countdown of one
// second is still running after 0.5 seconds and has answered after 1.1.
TEST_F(MessageTest, CountsDownOnAButton) {
    MessageLayer* box = listenTo(MessageLayer::create("走？", 3, nullptr));
    box->setBtnText(Message_Button1, "100%走(%s)", 5);
    EXPECT_EQ(textOf(box, kFirst), "100%走(5s)");
    surface.frames(9, 0.1);
    EXPECT_EQ(textOf(box, kFirst), "100%走(4s)");
    box->setBtnText(Message_Button2, "留(%s)", 1);
    surface.frames(5, 0.1);
    EXPECT_THAT(answers, ElementsAre()) << "the countdown runs at normal speed";
    surface.frames(6, 0.1);
    EXPECT_THAT(answers, ElementsAre(2 | 128));
}

TEST_F(MessageTest, GrowsWithItsText) {
    MessageLayer* box = MessageLayer::create("短", 1, nullptr);
    surface.untilLoaded();
    const auto* label = NodeUtil::getDeepChildByTag<CTTFLabel>(box, kText);
    const auto* panel = NodeUtil::getBgImg(NodeUtil::getDeepChildByTag(box, kText));
    // Both heights are copied before the text changes, because the pointers refer to live nodes.
    // The panel has to grow by exactly as much as the label, or the margins would change.
    const float height = label->contentSize().height, ground = panel->contentSize().height;
    box->setLblText(kText, "一\n二\n三\n四\n五\n六\n七\n八\n九\n十");
    const float grown = label->contentSize().height - height;
    EXPECT_GT(grown, 0);
    EXPECT_EQ(panel->contentSize().height, ground + grown);
}

TEST_F(MessageTest, ThePictureStandsOnThePaperBesideTheWords) {
    for (const int lines : {1, 8}) {
        std::string text = "走？";
        for (int i = 1; i < lines; ++i) text += "\n走？";
        ask(Asker::always(), text.c_str(), nullptr, {.picture = "ui/image/icon/item/cake1.png"});
        surface.untilLoaded();
        Node* box = screen->children().back();
        Node* words = NodeUtil::getDeepChildByTag(box, kText);
        const pane::Rect picture = boxOf(NodeUtil::getDeepChildByTag(box, kMatter));
        const pane::Rect paper = boxOf(NodeUtil::getBgImg(words)), body = boxOf(words);
        EXPECT_LE(picture.right(), body.left()) << lines;
        EXPECT_GT(picture.left(), paper.left()) << lines;
        // Bottom plus top is twice the middle. A picture from 300 to 400 and words from 310 to 392
        // give 700 and 702, which passes with middles one unit apart.
        EXPECT_NEAR(picture.bottom() + picture.top(), body.bottom() + body.top(), 2) << lines;
        EXPECT_GT(paper.right(), body.right()) << lines;
        surface.back();
    }
}

TEST_F(MessageTest, ALongTextLeavesRoomForTheButtons) {
    for (const int characters : {10, 300, 600, 5000}) {
        std::string text;
        // Each round adds four characters, so 10 gives 12 and the other lengths come out exactly.
        for (int i = 0; i < characters; i += 4) text += "停灯修桥";
        MessageLayer* box = listenTo(MessageLayer::create(text.c_str(), 1, "公告"));
        surface.untilLoaded();
        auto* label = NodeUtil::getDeepChildByTag<CTTFLabel>(box, kText);
        EXPECT_LE(boxOf(NodeUtil::getDeepChildByTag(box, kFirst)).top(), boxOf(label).bottom());
        EXPECT_GE(boxOf(NodeUtil::getDeepChildByTag(box, kTitle)).bottom(), boxOf(label).top());
        const pane::Rect panel = boxOf(NodeUtil::getBgImg(label));
        EXPECT_GE(panel.bottom(), -1) << characters;
        EXPECT_LE(panel.top(), 721) << characters;
        const pane::Size size = label->contentSize();
        // Measures the whole text at the label's own width. If that needs more height than the
        // label has, part of the text is out of view, which is expected for 5000 characters but
        // not for 600.
        const bool isWhole =
            pane::measureText(text.c_str(), label->font(), label->fontSize(), size.width).height <=
            size.height;
        EXPECT_EQ(isWhole, characters <= 600) << characters;
        tap(box, kFirst);
        EXPECT_THAT(answers, ElementsAre(1)) << characters;
        surface.frames(1);
    }
}

TEST_F(MessageTest, ANewTipReplacesTheOldOne) {
    const auto tips = [&] { return screen->children().size(); };
    TipInfoLayer* tip = TipInfoLayer::create("稍候", TipInfoLayer::kUntilClosed, true);
    ASSERT_TRUE(tip);
    EXPECT_TRUE(tip->qkOnNativeTouchEvent({}, kTouchClick, nullptr));
    // The same object comes back with new words and a new blocking state, so a pointer to the tip
    // stays valid across these calls.
    EXPECT_EQ(TipInfoLayer::create("好了", 2, false), tip);
    EXPECT_FALSE(tip->qkOnNativeTouchEvent({}, kTouchClick, nullptr)) << "no longer blocks";
    EXPECT_EQ(textOf(tip, kTipText), "好了");
    EXPECT_EQ(tips(), 1u);
    auto* text = NodeUtil::getDeepChildByTag<CTTFLabel>(tip, kTipText);
    const float line = text->contentSize().height, foot = text->boundingBox().bottom();
    TipInfoLayer::create("背包空间不足,此次传承需要背包空间3格，鬼器背包空间2格", 2, false);
    // A second line would add about one font size or more, so less growth than that means the
    // words still stand on one line.
    EXPECT_LT(text->contentSize().height, line + text->fontSize()) << "the plate grows in width";
    TipInfoLayer::create("背包空间不足\n此次传承需要背包空间3格", 2, false);
    EXPECT_GT(text->contentSize().height, line + text->fontSize()) << "a second line has room";
    EXPECT_FLOAT_EQ(text->boundingBox().bottom(), foot) << "above the first, not below the screen";
    // The last call started a new period of 2 seconds: the tip is there after 1.9 and gone after
    // 2.2.
    surface.frames(19, 0.1);
    EXPECT_EQ(tips(), 1u);
    surface.frames(3, 0.1);
    EXPECT_EQ(tips(), 0u);

    // This dialog is a child of the screen too, so the count starts at two. Back on a blocking tip
    // leaves one child, while back on a mere notice removes the notice and the dialog together.
    build<CommonLayer>("<layer touch='child;click;keyback'/>");
    TipInfoLayer::create("稍候", 3, true);
    surface.back();
    EXPECT_EQ(tips(), 1u) << "back ends the wait";
    TipInfoLayer::create("元宝不足", 3, false);
    surface.back();
    EXPECT_EQ(tips(), 0u) << "a notice does not consume the back key";

    EXPECT_TRUE(TipInfoLayer::create("等", 0, false));
    surface.frames(100, 1);
    EXPECT_EQ(tips(), 1u) << "it has no time limit";
    TipInfoLayer::closeTip();
    TipInfoLayer::closeTip();
    EXPECT_EQ(tips(), 0u);
    EXPECT_FALSE(TipInfoLayer::create("", 3, false));
    EXPECT_EQ(tips(), 0u);

    TipInfoLayer::hold("稍候");
    TipInfoLayer::withdraw("稍候");
    EXPECT_TRUE(TipInfoLayer::Blocks()) << "the player still waits for something else";
}

} // namespace
