/*
 * Checks labels that show their text over time and a field that takes typed text. The controls are
 * built from layout text and driven by frames, taps and keyboard calls. For the field, the fixture
 * is also the delegate: it counts refusals and ends of editing and keeps the text it is told
 * about. It sets the clock by hand, so two taps in a row count as a double tap unless a test
 * advances the time between them.
 */
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/text_field.h"
#include "engine/clock.h"
#include "engine/text_layout.h"
#include "tests/Classes/UI/Dialog/dialog_stage.h"

#include <gmock/gmock.h>

using namespace Hollowmere;
using pane::Node;
using testing::ElementsAre;

namespace {

class TextControlsTest : public DialogStage {
protected:
    template <class Control>
    Control* make(const std::string& attributes) {
        auto* dialog = build<CommonLayer>("<layer><child t='1' " + attributes + "/></layer>");
        return dynamic_cast<Control*>(dialog->childByTag(1));
    }
};

TEST_F(TextControlsTest, ShowsATextByCharactersAndPausesAtPunctuation) {
    auto* label = make<CTalkLabel>("ctype='talk_label' csize='60,90,0,0' update_time='0.1'");
    ASSERT_TRUE(label);
    // Starts a text and collects its stages, one tick of 0.1 seconds at a time to match
    // update_time. The ticks that a pause adds change nothing and leave no entry. The limit of 20
    // ends the loop if the label does not finish.
    const auto type = [&](const char* text) {
        label->setTalk(true);
        label->setText(text);
        std::vector<std::string> shown;
        for (int tick = 0; tick < 20 && !label->isFinished(); ++tick) {
            surface.frames(1, 0.1);
            if (shown.empty() || shown.back() != label->text()) shown.push_back(label->text());
        }
        return shown;
    };
    EXPECT_THAT(type("好，走"), ElementsAre("", "好", "好，", "好，走"));
    EXPECT_THAT(type("。"), ElementsAre("", "。"));
    const float one = label->contentSize().height;
    EXPECT_THAT(type(""), ElementsAre(""));
    EXPECT_TRUE(label->isFinished());

    label->setTalk(true);
    // Six characters need two lines in a label 60 points wide.
    label->setText("一二三四五六");
    EXPECT_EQ(label->contentSize().height, 2 * one) << "the height is set before the text appears";
    label->stopTalk();
    EXPECT_EQ(label->text(), "一二三四五六");
}

// A centred line would shift as characters arrive, so what the label holds must measure as wide as
// the full text, within 2 points, while it is still growing.
TEST_F(TextControlsTest, ACentredTextStaysInItsPlaceWhileItGrows) {
    auto* label = make<CTalkLabel>("ctype='talk_label' alignH='1' csize='600,90,0,0'");
    const auto width = [label](const char* text) {
        return pane::measureText(text, label->font(), label->fontSize()).width;
    };
    label->setTalk(true);
    label->setText("“打烊了。”他说");
    for (surface.frames(2, 0.1); !label->isFinished(); surface.frames(1, 0.1))
        EXPECT_NEAR(width(label->text().c_str()), width("“打烊了。”他说"), 2) << label->text();
}

TEST_F(TextControlsTest, ARollingTextHidesItselfAndItsParentAtTheEnd) {
    auto* dialog = build<CommonLayer>(R"(<layer><child ctype="node" t="1" csize="200,40,0,0">
        <child ctype="roll_label" t="2" ap_x="0" speed="100" str="旧"/></child></layer>)");
    Node* strip = dialog->childByTag(1);
    auto* label = dynamic_cast<CRollLabel*>(strip->childByTag(2));
    strip->setVisible(false);
    label->setText("大捷");
    EXPECT_TRUE(strip->visible());
    EXPECT_EQ(label->position().x, 200);
    const float width = label->contentSize().width;
    // At 100 points a second, a frame of 0.1 moves the text by 10. It has to cross the strip and
    // its own width: for a width of 40 that is 240 points or 24 frames, so it is still visible
    // after 23.
    surface.frames(int((200 + width) / 10) - 1, 0.1);
    EXPECT_TRUE(label->visible());
    surface.frames(5, 0.1);
    EXPECT_FALSE(label->visible());
    EXPECT_FALSE(strip->visible());
}

class TextFieldTest : public TextControlsTest, public CTextFieldDelegate {
protected:
    TextFieldTest() {
        field->setDelegate(this);
        pane::Clock::set(1000000);
    }
    ~TextFieldTest() override {
        // The field can outlast this part of the fixture, and would then hold a pointer to a
        // delegate that is gone.
        field->setDelegate(nullptr);
        pane::Clock::useSystem();
    }
    /** Not as quickly as in a double tap. */
    void tapField() {
        pane::Clock::advance(1);
        surface.tap(100, 700);
    }
    void onTextTooLong() override { ++tooLong; }
    void onTextInput() override { ++ended; }
    void onInsertCharacter() override { told = field->getString(); }

    // Holding the field here lets a test take its layer off the screen and still use it.
    const pane::Own<CTextField> field =
        make<CTextField>("ctype='textfield' csize='300,50,0,0' str='名字' max_count='12'");
    int tooLong = 0, ended = 0;
    std::string told;
};

// With a limit of 12, five Chinese characters count 10 and two more would make 14, so both are
// refused. The é counts double too: it fills the field, and the a is refused. After two deletions
// 8 are left, and abcd fits exactly. The refusals add up from row to row.
TEST_F(TextFieldTest, CountsChineseCharactersDouble) {
    surface.tap(100, 700);
    struct Case {
        const char* typed; // null deletes backward
        const char* text;
        int refused;
    } const cases[] = {
        {"一二三四五", "一二三四五", 0}, {"六七", "一二三四五", 1}, // all of a paste or nothing
        {"é", "一二三四五é", 1},         {"a", "一二三四五é", 2},     {nullptr, "一二三四五", 2},
        {nullptr, "一二三四", 2},        {"abcd", "一二三四abcd", 2},
    };
    for (const Case& c : cases) {
        if (c.typed)
            surface.type(c.typed);
        else
            pane::Keyboard::backspace();
        EXPECT_STREQ(field->getString(), c.text);
        EXPECT_EQ(told, c.text) << "what is typed, and what is deleted";
        EXPECT_EQ(tooLong, c.refused) << c.text;
    }
}

TEST_F(TextFieldTest, ShowsItsPlaceholderWhileNothingWasTyped) {
    EXPECT_STREQ(field->getString(), "名字");
    EXPECT_FALSE(field->hasContentExceptHold());
    EXPECT_EQ(field->typedText(), "") << "the placeholder is not typed text";
    surface.tap(100, 700);
    EXPECT_STREQ(field->getString(), "");
    pane::Keyboard::backspace();
    // Typing the very words of the placeholder does not count as content.
    surface.type("名字");
    EXPECT_FALSE(field->hasContentExceptHold());
    // The trailing space is in the field but not in typedText, so the next backspace takes the
    // space and leaves 甲.
    surface.type("甲 ");
    EXPECT_TRUE(field->hasContentExceptHold());
    EXPECT_EQ(field->typedText(), "名字甲");
    pane::Keyboard::backspace();
    EXPECT_STREQ(field->getString(), "名字甲");
    for (int i = 0; i < 3; ++i) pane::Keyboard::backspace();
    surface.tap(100, 700);
    EXPECT_EQ(ended, 0) << "a double tap";
    tapField();
    EXPECT_STREQ(field->getString(), "名字");
    EXPECT_EQ(ended, 1);
}

TEST_F(TextFieldTest, ShowsTheEndOfALongTextAndWhatIsTyped) {
    const pane::Rgb color{1, 2, 3};
    field->inner()->setPlaceholderColor(color);
    // Makes room for 80 characters, which count 160. They take 240 bytes, so fewer than 60 bytes
    // shown means that the front is cut off.
    field->setMaxLength(1000);
    surface.tap(100, 700);
    for (int i = 0; i < 40; ++i) {
        surface.type("好字");
        surface.frames(3);
        ASSERT_TRUE(field->inner()->visible()) << "no blink while typing";
    }
    const std::string& shown = field->inner()->text();
    EXPECT_LT(shown.size(), 60u);
    EXPECT_TRUE(shown.ends_with("好字"));
    field->setString("");
    surface.tap(800, 300);
    EXPECT_EQ(field->inner()->placeholderColor(), color);
}

TEST_F(TextFieldTest, ATapElsewhereEndsEditing) {
    struct Dialog : pane::Node {
        Dialog() { setTouchFlags(kTouchReachable | kKeyBack); }
        unsigned qkOnNativeTouchEvent(pane::Vec2, unsigned, pane::Touch*) override {
            return unsigned(++keys);
        }
        int keys = 0;
    };
    const auto dialog = pane::Own<Dialog>::adopt(new Dialog);
    // Placed behind the field's layer, the dialog gets the back key once the field no longer takes
    // it.
    screen->addChild(dialog, -1);
    // Leaving the screen comes last, because the field cannot be tapped again after it.
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"a press outside", [&] { surface.press(800, 300); }},
        {"the back key", [&] { surface.back(); }},
        {"a second tap", [&] { tapField(); }},
        {"the return key", [] { pane::Keyboard::enter(); }},
        {"leaving the screen", [&] { field->parent()->removeFromParent(); }},
    };
    for (const auto& [what, end] : ends) {
        tapField();
        ASSERT_TRUE(pane::Keyboard::client()) << what;
        ended = 0;
        end();
        surface.release();
        surface.frames(1);
        EXPECT_FALSE(pane::Keyboard::client()) << what;
        EXPECT_EQ(ended, 1) << what;
        dialog->keys = 0;
        surface.back();
        EXPECT_EQ(dialog->keys, 1) << "the next back key is the dialog's, after " << what;
    }
}

} // namespace
