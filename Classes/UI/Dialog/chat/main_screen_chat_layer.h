#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/GameControls/chat_line.h"
#include "Classes/unit/chat.h"

#include <array>
#include <deque>

namespace Hollowmere {

class CommonGrid;

/** The last messages beside the chat button, one in each row. Without new messages they disappear
 *  one after the other. */
class MainScreenChatLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    /** Hides the lines for as long as something else uses their place. */
    void setWaits(bool waits);

private:
    void onChatChanged(ChatType channel, bool highlighted, const XString& line,
                       const XString& sender, unsigned vip);
    void addMsg(ChatText said);
    void dropOldest();
    void onMsgDisappeared();
    void show();

    struct Row {
        ChatText text;
        bool continues; // the message of the row above
    };

    pane::Weak<CommonGrid> rows_;
    std::deque<Row> said_;
    std::array<PYX::Subscription, kChatTypes> subscriptions_;
};

} // namespace Hollowmere
