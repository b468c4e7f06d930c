/*
 * Keeps the latest chat lines in a fixed grid of rows and lets them expire from the oldest on.
 * Initialisation fills the grid with labels and subscribes to each chat channel of the lead hero.
 * An added line becomes a ChatText, takes one or two entries at the back of said_, and pushes out
 * old messages when the rows no longer suffice. After each such change show() copies said_ to the
 * labels and restarts the timer that removes the next message.
 */
#include "Classes/UI/Dialog/chat/main_screen_chat_layer.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/world.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

namespace Hollowmere {

const LayoutNeeds MainScreenChatLayer::kNeeds =
    NeedsOf<MainScreenChatLayer>("ui/config/ui_config_chat_mainscreen.xml")
        .part(13791, &MainScreenChatLayer::rows_);

bool MainScreenChatLayer::initAfterCreate() {
    // Without the grid nothing is subscribed. show() uses rows_ unchecked and relies on this and
    // on the check in addMsg().
    if (!rows_) return true;
    for (unsigned i = 0; i < rows_->cells().rows; ++i)
        if (auto* row = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<CTTFLabel>(
                "chat_label", rows_))
            rows_->addUnit(row, i, int(i), false);
    rows_->placeUnits(false);
    show();
    const auto hero = leadHero();
    for (int type = 0; hero && type < kChatTypes; ++type)
        subscriptions_[size_t(type)] =
            hero->get_Chat(ChatType(type))
                .ChatChanged.subscribe([this](ChatEvent event, ChatType channel, int flags,
                                              const XString& line, const XString& sender,
                                              const XString&, unsigned vip) {
                    if (event == Chat_Added) onChatChanged(channel, flags != 0, line, sender, vip);
                });
    return true;
}

void MainScreenChatLayer::onChatChanged(ChatType channel, bool highlighted, const XString& line,
                                        const XString& sender, unsigned vip) {
    const bool own = !sender.IsEmpty() && isHeroesName(sender);
    // Channel name and level appear only together: level 0, a system line or the HidesVip setting
    // suppresses both.
    const bool withBadge = vip && channel != Chat_System && !GameWorld::shared()->get_HidesVip();
    addMsg({.channel = withBadge ? ChatChannelName(channel) : "",
            .text = line,
            .speaker = sender,
            .vip = withBadge && !(own && channel == Chat_Private) ? vip : 0,
            .color = highlighted ? kHighlightedChatColor
                     : own       ? kOwnChatColor
                                 : kChatColors[channel]});
}

void MainScreenChatLayer::addMsg(ChatText said) {
    if (!rows_ || rows_->units().empty()) return;
    const ChatText rest = splitOff(static_cast<CTTFLabel&>(*rows_->units().front()), said);
    said_.push_back({std::move(said), false});
    if (!rest.text.IsEmpty()) said_.push_back({rest, true});
    while (said_.size() > rows_->units().size()) dropOldest();
    show();
}

/** A message on two rows leaves as a whole. */
void MainScreenChatLayer::dropOldest() {
    // The first entry goes in any case, then its continuation. With A, A2, B this removes A and A2
    // and keeps B. said_ must not be empty on entry.
    do said_.pop_front();
    while (!said_.empty() && said_.front().continues);
}

void MainScreenChatLayer::setWaits(bool waits) {
    if (rows_) rows_->setVisible(!waits);
}

void MainScreenChatLayer::onMsgDisappeared() {
    dropOldest();
    show();
}

/** The oldest row disappears some time after the last change. */
void MainScreenChatLayer::show() {
    constexpr float kShown = 30; // seconds
    for (size_t i = 0; i < rows_->units().size(); ++i) {
        auto* row = static_cast<CTTFLabel*>(rows_->units()[i]);
        row->setVisible(i < said_.size());
        if (i < said_.size()) showFirstLine(*row, said_[i].text);
    }
    // Dropping the pending timer gives the remaining messages the full time after each change:
    // three messages left alone go after 30, 60 and 90 seconds.
    rows_->stopAllMotions();
    if (!said_.empty())
        rows_->run(pane::Sequence::create(
            {pane::delay(kShown), pane::call({this, &MainScreenChatLayer::onMsgDisappeared})}));
}

} // namespace Hollowmere
