#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/GameControls/chat_line.h"
#include "Classes/UI/GameControls/player_actions.h"
#include "Classes/unit/chat.h"

#include <array>
#include <deque>

namespace Hollowmere {

class CommonPageScroll;
class CTabControlButton1;
class CTextField;

/** The possible actions with the sender of a message. */
class ChatBtnsLayer : public PlayerActions {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
};

/** The chat of the world, of friends and of the guild, and the server's messages.
 *
 *  The list shows the lines that the selected channel keeps: a line is added when the channel
 *  announces it, and removed when the channel drops it. The world's list also contains private
 *  messages and those of the guild. */
class ChatLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    ChatLayer() { m_nNewbieGuideId = 14; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setChannel(ChatType channel);
    ChatType getChannel() const { return channel_; }

private:
    /** A message as a channel announces it. */
    struct Said {
        ChatType type;
        XString text, speaker;
        bool byNobody, highlighted;
        unsigned vip;
    };

    void btnCallback(pane::Object*);
    template <ChatType channel>
    void chooseChannel(pane::Object*);
    void updateContentShow();
    void addMsg(const Said& said);
    void dropOldest();
    void onChatChanged(ChatEvent event, const Said& said);
    void onMsgUnitClicked(pane::Node* line);

    ChatType channel_ = Chat_World;
    pane::Weak<CommonPageScroll> list_;
    pane::Weak<CTextField> field_;
    pane::Weak<pane::Node> send_, hint_, silence_;
    std::array<pane::Weak<pane::Node>, kChatTypes> hosts_; // a figure for each channel
    pane::Weak<CTabControlButton1> tabs_;
    pane::Own<ChatBtnsLayer> actions_; // in the node tree while they are open
    std::deque<size_t> lines_;         // number of lines of each message in the list
    std::array<PYX::Subscription, kChatTypes> subscriptions_;
};

} // namespace Hollowmere
