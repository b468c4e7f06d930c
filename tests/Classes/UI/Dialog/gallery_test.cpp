// Plays through the layouts of the folder gallery/ and leaves a picture of each state.

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/tab_bars.h"
#include "Classes/UI/Controller/text_field.h"
#include "Classes/UI/Controller/wheel_scroll.h"
#include "Classes/UI/Dialog/messages/message_with_value_layer.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "engine/app.h"
#include "tests/Classes/UI/Dialog/dialog_stage.h"

#include <fstream>
#include <sstream>

using namespace Hollowmere;
using pane::Node;

namespace {

/** Counts the pressed buttons. The back key and the close button close it. */
class ShownLayer : public CommonLayer {
public:
    // Every name except btnClose leads to onCount, so a layout can be opened here without handlers
    // of its own. The casts give both branches of the choice the same callback type.
    MenuCallback getMenuSelectorFunc(const char* name) override {
        return std::string("btnClose") == name ? static_cast<MenuCallback>(&ShownLayer::onClose)
                                               : static_cast<MenuCallback>(&ShownLayer::onCount);
    }
    void keyBack() override { removeFromParent(); }
    void onClose(pane::Object*) { removeFromParent(); }
    void onCount(pane::Object*) { ++count; }

    int count = 0;
};

/** Records the requested sounds. */
struct ListeningApp : pane::App {
    bool launch() override { return true; }
    void enterBackground() override {}
    void enterForeground() override {}
    unsigned PlaySound(const char* name, bool loop) override {
        sounds.push_back(name);
        return 1;
    }
    std::vector<std::string> sounds;
};

class GalleryTest : public DialogStage {
protected:
    // Reads the whole layout as text, from a path relative to the working directory. A missing
    // file adds nothing to the text, so build then gets an empty layout. Returns only after the
    // wait for loading.
    ShownLayer* open(const std::string& name) {
        std::stringstream layout;
        layout << std::ifstream("gallery/" + name + ".xml").rdbuf();
        auto* layer = build<ShownLayer>(layout.str());
        surface.untilLoaded();
        return layer;
    }
    // A missing tag is recorded as a failure but null is still returned, because the ASSERT macros
    // only work in functions without a result. The tests use the pointer at once, so the tag must
    // exist in the layout.
    template <class Control>
    static Control* part(Node* layer, int tag) {
        auto* control = NodeUtil::getDeepChildByTag<Control>(layer, tag);
        EXPECT_TRUE(control) << tag;
        return control;
    }
    // The box is in the parent's coordinates, so the parent converts its middle to the world,
    // where y grows upwards. Touches count y from the top of the 720 high surface: a world y of
    // 110 becomes 610. The node needs a parent.
    pane::Vec2 middleOf(Node* node) {
        const pane::Rect box = node->boundingBox();
        const pane::Vec2 middle = node->parent()->toWorld(
            {box.left() + box.size.width / 2, box.bottom() + box.size.height / 2});
        return {middle.x, 720 - middle.y};
    }
    void tap(Node* node) {
        const pane::Vec2 middle = middleOf(node);
        surface.tap(middle.x, middle.y);
    }
    Node* picture(const char* path) { return CommonSprite::createWithFile(path); }
    /** A row of a list with an icon and a text. */
    Node* row(const std::string& text, pane::Size size) {
        Node* row = layouts().createCommonCtrlByName("row", nullptr);
        row->setContentSize(size);
        Node* icon = picture("ui/image/icon/item/scroll3.png");
        icon->setScale(0.6f);
        icon->setPosition({44, size.height / 2});
        row->addChild(icon);
        auto* label = layouts().createNodeFromCommonCtlName<CTTFLabel>("label_small", row);
        label->setText(text.c_str());
        // Anchored at its left edge, every text starts at x 86, however long it is.
        label->setAnchor({0, 0.5f});
        label->setPosition({86, size.height / 2});
        return row;
    }
    // Rows take the unit size of the list itself. All of them are added first and then laid out by
    // one placePages call at the end.
    void fillList(CommonPageScroll& list, int count) {
        for (int i = 1; i <= count; ++i)
            list.addUnit(row("第 " + std::to_string(i) + " 封书信", list.gridAttributes.unitSize),
                         CommonPageScroll::kAppend, false, false);
        list.placePages(true, true, 0);
    }
};

TEST_F(GalleryTest, Buttons) {
    ListeningApp app;
    ShownLayer* layer = open("buttons");
    ASSERT_TRUE(layer);
    for (int tag : {2, 4, 6, 8, 12}) part<pane::MenuItem>(layer, tag)->setEnabled(false);
    save("gallery_buttons");
    // Of these seven, 2, 6 and 12 are disabled, which leaves 1, 5, 9 and 13 for the count of 4.
    for (int tag : {1, 2, 5, 6, 9, 12, 13}) tap(part<Node>(layer, tag));
    EXPECT_EQ(layer->count, 4) << "disabled ones are silent";
    part<CTTFLabel>(layer, 22)->setText(std::to_string(layer->count).c_str());
    tap(part<Node>(layer, 20));
    surface.frames(15);
    EXPECT_TRUE(part<CheckBoxButton>(layer, 20)->getChecked());
    // Four enabled buttons and the check box give five clicks.
    EXPECT_EQ(app.sounds, std::vector<std::string>(5, "sound/click.wav"));
    const pane::Vec2 button = middleOf(part<Node>(layer, 1));
    // Pressed without a release, so that the picture catches the button while it is held down.
    surface.press(button.x, button.y);
    surface.frames(4);
    save("gallery_buttons_pressed");
}

TEST_F(GalleryTest, Texts) {
    ShownLayer* layer = open("texts");
    ASSERT_TRUE(layer);
    auto* talk = part<CTalkLabel>(layer, 1);
    talk->setTalk(true);
    talk->setText(
        "老渔人放下烟杆，望着水面：“雾起的时候，别应声。”他顿了顿，又说：“谁唤你都别应。”");
    part<CTTFLabel>(layer, 2)->setText("写得越多，这块底板就越高，文字永远不会超出它的边缘。");
    part<CRollLabel>(layer, 6)->setText("恭喜 沈青梧 获得了 夜雨长剑");
    auto* name = part<CTextField>(layer, 3);
    // The tap gives the field the focus; without it the typed text would have no receiver.
    tap(name);
    surface.type("沈青梧");
    surface.frames(67); // between two blinks
    save("gallery_texts");
    // Together with the 67 frames above, the talk has had at least 187 frames to finish; the
    // picture is taken before that.
    surface.frames(120);
    EXPECT_TRUE(talk->isFinished());
    EXPECT_STREQ(name->getString(), "沈青梧");
}

TEST_F(GalleryTest, Lists) {
    ShownLayer* layer = open("lists");
    ASSERT_TRUE(layer);
    auto* pages = part<CommonPageScroll>(layer, 1);
    auto* grid = part<CommonGrid>(layer, 2);
    const char* icons[] = {"blade", "fan", "robe", "ring", "gem", "pill", "key", "ore", "herb"};
    for (int i = 0; i < 14; ++i) {
        // The nine names and the numbers 1 to 5 are cycled separately, so item 13 becomes
        // gem4.png: 13 % 9 is 4 and 13 % 5 + 1 is 4. The 9 must match the length of icons.
        const std::string path =
            "ui/image/icon/item/" + std::string(icons[i % 9]) + std::to_string(i % 5 + 1) + ".png";
        pages->addUnit(picture(path.c_str()), CommonPageScroll::kAppend, true, false);
        if (i < 4) grid->addUnit(picture(path.c_str()), unsigned(i), i, true);
    }
    pages->placePages(true, false, 0);
    grid->placeUnits(false);
    fillList(*part<CommonPageScroll>(layer, 3), 12);
    save("gallery_lists");

    // Dragging left by 300 turns to the second page, whose index is 1. The frames below let both
    // scrolls settle before the index is read.
    surface.drag({600, 260}, {300, 260});
    const pane::Vec2 list = middleOf(part<Node>(layer, 3));
    surface.drag({list.x, list.y + 100}, {list.x, list.y - 100});
    surface.frames(60);
    EXPECT_EQ(pages->getChoosedPageIndex(), 1u);
    save("gallery_lists_moved");
}

TEST_F(GalleryTest, Tabs) {
    ShownLayer* layer = open("tabs");
    ASSERT_TRUE(layer);
    auto* wheel = part<WheelScroll>(layer, 3);
    for (const char* name :
         {"keeper1m", "keeper1f", "keeper2m", "keeper2f", "keeper3m", "keeper3f"}) {
        // Each entry of the wheel takes two nodes, and one node cannot stand in two places, so the
        // lambda builds a new cell on every call. The head at 78, 70 sits in the middle of the 156
        // by 140 cell.
        const auto unit = [&] {
            Node* cell = Node::create();
            cell->setContentSize({156, 140});
            Node* head = picture(("ui/image/head/" + std::string(name) + ".png").c_str());
            head->setPosition({78, 70});
            cell->addChild(head);
            return cell;
        };
        wheel->AddUnit(unit(), unit());
    }
    wheel->ResetPos();
    wheel->SetChoose(0);
    save("gallery_tabs");
    const auto* bar = part<TabBar>(layer, 1);
    const auto* periods = part<TabBar>(layer, 2);
    tap(bar->getUnit(1));
    tap(periods->getUnit(2));
    surface.drag({700, 560}, {480, 560});
    surface.frames(60);
    // One for each tapped tab; the drag must add none.
    EXPECT_EQ(layer->count, 2);
    save("gallery_tabs_chosen");
}

TEST_F(GalleryTest, AScreenWithTabsAndPages) {
    ShownLayer* layer = open("market");
    ASSERT_TRUE(layer);
    auto* pages = part<CommonPageScroll>(layer, 2);
    for (int i = 0; i < 14; ++i) {
        Node* cell = layouts().createCommonCtrlByName(i ? "row" : "row_chosen", nullptr);
        cell->setContentSize(pages->gridAttributes.unitSize);
        const std::string icon = "ui/image/icon/item/blade" + std::to_string(i % 5 + 1) + ".png";
        Node* blade = picture(icon.c_str());
        blade->setPosition({104, 125});
        cell->addChild(blade);
        auto* name = layouts().createNodeFromCommonCtlName<CTTFLabel>("label_center", cell);
        name->setText("长刀");
        name->setPosition({104, 40});
        pages->addUnit(cell, CommonPageScroll::kAppend, false, false);
    }
    pages->placePages(true, true, 0);
    save("dialog_pages");
    surface.drag({1000, 400}, {300, 400});
    surface.frames(60);
    EXPECT_EQ(pages->getChoosedPageIndex(), 1u);
    save("dialog_pages_second");
}

TEST_F(GalleryTest, Places) {
    ShownLayer* layer = open("place");
    ASSERT_TRUE(layer);
    auto* list = part<CommonPageScroll>(layer, 2);
    for (int i = 0; i < 6; ++i) {
        Node* cell = layouts().createCommonCtrlByName("board", nullptr);
        cell->setContentSize(list->gridAttributes.unitSize);
        // The first three places get medal_1 to medal_3, hence i + 1; the other three stay without
        // one.
        if (i < 3) {
            Node* medal =
                layouts().createCommonCtrlByName(("medal_" + std::to_string(i + 1)).c_str(), cell);
            medal->setPosition({60, 56});
        }
        list->addUnit(cell, CommonPageScroll::kAppend, false, false);
    }
    list->placePages(true, true, 0);
    save("dialog_place");
    tap(part<TabBar>(layer, 1)->getUnit(2));
    surface.frames(30);
    EXPECT_EQ(part<TabBar>(layer, 1)->getChoosedIndex(), 2u);
    save("dialog_place_other_tab");
}

TEST_F(GalleryTest, Pictures) {
    ASSERT_TRUE(open("pictures"));
    save("gallery_pictures");
}

TEST_F(GalleryTest, AQuestionAboveAWindowAndAList) {
    ShownLayer* below = open("lists");
    auto* list = part<CommonPageScroll>(below, 3);
    fillList(*list, 12);
    // Holding the window keeps the object alive after it removes itself on the back key, so
    // running() can still be asked at the end.
    const pane::Own<ShownLayer> window = open("bag");
    ASSERT_TRUE(window);
    save("dialog_window");
    auto* box = MessageLayer::create("真的要丢弃青锋剑吗？\n丢弃之后无法找回。", 3, "丢弃物品");
    ASSERT_TRUE(box);
    unsigned result = 0;
    // 0 stands for no answer yet. The lambda writes to the local by reference, so result has to
    // outlive any call of the delegate.
    box->m_closeDelegate = [&result](unsigned code) { result = code; };
    surface.untilLoaded();
    save("dialog_question");

    // A tap reaches the list only when nothing covers it.
    const pane::Vec2 middle = middleOf(list);
    // Returns how far a drag of 160 upwards moved the list, after 60 frames for it to settle. The
    // result is 0 while something above takes the touches.
    const auto pull = [&] {
        const float before = list->contentOffset().y;
        surface.drag({middle.x, middle.y + 80}, {middle.x, middle.y - 80});
        surface.frames(60);
        return list->contentOffset().y - before;
    };
    surface.tap(640, 610);
    EXPECT_EQ(pull(), 0);
    EXPECT_EQ(result, 0u);
    // Back reaches only the topmost layer: the question reports code 2 and the window below it
    // stays.
    surface.back();
    surface.frames(1);
    EXPECT_EQ(result, 2u);
    EXPECT_TRUE(window->running());

    // The window alone still keeps touches from the list, until the next back removes it.
    EXPECT_EQ(pull(), 0);
    surface.back();
    surface.frames(1);
    EXPECT_FALSE(window->running());
    EXPECT_TRUE(below->running());

    // Nothing covers the list now, so nearly all of the 160 must arrive. The ten further frames
    // below show that it has come to rest.
    EXPECT_GT(pull(), 150);
    const float rest = list->contentOffset().y;
    surface.frames(10);
    EXPECT_EQ(list->contentOffset().y, rest);
}

TEST_F(GalleryTest, ATipAndAQuestionAboutMoney) {
    ASSERT_TRUE(open("bag"));
    ASSERT_TRUE(TipInfoLayer::create("背包已满，请先整理行囊", 3, false));
    surface.untilLoaded();
    save("dialog_tip");
    TipInfoLayer::purgeData();
    ASSERT_TRUE(MessageWithValueLayer::create("立即完成修炼？", ValueIcon_GoldIngots, 20, "加速"));
    surface.untilLoaded();
    save("dialog_money");
}

} // namespace
