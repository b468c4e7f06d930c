/*
 * Displays system chat lines in a single label, where each replaces the one before. The
 * subscription made at initialisation feeds addMsg(), which sets the text and has present() start
 * a run of showing, fading and hiding. setVisible() starts that run again for a message that was
 * still on when the layer was hidden.
 */
#include "Classes/UI/Dialog/chat/system_msg_layer.h"

#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/unit/hero_unit.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

namespace Hollowmere {

const LayoutNeeds SystemMsgLayer::kNeeds =
    NeedsOf<SystemMsgLayer>("ui/config/ui_config_chat_system.xml")
        .part(13781, &SystemMsgLayer::message_);

bool SystemMsgLayer::initAfterCreate() {
    if (const auto hero = leadHero())
        subscription_ = hero->get_Chat(Chat_System)
                            .ChatChanged.subscribe([this](ChatEvent event, ChatType channel, int,
                                                          const XString& line, const XString&,
                                                          const XString&, unsigned) {
                                if (event == Chat_Added && channel == Chat_System) addMsg(line);
                            });
    return true;
}

void SystemMsgLayer::addMsg(const XString& text) {
    if (!message_) return;
    message_->setText(text);
    present();
}

/** What was hidden meanwhile is shown for its whole time again. */
void SystemMsgLayer::setVisible(bool shown) {
    // The old visibility is asked before the base class changes it, so showing a visible layer
    // again doesn't prolong the message.
    if (shown && !visible() && hasMessage()) present();
    CommonLayer::setVisible(shown);
}

void SystemMsgLayer::present() {
    constexpr float kShown = 5, kFading = 1; // seconds
    // A run in progress has to stop first, or its fade and hide would hit the new message. The
    // opacity is reset because a fade may have lowered it.
    message_->stopAllMotions();
    message_->setOpacity(255);
    message_->setVisible(true);
    message_->run(
        pane::Sequence::create({pane::delay(kShown), pane::fadeOut(kFading), pane::hide()}));
}

} // namespace Hollowmere
