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

/** What can be done with somebody who speaks. */
class ChatBtnsLayer : public PlayerActions {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
};

/** The talk of the world, of friends and of the guild, and what the server says.
 *
 * The list shows what the chosen channel keeps: a line comes when its channel announces it and goes
 * when the channel drops it. What others say in private or in the guild is heard in the world's
 * list, too. */
class ChatLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    ChatLayer() { m_nNewbieGuideId = 14; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setChannel(ChatType channel);
    ChatType getChannel() const { return channel_; }

private:
    /** Something said, as a channel tells it. */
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
    pane::Weak<pane::Node> send_, hint_;
    pane::Weak<CTabControlButton1> tabs_;
    pane::Own<ChatBtnsLayer> actions_; // in the tree while they are open
    std::deque<size_t> lines_;         // of each message in the list
    std::array<PYX::Subscription, kChatTypes> subscriptions_;
};

} // namespace Hollowmere
