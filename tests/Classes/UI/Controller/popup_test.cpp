/*
 * Opens a shared pop-up beside various owners and checks its place, then closes it by a press
 * outside and by the back key. The fixture writes the layout of the pop-up to a folder and
 * registers that folder before a test asks for it. The dialog below takes the back key too, so the
 * order in which both close is checked. The last test covers the short forms of amounts of money.
 */
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/popup_layer.h"
#include "tests/Classes/UI/Dialog/dialog_stage.h"

using namespace Hollowmere;
using pane::Node;
using pane::Vec2;

namespace {

class Explanation : public PopupLayer {
public:
    static constexpr int kTag = 9310;
    static const LayoutNeeds kNeeds;
    const LayoutNeeds* needs() const override { return &kNeeds; }
};
const LayoutNeeds Explanation::kNeeds = NeedsOf<Explanation>("test_explanation.xml");

class PopupTest : public DialogStage {
protected:
    PopupTest() {
        folder.write("test_explanation.xml", "<layer csize='200,300,0,0' touch='child;click'/>");
        FileUtils::sharedFileUtils()->addDownloadPath(folder.path().c_str());
        dialog = build<CommonLayer>("<layer touch='child;click;keyback' csize='0,0,1,1'/>");
    }
    ~PopupTest() override {
        // The path list outlives the test, so the folder is taken out again.
        FileUtils::sharedFileUtils()->removeDownloadPath(folder.path().c_str());
    }
    Node* owner(float x, float y) {
        Node* node = Node::create();
        node->setContentSize({80, 80});
        node->setPosition({x, y});
        dialog->addChild(node);
        return node;
    }

    CommonLayer* dialog;
};

TEST_F(PopupTest, OpensBesideItsOwnerWithinTheScreen) {
    // The pop-up of 200 x 300 goes 10 to the left: 600 - 200 - 10 = 390, with its top at the
    // owner's middle, 440 - 300 = 140. An owner at 209 would push it to -1, so it goes right, to
    // 209 + 80 + 10 = 299. Vertically it stays 10 from the edges: 720 - 300 - 10 = 410.
    const struct {
        Vec2 owner, popup;
    } cases[] = {
        {{600, 400}, {390, 140}},                           // to the left, and down from its middle
        {{210, 400}, {0, 140}},   {{209, 400}, {299, 140}}, // no room there
        {{600, 690}, {390, 410}}, {{600, 10}, {390, 10}},
    };
    for (const auto& c : cases) {
        auto* popup = PopupLayer::under<Explanation>(dialog);
        ASSERT_TRUE(popup);
        EXPECT_TRUE(popup->showBeside(owner(c.owner.x, c.owner.y)));
        EXPECT_EQ(popup->boundingBox().origin, c.popup) << c.owner.x << ' ' << c.owner.y;
        EXPECT_EQ(popup, PopupLayer::under<Explanation>(dialog)) << "all controls share one pop-up";
    }
    EXPECT_FALSE(PopupLayer::under<Explanation>(nullptr));
}

TEST_F(PopupTest, APressOutsideAndTheBackKeyCloseOnlyThePopup) {
    auto* popup = PopupLayer::under<Explanation>(dialog);
    EXPECT_FALSE(popup->visible());
    popup->showBeside(owner(600, 100));
    // The pop-up covers 390 to 590 across and 10 to 310 upwards, so this point at 400, 150 is
    // inside.
    surface.tap(400, 720 - 150);
    EXPECT_TRUE(popup->visible()) << "a press inside";
    surface.tap(1000, 100);
    EXPECT_FALSE(popup->visible());

    popup->showBeside(owner(600, 100));
    surface.back();
    EXPECT_FALSE(popup->visible());
    EXPECT_TRUE(dialog->running()) << "it gets the next back key";
    surface.back();
    EXPECT_FALSE(dialog->running());

    // Taken while the pop-up still exists; it becomes empty once the closed dialog has released
    // its children.
    const pane::Weak<Node> weak = popup;
    surface.frames(2);
    EXPECT_FALSE(weak) << "it was released";
}

// MoneyConvert() shortens from 100000 on and leaves negative amounts as they are.
// IconMoneyConvert() starts earlier and drops the remainder: 12345 / 10000 gives 1.
TEST(MoneyText, ShortensToTenThousands) {
    EXPECT_EQ(MoneyConvert(99999), "99999");
    EXPECT_EQ(MoneyConvert(100000), "10万");
    EXPECT_EQ(MoneyConvert(-150000), "-150000");
    EXPECT_EQ(IconMoneyConvert(9999), "9999");
    EXPECT_EQ(IconMoneyConvert(12345), "1万");
}

} // namespace
