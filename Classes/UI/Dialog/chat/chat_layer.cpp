/*
 * Shows the hero's chat one channel at a time and sends what the player types. Choosing a tab sets
 * channel_ and rebuilds the list from that channel's history; from then on ChatChanged events add
 * or drop single messages. History and events are both turned into Said and drawn by addMsg, so
 * they look alike. lines_ runs parallel to the list and holds the number of list units per
 * message, which is what lets dropOldest remove a whole message. The two must therefore be
 * cleared, extended and shortened together.
 */
#include "Classes/UI/Dialog/chat/chat_layer.h"

#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/tab_bars.h"
#include "Classes/UI/Controller/text_field.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/subject/guild_subject.h"
#include "framework/translation.h"

namespace Hollowmere {

const LayoutNeeds ChatBtnsLayer::kNeeds =
    NeedsOf<ChatBtnsLayer>("ui/config/ui_config_chat_btns.xml")
        .callback("btnDetail", &ChatBtnsLayer::btnLook)
        .callback("btnChat", &ChatBtnsLayer::btnTalk)
        .callback("btnFriend", &ChatBtnsLayer::btnBefriend);

const LayoutNeeds ChatLayer::kNeeds =
    NeedsOf<ChatLayer>("ui/config/ui_config_chat.xml")
        .part(13702, &ChatLayer::send_)
        .part(13703, &ChatLayer::field_)
        .part(13704, &ChatLayer::list_)
        .part(13706, &ChatLayer::tabs_)
        .part(13708, &ChatLayer::hint_)
        .part(13709, &ChatLayer::silence_)
        .part(13731, &ChatLayer::hosts_)
        .callback("btnCallback", &ChatLayer::btnCallback)
        .callback("worldCallback", &ChatLayer::chooseChannel<Chat_World>)
        .callback("privateCallback", &ChatLayer::chooseChannel<Chat_Private>)
        .callback("gangCallback", &ChatLayer::chooseChannel<Chat_Guild>)
        .callback("systemCallback", &ChatLayer::chooseChannel<Chat_System>);

// Without a list or a text field the layer still counts as created, but it subscribes to nothing
// and has no action buttons. Each channel gets its own subscription. A line with neither sender
// nor target is taken as spoken by nobody; one with only the sender missing isn't, and addMsg
// treats it as the hero's own.
bool ChatLayer::initAfterCreate() {
    if (!list_ || !field_) return true;
    actions_ = makeFromLayout<ChatBtnsLayer>(nullptr);
    const auto hero = leadHero();
    for (int type = 0; hero && type < kChatTypes; ++type)
        subscriptions_[size_t(type)] =
            hero->get_Chat(ChatType(type))
                .ChatChanged.subscribe([this](ChatEvent event, ChatType channel, int flags,
                                              const XString& line, const XString& sender,
                                              const XString& target, unsigned vip) {
                    onChatChanged(event, {channel, line, sender,
                                          sender.IsEmpty() && target.IsEmpty(), flags != 0, vip});
                });
    updateContentShow(); // messages may have arrived before this main screen was created
    return true;
}

// Channels

void ChatLayer::setChannel(ChatType channel) {
    // Only the tab is switched here; channel_ itself changes in chooseChannel.
    if (tabs_) tabs_->activateBtn(unsigned(channel), true);
}

// One instance per channel serves as the callback of its tab, so the channel needs no lookup from
// the button.
template <ChatType channel>
void ChatLayer::chooseChannel(pane::Object*) {
    channel_ = channel;
    const bool canSpeak = channel == Chat_World || channel == Chat_Guild;
    // The action buttons belong to a line of the old list, which updateContentShow is about to
    // clear.
    if (actions_) actions_->takeOff();
    // Text can be entered only for the world and the guild. The field is emptied on each change,
    // so a draft for one channel can't be sent to another.
    if (field_) {
        field_->setString("");
        field_->setVisible(canSpeak);
    }
    if (send_) send_->setVisible(canSpeak);
    if (hint_) hint_->setVisible(channel == Chat_Private);
    for (int type = 0; type < kChatTypes; ++type)
        SetShown(hosts_[size_t(type)].get(), type == channel);
    updateContentShow();
    CMainGameLayer* display = mainScreen();
    if (channel == Chat_Private && display) display->stopChatAnimate("");
}

// Rebuilds the list from the history of channel_. The history marks the hero's lines with a flag,
// so his name is filled in here to let addMsg recognise them; an entry that isn't his and has no
// name becomes one by nobody.
void ChatLayer::updateContentShow() {
    const auto hero = leadHero();
    if (!list_ || !hero) return;
    list_->clear();
    lines_.clear();
    for (const auto& line : hero->get_Chat(channel_).get_History())
        addMsg({line.type, line.text, line.own ? hero->get_Name() : line.name,
                !line.own && line.name.IsEmpty(), line.flags != 0, line.vip});
    SetShown(silence_.get(), list_->getUnitCounts() == 0);
    list_->placePages(true, true, CommonPageScroll::kShowLast);
}

void ChatLayer::onChatChanged(ChatEvent event, const Said& said) {
    const bool shown = said.type == channel_;
    // A drop matters only for the channel on display: the others are read afresh from their
    // history when chosen.
    if (event == Chat_OldestDropped && shown) dropOldest();
    if (event != Chat_Added || !list_) return;
    // The guild's channel also keeps private lines; they appear when it is selected again.
    if (channel_ == Chat_Guild && said.type == Chat_Private) lines_.push_back(0);
    // The world's list takes messages of the other channels too, except the system's. For example,
    // a guild line is added while the world is shown, but a world line is skipped while the guild
    // is shown.
    if (!shown && (channel_ != Chat_World || said.type == Chat_System)) return;
    addMsg(said);
    list_->placePages(true, true, CommonPageScroll::kShowLast);
}

// Messages

void ChatLayer::addMsg(const Said& said) {
    if (!list_ || !field_) return;
    // An empty speaker means the hero unless the message is by nobody: sender "" with target "Ann"
    // is his own line to Ann, while both empty is a notice.
    const bool own = !said.byNobody && (said.speaker.IsEmpty() || isHeroesName(said.speaker));
    const bool inSystem = channel_ == Chat_System;
    const bool withoutBadge = inSystem || (own && channel_ == Chat_Private);
    // Highlighting wins over the hero's own colour, and that wins over the colour of the channel.
    const pane::Rgb color = said.highlighted ? kHighlightedChatColor
                            : own            ? kOwnChatColor
                                             : kChatColors[said.type];
    const auto lines = MsgUnitCtl::cut({.channel = inSystem ? "" : ChatChannelName(said.type),
                                        .text = said.text,
                                        .speaker = said.byNobody ? XString() : said.speaker,
                                        .vip = withoutBadge ? 0 : said.vip,
                                        .color = color},
                                       ChatFont::of(*field_, *list_));
    for (MsgUnitCtl* line : lines) line->setListener({this, &ChatLayer::onMsgUnitClicked});
    addMessage(*list_, lines);
    SetShown(silence_.get(), false);
    // A long text is cut into several units, so their number is kept for dropOldest.
    lines_.push_back(lines.size());
}

// Removes the units of the oldest message. Index 0 is right on every pass because the remaining
// units move up. With lines_ {2, 0, 1} the first call removes two units, the second none, since
// that message was never drawn, and the third one.
void ChatLayer::dropOldest() {
    if (lines_.empty() || !list_) return;
    for (size_t i = 0; i < lines_.front(); ++i) list_->removeUnit(0);
    lines_.pop_front();
    list_->placePages(true, true, CommonPageScroll::kShowLast);
}

/** The sent line is shown when the channel announces it. */
void ChatLayer::btnCallback(pane::Object*) {
    const auto hero = leadHero();
    if (!hero || !field_) return;
    const XString text = field_->typedText();
    if (text.IsEmpty()) return;
    const auto guilds = heroSubject<QVGuildSubject>();
    // A guild message from a hero without a guild reaches nobody, so its text is kept.
    const bool isHeard = channel_ != Chat_Guild || (guilds && guilds->HasGuild());
    hero->Chat_sayMsg(channel_, text, {});
    if (isHeard) field_->setString(""); // if not sent, the text stays in the field
}

void ChatLayer::onMsgUnitClicked(pane::Node* clicked) {
    auto* line = dynamic_cast<MsgUnitCtl*>(clicked);
    if (!line || !actions_) return;
    if (isHeroesName(line->ownerName())) {
        refuse(TR("这是我自己说的话"));
        return;
    }
    // Only the first line of a message has an owner.
    const auto goesOn = [&](unsigned next) {
        const auto* unit = dynamic_cast<MsgUnitCtl*>(list_->getUnit(next));
        return unit && unit->ownerName().IsEmpty();
    };
    // Finds the clicked unit, then goes on to the last unit of the same message. With owners
    // "Ann", "", "", "Bob" and a click on the first, last goes from 0 to 2, so the actions are
    // given the whole extent of Ann's message.
    unsigned last = 0;
    while (last < list_->getUnitCounts() && list_->getUnit(last) != line) ++last;
    while (goesOn(last + 1)) ++last;
    actions_->openBeside(*line, line->ownerName(), list_->getUnit(last));
}

} // namespace Hollowmere
