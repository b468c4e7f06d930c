/*
 * Builds whole dialogs from layouts written here and saves each under a name once its pictures are
 * loaded. On the way it checks how they behave: a drag turns the page, and a question keeps taps
 * from the window below and answers the back key. The order is the same throughout: build, wait
 * with untilLoaded, then save, as a picture that is still loading would be missing from the
 * result.
 */
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Dialog/Message/message_layer.h"
#include "Classes/UI/Dialog/Message/message_with_value_layer.h"
#include "Classes/UI/Dialog/Message/tip_info_layer.h"
#include "engine/sprite.h"
#include "tests/Classes/dialog_stage.h"

using namespace Hollowmere;

namespace {

constexpr const char* kWindow = R"(
<layer common_type="window">
  <child common_type="title" str="行囊"/>
  <child common_type="panel" csize="380,400,0,0" position="7,7,36,-56,0,0"/>
  <child ctype="linear_layout" dir="1" space="0,8" position="7,7,50,-70,0,0">
    <child common_type="row_chosen" csize="352,84,0,0"><child common_type="label" str="青锋剑 +3" position="4,4,20,0,0,0"/></child>
    <child common_type="row" csize="352,84,0,0"><child common_type="label" str="乌木符" position="4,4,20,0,0,0"/></child>
    <child common_type="row" csize="352,84,0,0"><child common_type="label" str="回春丹" position="4,4,20,0,0,0"/></child>
  </child>
  <child common_type="paper" csize="400,250,0,0" position="9,9,-36,-56,0,0">
    <child common_type="label_paper" csize="344,190,0,0" position="5,5,0,0,0,0" str="剑身三尺，寒光照夜。相传为雾泽渔人所得，每逢月圆便有低鸣之声。"/>
  </child>
  <child common_type="label_note" str="物攻" position="9,9,-236,-326,0,0"/>
  <child common_type="label_good" str="+128" csize="70,32,0,0" position="9,9,-320,-324,0,0"/>
  <child common_type="progress_track" csize="200,28,0,0" position="9,9,-36,-328,0,0">
    <child ctype="progress" filename="ui/image/common/control/progress_fill_jade.png" percent="60" csize="-8,-8,1,1" position="5,5,0,0,0,0"/>
  </child>
  <child common_type="text_field" str="输入数量" csize="240,48,0,0" position="9,9,-130,-376,0,0"/>
  <child common_type="switch" csize="130,44,0,0" position="3,3,-310,36,0,0"/>
  <child ctype="menu" csize="320,58,0,0" position="1,1,60,28,0,0">
    <child common_type="btn_jade" str="丢弃" position="4,4,0,0,0,0"/>
    <child common_type="btn_gold" str="使用" position="6,6,0,0,0,0"/>
  </child>
</layer>)";

// The test finds the page scroll by its tag, t="2". Five cells of 208 with four gaps of 20 make
// exactly its width of 1120, and two rows of 205 with one gap make 430 of its 440. A page
// therefore holds ten cells.
constexpr const char* kFullScreen = R"(
<layer common_type="fullscreen">
  <child common_type="title" str="集市" position="8,8,0,-4,0,0"/>
  <child ctype="tabbtn1" t="1" csize="474,60,0,0" position="7,7,72,-98,0,0" col_count="3" col_space="12" unit_size="150,60">
    <child common_type="tab" t="10" str="兵器"/>
    <child common_type="tab" t="11" str="丹药"/>
    <child common_type="tab" t="12" str="杂货"/>
  </child>
  <child common_type="panel" csize="1160,516,0,0" position="2,2,0,48,0,0"/>
  <child common_type="pages" t="2" csize="1120,440,0,0" position="2,2,0,104,0,0" g_row_count="2" g_col_count="5"
    g_unit_size="208,205" g_col_space="20" g_row_space="20"/>
</layer>)";

class GalleryTest : public DialogStage {};

TEST_F(GalleryTest, AWindowOfCommonTemplates) {
    ASSERT_TRUE(build<CommonLayer>(kWindow));
    surface.untilLoaded();
    save("dialog_window");
}

TEST_F(GalleryTest, AScreenWithTabsAndPages) {
    auto* dialog = build<CommonLayer>(kFullScreen);
    ASSERT_TRUE(dialog);
    auto* pages = NodeUtil::getDeepChildByTag<CommonPageScroll>(dialog, 2);
    ASSERT_TRUE(pages);
    // Fourteen cells fill the first page with ten and leave four for a second one, without which
    // the drag below would have nowhere to go.
    for (int i = 0; i < 14; ++i) {
        pane::Node* cell = layouts().createCommonCtrlByName(i ? "row" : "row_chosen", nullptr);
        // The same size as g_unit_size in kFullScreen; change both together. The picture and the
        // name stand at 104, half of this width, so they are centred.
        cell->setContentSize({208, 205});
        // Runs through blade1 to blade5 and begins again, so the sixth cell shows blade1 once
        // more.
        const std::string icon = "ui/image/icon/item/blade" + std::to_string(i % 5 + 1) + ".png";
        pane::Sprite* picture = pane::Sprite::create(icon.c_str());
        picture->setPosition({104, 125});
        cell->addChild(picture);
        auto* name = layouts().createNodeFromCommonCtlName<CTTFLabel>("label_center", cell);
        name->setText("长刀");
        name->setPosition({104, 40});
        pages->addUnit(cell, ~0u, false, false);
    }
    pages->placePages(true, true, 0);
    surface.untilLoaded();
    save("dialog_pages");
    // A drag of 700 points to the left, more than half of the page's 1120. The 60 frames give the
    // page time to come to rest before its index is read; indices count from zero, so 1 is the
    // second page.
    surface.drag({1000, 400}, {300, 400});
    surface.frames(60);
    EXPECT_EQ(pages->getChoosedPageIndex(), 1u);
    save("dialog_pages_second");
}

TEST_F(GalleryTest, AQuestionOverAWindow) {
    ASSERT_TRUE(build<CommonLayer>(kWindow));
    auto* box = MessageLayer::create("真的要丢弃青锋剑吗？\n丢弃之后无法找回。", 3, "丢弃物品");
    ASSERT_TRUE(box);
    // Zero stands for "not closed yet", so the check after the tap can tell that the box is still
    // waiting. The delegate writes to this local variable and must not be called after the test
    // has ended.
    unsigned result = 0;
    box->m_closeDelegate = [&result](unsigned code) { result = code; };
    surface.untilLoaded();
    save("dialog_question");
    surface.tap(200, 200); // the window below must not feel it
    EXPECT_EQ(result, 0u);
    // The back key closes the question with code 2. A frame runs before the check, so the answer
    // may also arrive with the next frame.
    surface.back();
    surface.frames(1);
    EXPECT_EQ(result, 2u);
}

TEST_F(GalleryTest, ATipAndAQuestionAboutMoney) {
    ASSERT_TRUE(build<CommonLayer>(kWindow));
    ASSERT_TRUE(TipInfoLayer::create("背包已满，请先整理行囊", 3, false));
    surface.untilLoaded();
    save("dialog_tip");
    // Drops the tip's data before the second dialog is built, while the window stays below both.
    TipInfoLayer::purgeData();
    ASSERT_TRUE(MessageWithValueLayer::create("立即完成修炼？", kShowGoldIngots, 20, "加速"));
    surface.untilLoaded();
    save("dialog_money");
}

} // namespace
