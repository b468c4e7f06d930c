/*
 * Builds dialogs from short layout texts and checks the resulting node trees: bound parts and
 * callbacks, places and sizes, touch flags, arrangement of children, and the lines logged for
 * faulty input. The build goes through the layout manager of the stage, which puts the finished
 * dialog on the shared screen of 1280 x 720. Taps and back keys then travel through the surface to
 * the controls, as a player's input would. Layout coordinates count upwards from the bottom, those
 * of the surface downwards from the top. The log collects over a whole test, so a test that checks
 * several faults clears it in between.
 */
#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "engine/scroll.h"
#include "tests/Classes/UI/Dialog/dialog_stage.h"

#include <cmath>
#include <gmock/gmock.h>

using namespace Hollowmere;
using pane::Node;
using pane::Size;
using pane::Vec2;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

/** A dialog with one part and one callback. */
class AskingLayer : public CommonLayer {
public:
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override { return accepts; }
    void onYes(pane::Object*) { ++yes; }

    static const LayoutNeeds kNeeds;
    // Shared by all objects of the class, because the layout creates the dialog itself and a test
    // cannot reach it before initAfterCreate() asks for the value.
    static bool accepts;
    CTTFLabel* question = nullptr;
    int yes = 0;
};
bool AskingLayer::accepts = true;
// Ties tag 7 of the layout to the member question and the callback name "yes" to onYes(). Both
// must match the text of kAsking below.
const LayoutNeeds AskingLayer::kNeeds =
    NeedsOf<AskingLayer>("").part(7, &AskingLayer::question).callback("yes", &AskingLayer::onYes);

constexpr const char* kAsking = R"(
<layer common_type="popup">
  <child common_type="label_center" t="7" str="开始吗？" position="5,5,0,40,0,0"/>
  <child ctype="menu" csize="148,58,0,0" position="2,2,0,24,0,0">
    <child common_type="btn_gold" str="好" callback="yes" position="5,5,0,0,0,0"/>
  </child>
</layer>)";

class LayoutTest : public DialogStage {};

TEST_F(LayoutTest, BindsPartsAndCallbacksOfADialog) {
    auto* dialog = build<AskingLayer>(kAsking);
    ASSERT_TRUE(dialog);
    // A missing part would only be logged and the dialog built all the same, so the empty log is
    // checked as well.
    EXPECT_THAT(log(), ElementsAre());
    ASSERT_TRUE(dialog->question);
    EXPECT_EQ(dialog->question->text(), "开始吗？");
    surface.untilLoaded();
    // Counted from the bottom, the popup starts 150 below the middle at 210, the menu lies 24
    // above that, and half the button's 58 adds 29. That makes 263, or 457 from the top.
    surface.tap(640, 720 - (360 - 150 + 24 + 29));
    surface.frames(2);
    EXPECT_EQ(dialog->yes, 1);
}

TEST_F(LayoutTest, DropsControlsWhoseCreationFails) {
    // Makes initAfterCreate() refuse the dialog. The build then has to return null and leave
    // nothing on the screen.
    AskingLayer::accepts = false;
    EXPECT_FALSE(build<AskingLayer>(kAsking));
    EXPECT_TRUE(screen->children().empty());
    // The flag is static, so leaving it false would make later builds of AskingLayer fail too.
    AskingLayer::accepts = true;
}

TEST_F(LayoutTest, TheBackKeyClosesADialogAsItsOwnButtonDoes) {
    struct ClosingLayer : CommonLayer {
        MenuCallback getMenuSelectorFunc(const char* name) override {
            // The back key finds its handler by asking for the name btnClose, as a close button
            // would. The cast is needed because onClose() belongs to the derived class while the
            // table type names the base.
            return std::string("btnClose") == name
                       ? static_cast<MenuCallback>(&ClosingLayer::onClose)
                       : nullptr;
        }
        // Hides the layer without removing it, so the test can still ask for its visibility after
        // the second back key.
        void onClose(pane::Object*) { setVisible(false); }
    };
    auto* closing = build<ClosingLayer>("<layer common_type='window'/>");
    build<CommonLayer>("<layer common_type='popup'/>");
    // This layer lies on top but has no keyback among its touch words. The first back key
    // therefore passes it by and removes the popup, which leaves two of the three children; the
    // second reaches the window.
    build<CommonLayer>("<layer touch='child;click'/>");
    surface.back();
    EXPECT_EQ(screen->children().size(), 2u) << "the top one takes no keys";
    EXPECT_TRUE(closing->visible());
    surface.back();
    EXPECT_FALSE(closing->visible());
}

TEST_F(LayoutTest, ReportsUnusedAttributes) {
    // Has to exist before the build to collect the attributes that nobody reads. The empty touch
    // counts as read, and the child's leftover comes before that of its parent.
    LayoutAudit audit;
    build<CommonLayer>("<layer size='3'><child common_type='panel' touch='' csize='9,9,0,0' "
                       "tfile='a.png'/></layer>");
    EXPECT_THAT(audit.unread, ElementsAre("tfile=\"a.png\"", "size=\"3\""));
}

TEST_F(LayoutTest, LogsMissingParts) {
    EXPECT_TRUE(build<AskingLayer>("<layer><child ctype='node' t='7'/></layer>"));
    EXPECT_THAT(log(), ElementsAre(HasSubstr("[] lacks the part [7]")));
}

// The expected corner is the lower left one of the bounding box, in the coordinates of a parent of
// 400 x 300.
struct Placed {
    const char* attributes;
    Vec2 corner;
    Size size;
};

TEST_F(LayoutTest, PlacesNodes) {
    // A size is a fixed part plus a share of the parent: 10 + 0.5 * 400 = 210. A fifth number of
    // 0.5 makes the height half the width, -2 makes the width twice the height, and 0.0005 is too
    // small to count. Place 5,5 centres, (400 - 100) / 2 = 150, and 9,9 measures from the upper
    // right, 400 - 100 - 5 = 295. Scale mode 2 fits the width and 3 the height, both keeping the
    // proportions, while 1 stretches each axis. Values that are not finite or far too large become
    // 0.
    const Placed cases[] = {
        {"csize='10,20,0,0'", {0, 0}, {10, 20}},
        {"csize='10,0,0.5,0.25'", {0, 0}, {210, 75}},
        {"csize='0,0,1,0,0.5'", {0, 0}, {400, 200}},
        {"csize='0,0,0,1,-2'", {0, 0}, {600, 300}},
        {"csize='0,0,0.5,0.5,0.0005'", {0, 0}, {200, 150}},
        {"csize='100,40,0,0' position='5,5,0,0,0,0'", {150, 130}, {100, 40}},
        {"csize='100,40,0,0' position='5,5,0,0,0,0' ap_x='0.5' ap_y='0.5'", {150, 130}, {100, 40}},
        {"csize='100,40,0,0' position='9,9,-5,-6,0,0'", {295, 254}, {100, 40}},
        {"csize='100,40,0,0' position='10,-1,1,2,0.1,0'", {41, 2}, {100, 40}},
        {"csize='100,40,0,0' scale='2,200,0,0,0' position='5,5,0,0,0,0'", {100, 110}, {200, 80}},
        {"csize='100,40,0,0' scale='1,50,80,0,0'", {0, 0}, {50, 80}},
        {"csize='100,40,0,0' scale='3,0,80,0,0'", {0, 0}, {200, 80}},
        {"csize='100,40,0,0' scale='4,0,80,0,0'", {0, 0}, {100, 40}},
        {"csize='0,0,1,1' csize_ref_node='5'", {0, 0}, {30, 30}},
        {"csize='0,0,1,1' csize_ref_node='0'", {0, 0}, {1280, 720}},
        {"csize='0,0,1,1' csize_ref_node='-5'", {0, 0}, {1152, 720}},
        {"csize='0,0,1,1' csize_ref_node='-12'", {0, 0}, {1280, 720}},
        {"csize='1e30,20,0,nan' position='inf,1,0,0,0,0'", {0, 0}, {0, 20}},
    };
    for (const Placed& c : cases) {
        auto* dialog =
            build<CommonLayer>(std::string("<layer csize='400,300,0,0'>"
                                           "<child ctype='node' t='5' csize='30,30,0,0'/>"
                                           "<child ctype='node' t='6' ") +
                               c.attributes + "/></layer>");
        // The bounding box includes the scale and does not depend on the anchor, so the cases with
        // and without ap_x can expect the same corner.
        const pane::Rect box = dialog->childByTag(6)->boundingBox();
        EXPECT_NEAR(box.left(), c.corner.x, 0.01) << c.attributes;
        EXPECT_NEAR(box.bottom(), c.corner.y, 0.01) << c.attributes;
        EXPECT_NEAR(box.size.width, c.size.width, 0.01) << c.attributes;
        EXPECT_NEAR(box.size.height, c.size.height, 0.01) << c.attributes;
    }
}

/** A window grows around its middle. A place covers the screen as before, and its contents grow. */
TEST_F(LayoutTest, DialogsAreLargerOnTablets) {
    const pane::Loop& loop = pane::Loop::shared();
    pane::Loop::shared().view().setFrameSize({1024, 768});
    // Fitting 1280 into 1024 scales by 0.8, so 768 / 0.8 = 960 units are visible in height. The
    // middle stays at 360, and the screen reaches from -120 to 840.
    pane::Loop::shared().view().setDesign({1280, 720}, pane::Resolution::Fit);
    // Comes after the change of the view, so that the frames are built for the new visible area.
    buildAnchorFrames();
    // Gives the rectangle a node covers on the screen, with the scales of its parents included.
    // Rounding allows exact comparison below.
    const auto area = [](const Node& node) {
        const auto [corner, size] = node.worldTransform().apply(pane::Rect({}, node.contentSize()));
        return pane::Rect(std::round(corner.x), std::round(corner.y), std::round(size.width),
                          std::round(size.height));
    };
    auto* window = build<CommonLayer>(R"(
<layer ctype="layer" grows="1.25" csize="400,200,0,0" position="5,5,0,0,0,0">
  <child ctype="node" t="1" csize="80,40,0,0" position="9,9,-8,-8,0,0"/>
</layer>)");
    ASSERT_TRUE(window);
    // 400 x 200 grows to 500 x 250 around the middle at 640, 360, so the corner is 640 - 250 and
    // 360 - 125.
    EXPECT_EQ(area(*window), pane::Rect(390, 235, 500, 250));
    // Inside the window the child starts at 400 - 80 - 8 = 312 and 200 - 40 - 8 = 152. Times 1.25
    // and added to the window's corner, that gives 780 and 425.
    EXPECT_EQ(area(*window->childByTag(1)), pane::Rect(780, 425, 100, 50));

    auto* place = build<CommonLayer>(R"(
<layer ctype="layer" zoom="1.25" csize="0,0,1,1" csize_ref_node="0" position="1,1,0,0,0,0" pos_ref_node="0">
  <child ctype="node" t="1" csize="0,0,1,1" csize_ref_node="0" position="1,1,0,0,0,0" pos_ref_node="0"/>
  <child ctype="node" t="2" csize="80,40,0,0" position="9,9,0,0,0,0"/>
</layer>)");
    ASSERT_TRUE(place);
    const pane::Rect shown(loop.visibleOrigin(), loop.visibleSize());
    EXPECT_EQ(area(*place), shown);
    EXPECT_EQ(area(*place->childByTag(1)), shown);
    // The contents are enlarged to 100 x 50 but still touch the upper right corner: 1280 - 100 =
    // 1180.
    EXPECT_EQ(area(*place->childByTag(2)), pane::Rect(1180, shown.top() - 50, 100, 50));

    // 240 of the 960 are more than the design has.
    auto* spread = build<CommonLayer>(R"(
<layer ctype="layer" spread="1" csize="0,0,1,1" csize_ref_node="0" position="1,1,0,0,0,0" pos_ref_node="0">
  <child ctype="node" t="1" csize="80,40,0,0" taller="0.25" position="5,5,0,180,0,0"/>
  <child ctype="node" t="2" csize="80,40,0,0" position="8,8,0,0,0,0"/>
</layer>)");
    ASSERT_TRUE(spread);
    // A quarter of the extra 240 makes the node 60 taller. Its distance from the middle is spread
    // by 960 / 720, from 180 to 240, so its middle is at 600 and its bottom at 550.
    EXPECT_EQ(area(*spread->childByTag(1)), pane::Rect(600, 550, 80, 100));
    // Nodes at the upper edge keep their size and follow the edge: 840 - 40 = 800.
    EXPECT_EQ(area(*spread->childByTag(2)), pane::Rect(600, 800, 80, 40));
}

TEST_F(LayoutTest, LogsInvalidPositions) {
    // A size takes four or five numbers, a scale five and a position six. Other counts are
    // reported, as are an unknown reference tag and an unknown action.
    const std::pair<const char*, const char*> cases[] = {
        {"csize='1,2,3'", "error format for csize [1,2,3]"},
        {"scale='1,2,3,4'", "error format for scale [1,2,3,4]"},
        {"position='1'", "error format for position [1]"},
        {"position='1,1,0,0,0,0' pos_ref_node='3'", "cannot find pos ref node [tag=3]"},
        {"action='dance()'", "cannot create action for node=[6]"},
    };
    for (const auto& [attributes, line] : cases) {
        // Without this, lines of the earlier cases would still be there, and the check for exactly
        // one line would fail.
        log().clear();
        build<CommonLayer>(std::string("<layer><child ctype='node' t='6' ") + attributes +
                           "/></layer>");
        EXPECT_THAT(log(), ElementsAre(HasSubstr(line)));
    }
}

TEST_F(LayoutTest, ReadsTouchFlags) {
    // Plain words and words after = replace the old flags and start from 0x20000E00, which even an
    // unknown word leaves. With + the old 0x40000000 stays and the new bits join it; with - the
    // bits of the word are taken out. An empty text clears everything.
    const std::pair<const char*, unsigned> cases[] = {
        {"", 0},
        {"click", 0x20000E01},
        {"=child;click;keyback", 0x60100E01},
        {"nonsense", 0x20000E00},
        {"+dclick", 0x40000E02},
        {"-child", 0},
    };
    for (const auto& [words, flags] : cases) {
        Node* node = Node::create();
        // A flag set beforehand shows which forms keep the old value and which replace it.
        node->setTouchFlags(0x40000000);
        UIXMLMgr::setTouchFlagsFromString(*node, words);
        EXPECT_EQ(node->touchFlags(), flags) << words;
    }
}

TEST_F(LayoutTest, BuildsTheValidPartsOfAFaultyLayout) {
    struct Case {
        const char* children;
        // How many children remain: the faulty one is left out and its valid neighbour is still
        // built.
        size_t built;
    } const cases[] = {
        {"<child/><child ctype='node'/>", 1},
        {"<child common_type='missing'/><child ctype='node'/>", 1},
        {"<child ctype='sprite'/><child ctype='node'/>", 1},
    };
    for (const Case& c : cases) {
        auto* dialog = build<CommonLayer>(std::string("<layer>") + c.children + "</layer>");
        ASSERT_TRUE(dialog) << c.children;
        EXPECT_EQ(dialog->children().size(), c.built) << c.children;
    }
    // An unknown ctype is treated more strictly than the faults above: the whole layout fails.
    EXPECT_FALSE(build<CommonLayer>("<layer><child ctype='missing'/></layer>"));
}

TEST_F(LayoutTest, ATemplateThatContainsItselfDoesNotRecurse) {
    const std::string common = folder.write("ui/config/ui_config_common.xml", R"(
        <common><child name="loop" ctype="node" t="1">
          <child common_type="loop"/><child common_type="loop"/>
        </child></common>)");
    // Has to come before loading, which looks for the common file along these paths.
    FileUtils::sharedFileUtils()->addDownloadPath(folder.path().c_str());
    ASSERT_TRUE(layouts().loadCommonXmlData());
    Node* node = layouts().createCommonCtrlByName("loop", screen);
    // The path list is shared by the whole program. It is restored before the next assertion,
    // which would leave the function on failure.
    FileUtils::sharedFileUtils()->removeDownloadPath(folder.path().c_str());
    ASSERT_TRUE(node);
    // The template names itself twice and gets two children; if those were expanded in full again,
    // the call above would not return.
    EXPECT_EQ(node->children().size(), 2u);
}

TEST_F(LayoutTest, MenusArrangeTheirItems) {
    auto* dialog = build<CommonLayer>(R"(
        <layer csize="400,300,0,0" zorder="5" is_main_layer="0">
          <child ctype="menu" t="1" csize="300,50,0,0" alignChildH="10,0.1,0">
            <child ctype="lbbtn" t="2" str="A" csize="50,50,0,0"/>
            <child ctype="lbbtn" t="3" str="B" csize="50,50,0,0"/>
          </child></layer>)");
    // The zorder of 5 is added to a base of 0x8000000 for this layer.
    EXPECT_EQ(dialog->z(), 0x8000005);
    const Node* menu = dialog->childByTag(1);
    EXPECT_EQ(menu->childByTag(3)->boundingBox().left() -
                  menu->childByTag(2)->boundingBox().right(),
              50); // 10 plus a tenth of 400
}

TEST_F(LayoutTest, AScrollLayerShowsTheTopOfItsContainer) {
    auto* dialog = build<CommonLayer>(R"(
        <layer csize="400,300,0,0"><child ctype="scrolllayer" t="1" scrolldir="1" csize="200,100,0,0">
          <child ctype="node" t="2" touch="child" csize="0,0,1,3"><child ctype="node" t="3"/></child>
        </child></layer>)");
    auto* view = dynamic_cast<pane::ScrollView*>(dialog->childByTag(1));
    ASSERT_TRUE(view);
    EXPECT_EQ(view->viewSize(), (Size{200, 100}));
    EXPECT_EQ(view->contentSize(), (Size{200, 300}));
    // The container is three times as high as the view, 300 against 100. An offset of 0 would show
    // its bottom, so its top needs 100 - 300 = -200.
    EXPECT_EQ(view->contentOffset(), (Vec2{0, -200}));
    EXPECT_TRUE(NodeUtil::getDeepChildByTag(dialog, 3));
}

TEST_F(LayoutTest, ArrangesRowsAndColumns) {
    // Lists x and y of the three children, then the width and height of the layout itself.
    const auto corners = [&](const char* attributes) {
        auto* dialog = build<CommonLayer>(
            std::string("<layer><child ctype='linear_layout' t='1' ") + attributes +
            "><child ctype='node' t='2' csize='10,10,0,0'/>"
            "<child ctype='node' t='3' csize='20,20,0,0'/>"
            "<child ctype='node' t='4' csize='10,10,0,0'/></child></layer>");
        std::vector<float> numbers;
        Node* layout = dialog->childByTag(1);
        for (int tag : {2, 3, 4}) {
            numbers.push_back(layout->childByTag(tag)->position().x);
            numbers.push_back(layout->childByTag(tag)->position().y);
        }
        numbers.push_back(layout->contentSize().width);
        numbers.push_back(layout->contentSize().height);
        return numbers;
    };
    // A column is the default: 10 + 20 + 10 and two gaps of 5 make 50. The first child is on top
    // at 50 - 10 = 40.
    EXPECT_THAT(corners("space='3,5'"), ElementsAre(0, 40, 0, 15, 0, 0, 20, 50));
    // In a row the gap is 3, so the children start at 0, 13 and 36, with their upper edges in
    // line.
    EXPECT_THAT(corners("dir='0' space='3,5'"), ElementsAre(0, 10, 13, 0, 36, 10, 46, 20));
    // Here the row wraps: two children take 33 of the 35, and the third would need 46. The layout
    // becomes 33 wide, not 35, and 20 + 5 + 10 = 35 high.
    EXPECT_THAT(corners("dir='-1' csize='35,0,0,0' space='3,5'"),
                ElementsAre(0, 25, 13, 15, 0, 0, 33, 35));
}

TEST_F(LayoutTest, LabelsGrowWithTheirText) {
    auto* dialog = build<CommonLayer>(R"(
        <layer><child ctype="label" t="1" csize="100,90,0,0" str="短" variable_length="1"/></layer>)");
    auto* label = dynamic_cast<CTTFLabel*>(dialog->childByTag(1));
    ASSERT_TRUE(label);
    label->setText("很长很长很长很长很长很长很长的一段文字");
    EXPECT_GT(label->contentSize().height, 90);
    label->setText("短");
    // The height from the layout is a lower limit, to which the label returns when its text is
    // short again.
    EXPECT_EQ(label->contentSize().height, 90);
}

} // namespace
