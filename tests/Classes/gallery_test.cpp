#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Dialog/Message/message_layer.h"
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
  <child common_type="label_good" str="+128" position="9,9,-110,-324,0,0"/>
  <child common_type="text_field" str="输入数量" csize="240,48,0,0" position="9,9,-130,-376,0,0"/>
  <child common_type="switch" csize="130,44,0,0" position="3,3,-310,36,0,0"/>
  <child ctype="menu" csize="320,58,0,0" position="1,1,60,28,0,0">
    <child common_type="btn_jade" str="丢弃" position="4,4,0,0,0,0"/>
    <child common_type="btn_gold" str="使用" position="6,6,0,0,0,0"/>
  </child>
</layer>)";

class GalleryTest : public DialogStage {};

TEST_F(GalleryTest, AWindowOfCommonTemplates) {
    ASSERT_TRUE(build<CommonLayer>(kWindow));
    surface.untilLoaded();
    save("dialog_window");
}

TEST_F(GalleryTest, AQuestionOverAWindow) {
    ASSERT_TRUE(build<CommonLayer>(kWindow));
    auto* box = MessageLayer::create("真的要丢弃青锋剑吗？\n丢弃之后无法找回。", 3, "丢弃物品");
    ASSERT_TRUE(box);
    unsigned result = 0;
    box->m_closeDelegate = [&result](unsigned code) { result = code; };
    surface.untilLoaded();
    save("dialog_question");
    surface.tap(200, 200); // the window below must not feel it
    EXPECT_EQ(result, 0u);
    surface.back();
    surface.frames(1);
    EXPECT_EQ(result, 2u);
}

} // namespace
