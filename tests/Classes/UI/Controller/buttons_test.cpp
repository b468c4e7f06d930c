/*
 * Builds dialogs with a single control from XML, touches them through a simulated surface and
 * checks scale, colour, text and callbacks. CountingLayer receives the presses, and its onPress
 * lets a test change the button in the middle of one. Animations advance only with the surface, so
 * the tests run frames between a touch and the check of its effect.
 */
#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/node_util.h"
#include "engine/text_layout.h"
#include "tests/Classes/UI/Dialog/dialog_stage.h"

#include <gmock/gmock.h>

#include <functional>

using namespace Hollowmere;
using pane::Node;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class CountingLayer : public CommonLayer {
public:
    // Returns the same method for any name, so the callback in the XML only has to be present.
    MenuCallback getMenuSelectorFunc(const char*) override {
        return static_cast<MenuCallback>(&CountingLayer::onPressed);
    }
    void onPressed(pane::Object* sender) {
        ++pressed;
        // Runs after the count, so a press is counted even if the function disables or hides the
        // button.
        if (onPress) onPress(*dynamic_cast<pane::MenuItem*>(sender));
    }
    int pressed = 0;
    std::function<void(pane::MenuItem&)> onPress;
};

class ButtonsTest : public DialogStage {
protected:
    /** One control at the lower left corner. */
    template <class Control>
    Control* make(const std::string& attributes) {
        // Replaces the dialog pointer with each call. The result is null if the child is of
        // another class, which the tests check before they go on.
        dialog = build<CountingLayer>("<layer><child t='1' callback='press' " + attributes +
                                      "/></layer>");
        return dynamic_cast<Control*>(dialog->childByTag(1));
    }
    static constexpr const char* kImage = "img_normal='ui/image/common/button/plus.png' ";
    CountingLayer* dialog = nullptr;
};

TEST_F(ButtonsTest, APressedButtonSpringsBackToItsOwnScale) {
    auto* button = make<ImageButton>("ctype='btn' position='1,1,0,0,0,0' " + std::string(kImage));
    ASSERT_TRUE(button);
    surface.press(32, 690);
    surface.frames(3);
    EXPECT_LT(button->scaleY(), 0.9f);
    surface.release();
    // Two more taps follow at once, without frames in between. A button that took its present,
    // shrunken scale for its own would not return to 1.
    surface.tap(32, 690);
    surface.tap(32, 690);
    surface.frames(10);
    EXPECT_NEAR(button->scaleY(), 1, 0.001);
    EXPECT_EQ(dialog->pressed, 3);
    EXPECT_EQ(dynamic_cast<pane::Tinted*>(button->disabledImage())->color(),
              (pane::Rgb{120, 120, 120}));
}

TEST_F(ButtonsTest, AButtonEnabledUnderAFingerKeepsItsScale) {
    for (const std::string& kind :
         {"ctype='btn' " + std::string(kImage), std::string("common_type='btn_gold' str='好'")}) {
        auto* button = make<pane::MenuItem>("position='1,1,0,0,0,0' " + kind);
        ASSERT_TRUE(button);
        // A scale other than 1 shows whether the button returns to its own scale or to a fixed
        // one. The press begins while it is disabled, so the release must not change anything, and
        // the comparison is exact.
        button->setScale(0.8f);
        button->setEnabled(false);
        surface.press(32, 690);
        surface.frames(2);
        button->setEnabled(true);
        surface.release();
        surface.frames(10);
        EXPECT_EQ(button->scaleX(), 0.8f) << kind;
        // Removes the dialog, so that the next round's button is alone under the finger.
        dialog->removeFromParent();
    }
}

// The callback disables or hides the button while it is still shrunken; both ways are tried with
// an image button and a text button. Afterwards it must be neither selected nor small.
TEST_F(ButtonsTest, APressedButtonSpringsBackAfterItsRemoval) {
    const std::function<void(pane::MenuItem&)> ways[] = {
        [](pane::MenuItem& button) { button.setEnabled(false); },
        [](pane::MenuItem& button) { button.setVisible(false); }};
    const std::string kinds[] = {"ctype='btn' " + std::string(kImage),
                                 std::string("common_type='btn_gold' str='好'")};
    for (const auto& goes : ways) {
        for (const std::string& kind : kinds) {
            auto* button = make<pane::MenuItem>("position='1,1,0,0,0,0' " + kind);
            ASSERT_TRUE(button);
            dialog->onPress = goes;
            surface.press(20, 700);
            surface.frames(6);
            surface.release();
            surface.frames(30); // so long the place belongs to this button
            // Shows that the callback has run; otherwise the checks below would prove nothing.
            EXPECT_FALSE(button->enabled() && button->visible());
            EXPECT_FALSE(button->isSelected());
            EXPECT_NEAR(button->scaleX(), 1, 0.001) << kind;
            dialog->removeFromParent();
        }
    }
}

TEST_F(ButtonsTest, ACommandButtonCallsBackOnTouchDown) {
    ASSERT_TRUE(
        make<CommandButton>("ctype='cmdbtn' position='1,1,0,0,0,0' " + std::string(kImage)));
    surface.press(32, 690);
    EXPECT_EQ(dialog->pressed, 1);
    // The finger leaves the button before the release, and the count stays at the 1 from
    // touch-down.
    surface.move(600, 300);
    surface.release();
    EXPECT_EQ(dialog->pressed, 1);
}

TEST_F(ButtonsTest, ABackgroundThatLoadsLaterIsGreyOnADisabledButton) {
    auto* button = make<CMenuTTFLabel>("common_type='btn_gold' str='好'");
    ASSERT_TRUE(button);
    // Taken while the button is enabled, to compare with the disabled colour and with the one
    // after enabling.
    const pane::Rgb ink = button->color();
    button->setEnabled(false);
    // The background arrives after the button was disabled, so the grey has to be applied on
    // loading as well.
    surface.untilLoaded();
    const auto* ground = dynamic_cast<pane::Tinted*>(NodeUtil::getBgImg(button));
    ASSERT_TRUE(ground);
    EXPECT_EQ(ground->color(), (pane::Rgb{120, 120, 120}));
    EXPECT_NE(button->color(), ink);
    surface.press(30, 700);
    surface.frames(5);
    // A disabled button does not even shrink under the finger.
    EXPECT_EQ(button->scaleX(), 1);
    surface.release();
    EXPECT_EQ(dialog->pressed, 0);
    button->setEnabled(true);
    // White leaves the picture's own colours unchanged, so the grey is gone.
    EXPECT_EQ(ground->color(), (pane::Rgb{255, 255, 255}));
    EXPECT_EQ(button->color(), ink);
}

TEST_F(ButtonsTest, ALongTextUsesSmallerLetters) {
    auto* button = make<CMenuTTFLabel>("common_type='btn_gold' str='好'");
    const auto* label = dynamic_cast<pane::Label*>(button->label());
    button->setString("选择另一个服务器(30s)");
    EXPECT_LT(label->fontSize(), 24);
    // Measures the text as it is drawn, because a smaller font alone would not prove that it fits.
    EXPECT_LE(pane::measureText(label->text(), label->font(), label->fontSize()).width,
              button->contentSize().width);
    // A short text gets the full size back, so the shrinking depends on the present text only.
    button->setString("好");
    EXPECT_EQ(label->fontSize(), 24);
    auto* high = make<CMenuTTFLabel>("common_type='btn_text' csize='148,72,0,0' str='好'");
    high->setString("选择另一个服务器");
    EXPECT_FALSE(high->textIsShrunk()) << "there is room for two lines";
}

TEST_F(ButtonsTest, ASwitchFollowsTapsAndSwipes) {
    auto* button = make<CheckBoxButton>("common_type='switch'");
    ASSERT_TRUE(button);
    // The rows are steps with one switch, each starting from the state that the previous one left;
    // their order matters. A lock stops the tap but not the swipe, which turns the switch on, and
    // the next tap turns it off again.
    const struct {
        const char* what;
        float from, to;
        bool locked, on;
    } cases[] = {
        {"tap", 50, 50, false, true},
        {"tap again", 50, 50, false, false},
        {"swipe right", 10, 90, false, true},
        {"swipe right again", 10, 90, false, true},
        {"swipe left", 90, 10, false, false},
        {"tap while locked", 50, 50, true, false},
        {"swipe while locked", 10, 90, true, true},
        {"which unlocks it", 50, 50, false, false},
    };
    int pressed = 0;
    for (const auto& c : cases) {
        if (c.locked) button->activateBtn(button->getChecked(), false, false, false);
        if (c.from == c.to)
            surface.tap(c.from, 700);
        else
            surface.drag({c.from, 700}, {c.to, 700});
        // Gives the slider time to reach its end before its position is compared.
        surface.frames(30);
        EXPECT_EQ(button->getChecked(), c.on) << c.what;
        // Each gesture calls back once, even if the state stays the same, as with the second swipe
        // to the right.
        EXPECT_EQ(dialog->pressed, ++pressed) << c.what;
        const Node* slider = button->childByTag(1)->childByTag(2);
        // The slider is at 0 when on and at 104 - 144 = -40 when off.
        EXPECT_EQ(slider->position().x, c.on ? 0 : 104 - 144) << c.what;
    }
}

TEST_F(ButtonsTest, ASwitchWithoutItsPartsIgnoresChanges) {
    // Without a common_type the switch has no parts. It is still built, with one line in the log,
    // but then neither a tap nor setChecked() has an effect.
    auto* button = make<CheckBoxButton>("ctype='checkbtn' csize='100,44,0,0'");
    EXPECT_THAT(log(), ElementsAre(HasSubstr("config is wrong,tag=[1]")));
    surface.tap(50, 700);
    button->setChecked(true);
    EXPECT_FALSE(button->getChecked());
    EXPECT_EQ(dialog->pressed, 0);
}

} // namespace
