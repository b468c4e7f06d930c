/*
 * Plays chat messages to the main display and compares what its chat dialogs show. hear() wraps a
 * text in a packet and delivers it, part() finds a control by its tag, and linesOf() reads a list
 * back as plain texts. The tests cover the list of a channel, private talks and the rows on the
 * main screen. Their expected texts depend on how many messages came before, since old ones drop
 * out.
 */
#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/text_field.h"
#include "Classes/UI/Dialog/chat/chat_layer.h"
#include "Classes/UI/Dialog/chat/chat_private_layer.h"
#include "Classes/UI/Dialog/chat/main_screen_chat_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/netpkt/session_records.h"
#include "tests/Classes/unit/hero_stage.h"

#include <algorithm>

using namespace Hollowmere;
using pane::Node;

namespace {

/** The main screen of a hero who receives chat messages. */
class ChatDialogs : public HeroStage {
protected:
    ChatDialogs() : HeroStage(1280, 720) {
        display = CMainGameLayer::create(scene);
        display->closeAllUI(true);
        surface.frames(2);
    }

    // A private line needs a receiver to tell whose talk it belongs to; here that is the hero, so
    // hear() only makes incoming ones.
    void hear(ChatType channel, const XString& speaker, const XString& text) {
        NetPacket_Msg line;
        line.chatType = uint32_t(channel);
        line.text = text;
        line.sender = speaker;
        if (channel == Chat_Private) line.receiver = hero->get_Name();
        receive(PacketId::Talk, line);
    }
    template <class Control>
    static Control* part(Node* dialog, int tag) {
        // EXPECT is used because ASSERT doesn't work in a function that returns a value. A missing
        // control fails the test with its tag, and null is returned.
        auto* found = NodeUtil::getDeepChildByTag<Control>(dialog, tag);
        EXPECT_TRUE(found) << tag;
        return found;
    }
    /** Without the spaces that make room for the speaker's seal. */
    static std::vector<std::string> linesOf(const CommonPageScroll& list) {
        std::vector<std::string> lines;
        for (unsigned i = 0; i < list.getUnitCounts(); ++i) {
            const std::string text = dynamic_cast<pane::Label&>(*list.getUnit(i)).text();
            // A line of nothing but spaces gives npos, which min() cuts to the length, so substr
            // returns an empty text instead of throwing.
            lines.push_back(text.substr(std::min(text.find_first_not_of(' '), text.size())));
        }
        return lines;
    }

    CMainGameLayer* display;
};

TEST_F(ChatDialogs, TheListShowsTheLinesOfTheChannel) {
    ChatLayer* chat = display->getChatLayer();
    ASSERT_TRUE(chat);
    const auto* list = part<CommonPageScroll>(chat, 13704);
    const std::string endless(300, 'w');
    const XString said[] = {"%s%n%d", XString(endless), "你好", "<b>&amp;</b>"};
    for (int i = 0; i < 200; ++i)
        hear(i % 7 ? Chat_World : Chat_Guild, i % 3 ? "听雨/<灯>" : "小满", said[i % 4]);
    NetPacket_Msg own;
    own.chatType = Chat_Private;
    own.text = "我在";
    own.sender = hero->get_Name();
    own.receiver = "小满";
    receive(PacketId::Talk, own);
    const auto live = linesOf(*list);
    EXPECT_EQ(live.back(), "【私聊】我对小满：我在");
    EXPECT_GT(live.size(), 30u) << "some take several lines";
    chat->setChannel(Chat_World);
    // Setting the channel must give the same lines as those added one by one when the messages
    // arrived.
    EXPECT_EQ(live, linesOf(*list));

    // The guild's channel keeps private lines that come later, but does not show them yet.
    chat->setChannel(Chat_Guild);
    for (int i = 0; i < 50; ++i) hear(i % 5 ? Chat_Guild : Chat_Private, "听雨", XString(endless));
    for (int i = 0; i < 31; ++i) hear(Chat_Guild, "听雨", XString(std::to_string(i)));
    EXPECT_EQ(linesOf(*list).size(), 30u);
    EXPECT_EQ(linesOf(*list).front(), "【鬼盟】听雨：1");

    // The buttons must be visible even if the bar is opened and closed quickly.
    for (int tap = 0; tap < 5; ++tap) list->getUnit(0)->qkOnNativeTouchEvent({}, kTouchClick, {});
    surface.frames(30);
    // Each click opens or closes the bar, so five leave it open. The count runs over all bars in
    // the dialog, so the buttons of a second one would raise it above 3.
    int actions = 0;
    for (pane::Node* child : chat->children())
        if (const auto* bar = dynamic_cast<ChatBtnsLayer*>(child))
            for (const pane::Node* button : bar->children())
                actions += button->visible() && dynamic_cast<const pane::MenuItem*>(button);
    EXPECT_EQ(actions, 3);
    hear(Chat_Guild, "听雨", "31");
    surface.frames(2);
    EXPECT_TRUE(std::ranges::any_of(chat->children(), [](const Node* child) {
        return dynamic_cast<const ChatBtnsLayer*>(child);
    })) << "a new line moves the others, but the buttons stay below the finger";

    chat->setChannel(Chat_System);
    for (int i = 0; i < 31; ++i) hear(Chat_System, "", XString(std::to_string(i)));
    EXPECT_EQ(linesOf(*list).size(), 30u) << "only the oldest line is removed";
    EXPECT_EQ(linesOf(*list).front(), "【系统】：1");
}

TEST_F(ChatDialogs, PrivateTalksAreSavedForUnusualNames) {
    const XString strange = "a/b<灯>\xF0\x9F\x8F\xAE";
    hear(Chat_Private, strange, "在吗");
    display->openPrivateChatDialog(strange);
    ChatPrivateLayer* talk = display->getChatPrivateLayer(true);
    ASSERT_TRUE(talk);
    const auto* list = part<CommonPageScroll>(talk, 13762);
    ASSERT_EQ(linesOf(*list).size(), 1u);
    EXPECT_EQ(linesOf(*list)[0], ("【私聊】" + strange + "对我：在吗").c_str());
    hear(Chat_Private, "别人", "找错了");
    EXPECT_EQ(linesOf(*list).size(), 1u);

    // The profile keeps the fifty latest conversations.
    for (int i = 0; i < 48; ++i) hear(Chat_Private, XString(std::to_string(i)), "路过");
    // The strange name, 别人 and the 48 numbers make 50 conversations. This line makes the strange
    // name the latest again, so the next new partner pushes out 别人, now the oldest.
    hear(Chat_Private, strange, "还在吗");
    hear(Chat_Private, "又一个", "路过");
    EXPECT_EQ(linesOf(*list).size(), 2u);
    talk->setTargetName("别人");
    EXPECT_EQ(linesOf(*list).size(), 0u) << "forgotten";

    // The last six conversations have shortcuts.
    for (const char* name : {"一", "二", "三", "四", "五", "六"}) talk->setTargetName(name);
    // 三 is known already, so it moves to the front instead of appearing twice.
    talk->setTargetName("三");
    const char* shown[] = {"三", "六", "五", "四", "二", "一"};
    for (int i = 0; i < 6; ++i) {
        auto* button = part<CMenuTTFLabel>(talk, 13770 + i);
        EXPECT_STREQ(dynamic_cast<pane::Label&>(*button->label()).text().c_str(), shown[i]);
    }
    const auto hasMark = [&](int place) {
        return part<CMenuTTFLabel>(talk, 13770 + place)->childByTag(10)->visible();
    };
    // 二 moves from place 4 to place 1, behind 三, whose talk is open and stays first. The mark goes
    // when the shortcut opens the talk.
    hear(Chat_Private, "二", "看看我");
    EXPECT_FALSE(hasMark(0));
    EXPECT_TRUE(hasMark(1)) << "has written meanwhile";
    part<CMenuTTFLabel>(talk, 13771)->activate();
    EXPECT_EQ(talk->getTargetName(), "二");
    EXPECT_EQ(linesOf(*list).back(), "【私聊】二对我：看看我");
    EXPECT_FALSE(hasMark(0));

    // What was typed for one partner is never sent to another.
    auto* field = part<CTextField>(talk, 13761);
    field->setString("只说给二听");
    talk->setTargetName("三");
    EXPECT_EQ(field->typedText(), "");
    talk->setTargetName("二");
    EXPECT_EQ(field->typedText(), "只说给二听");
}

TEST_F(ChatDialogs, TheMainScreenShowsTheLastMessagesForSomeTime) {
    const auto* rows = part<CommonGrid>(display->getMainScreenChatLayer(), 13791);
    // Joins the visible rows, each followed by a space; in the long texts below, the space inside
    // a message thus shows where its second row begins.
    const auto shown = [&] {
        std::string text;
        for (const Node* row : rows->units())
            if (row->visible()) text += dynamic_cast<const pane::Label&>(*row).text() + " ";
        return text;
    };
    for (const char* text : {"1", "2", "3", "4"}) hear(Chat_World, "雨", text);
    EXPECT_EQ(shown(), "雨：3 雨：4 ");
    // Only the last two of the four messages fit. 3 leaves within these 31 steps, while 4 stays
    // longer and is gone after 70 more.
    surface.frames(31, 1);
    EXPECT_EQ(shown(), "雨：4 ");
    surface.frames(70, 1);
    EXPECT_EQ(shown(), "");

    // A long message takes both rows, and leaves them together.
    hear(Chat_World, "雨", "桥上有灯");
    hear(Chat_World, "雨", "百鬼夜行准备开始，请各盟主组织盟内勇士奋勇杀敌，晚了就没有了");
    EXPECT_EQ(shown(), "雨：百鬼夜行准备开始，请各盟主组织盟内勇士奋勇杀敌，晚 了就没有了 ");
    surface.frames(31, 1);
    EXPECT_EQ(shown(), "");

    // A sentence that ends in the first row is not the end of the message.
    hear(Chat_World, "雨", "桥上的灯都亮了。快来看，河灯已经漂到第三个弯，再不来就要错过了");
    EXPECT_EQ(shown(), "雨：桥上的灯都亮了。快来看，河灯已经漂到第三个弯，再不 来就要错过了 ");

    // One or two letters don't stand alone.
    hear(Chat_World, "雨", "桥上的灯都亮了。快来看，河灯已经漂到第三个弯，再不来。");
    // Filling the first row as before would break after 再不 and leave just 来。 for the second, so
    // the break moves back to the comma.
    EXPECT_EQ(shown(), "雨：桥上的灯都亮了。快来看，河灯已经漂到第三个弯， 再不来。 ");
}

} // namespace
