/*
 * Holds private conversations with one partner at a time and keeps a row of buttons for recent
 * partners. setTargetName is the way into a conversation: it swaps the unsent drafts, then redraws
 * names, title, friendship and content for the new target_. The text shown comes from the stored
 * profile, not from the chat event, which only triggers a redraw or, for a stranger to the present
 * conversation, marks his name as unread. Sending clears the field at once; isHeard_ records
 * whether the hero's line came back, and if it didn't, takeBack restores the text.
 */
#include "Classes/UI/Dialog/chat/chat_private_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/text_field.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/chat_line.h"
#include "Classes/UI/GameControls/player_actions.h"
#include "Classes/application/config.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/rules/names.h"
#include "Classes/subject/friends_subject.h"
#include "framework/translation.h"

#include <cstdlib>
#include <utility>

namespace Hollowmere {

const LayoutNeeds ChatPrivateLayer::kNeeds =
    NeedsOf<ChatPrivateLayer>("ui/config/ui_config_chat_private.xml")
        .part(13751, &ChatPrivateLayer::title_)
        .part(13761, &ChatPrivateLayer::field_)
        .part(13762, &ChatPrivateLayer::list_)
        .part(13763, &ChatPrivateLayer::befriend_)
        .part(13770, &ChatPrivateLayer::names_)
        .callback("btnSent", &ChatPrivateLayer::btnSent)
        .callback("btnFriend", &ChatPrivateLayer::btnFriend)
        .callback("btnDetail", &ChatPrivateLayer::btnDetail)
        .callback("btnBlackList", &ChatPrivateLayer::btnBlackList)
        .callback("btnClose", &ChatPrivateLayer::btnClose)
        .callback("btnTalkedName", &ChatPrivateLayer::btnTalkedName);

bool ChatPrivateLayer::initAfterCreate() {
    updateTalkedNames();
    if (const auto hero = leadHero())
        ofChat_ = hero->get_Chat(Chat_Private)
                      .ChatChanged.subscribe([this](ChatEvent event, ChatType channel, int,
                                                    const XString&, const XString& sender,
                                                    const XString& target, unsigned vip) {
                          if (event != Chat_Added || channel != Chat_Private) return;
                          // The hero's own line has come back from the server, which the check in
                          // btnSent waits for.
                          if (isHeroesName(sender)) isHeard_ = true;
                          // Both directions count: the partner is the sender of his lines and the
                          // target of the hero's. Lines between the hero and somebody else leave
                          // the list alone.
                          if (IsSameName(target_, sender) || IsSameName(target_, target))
                              updateContent(vip);
                          else if (!isHeroesName(sender))
                              hearFrom(sender);
                      });
    if (const auto society = heroSubject<QVSocietySubject>())
        ofSociety_ = society->SocietyChanged.subscribe(
            [this](QVSocietySubject*, SocietyEvent, const XString&) { showFriendship(); });
    return true;
}

void ChatPrivateLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    CMainGameLayer* display = mainScreen();
    if (visible && display && !target_.IsEmpty()) display->stopChatAnimate(target_);
}

// Partners

void ChatPrivateLayer::setTargetName(const XString& name) {
    // Choosing the present partner again must not touch the field, where a draft may stand.
    if (IsSameName(name, target_)) return;
    remember(name);
    unread_.erase(name);
    // The draft is stored under the old partner before target_ changes, otherwise it would turn up
    // in the wrong conversation. A partner without a draft gets an empty field.
    if (field_) {
        unsent_[target_] = field_->typedText();
        field_->setString(unsent_[name]);
    }
    target_ = name;
    // This comes after remember and the removal from unread_, so that the new partner is shown
    // first and without his mark.
    updateTalkedNames();
    SetText(title_, name);
    showFriendship();
    updateContent(0);
    if (CMainGameLayer* display = mainScreen()) display->stopChatAnimate(name);
}

void ChatPrivateLayer::showFriendship() {
    if (befriend_) befriend_->setString(isFriend(target_) ? TR("已是好友") : TR("加好友"));
}

// Keeps talked_ free of duplicates, oldest first, with at most kMostNames entries. Removing the
// known name before checking the size keeps a repeated name from pushing out another: {A, B, C}
// with A becomes {B, C, A}. The name must not be a reference into talked_, since the erasing would
// change it before it is added.
void ChatPrivateLayer::remember(const XString& name) {
    std::erase_if(talked_, [&](const XString& known) { return IsSameName(known, name); });
    if (talked_.size() >= kMostNames) talked_.erase(talked_.begin());
    talked_.push_back(name);
}

/** Somebody else has written: he gets the first place below the present partner, and a mark. */
void ChatPrivateLayer::hearFrom(const XString& name) {
    // With {A, B} and present partner B, a message from C gives {A, C, B}, shown as B, C, A. When
    // C writes again the order ends up the same, so the comparison finds no change and the buttons
    // need no rest.
    const auto before = talked_;
    remember(name);
    if (!target_.IsEmpty()) remember(target_);
    if (talked_ != before && names_[0]) SecondTap::restList(names_[0]->parent());
    unread_.insert(name);
    updateTalkedNames();
}

void ChatPrivateLayer::updateTalkedNames() {
    constexpr float kFace = -46; // beside the button
    constexpr int kMark = 10;
    for (size_t i = 0; i < kMostNames; ++i) {
        // A button may be missing from the layout; the other names are still shown.
        if (!names_[i]) continue;
        names_[i]->setVisible(i < talked_.size());
        if (i >= talked_.size()) continue;
        // The newest name is last in talked_ but belongs on the first button: of three names,
        // button 0 shows index 2. The check above keeps this subtraction from going below zero.
        const XString& name = talked_[talked_.size() - 1 - i];
        names_[i]->setString(name);
        showSpeaker(*names_[i], name, kFace);
        SetShown(names_[i]->childByTag(kMark), unread_.contains(name));
    }
}

void ChatPrivateLayer::btnTalkedName(pane::Object* button) {
    SecondTap::rest(); // the former partner has moved below the finger
    // The name is copied because setTargetName calls remember, which erases that very element of
    // talked_.
    for (size_t i = 0; i < talked_.size(); ++i)
        if (names_[i] == button) return setTargetName(XString(talked_[talked_.size() - 1 - i]));
}

void ChatPrivateLayer::btnFriend(pane::Object*) {
    if (!target_.IsEmpty()) befriendPlayer(target_);
}

void ChatPrivateLayer::btnDetail(pane::Object*) {
    lookAtPlayer(target_);
}

void ChatPrivateLayer::btnBlackList(pane::Object*) {
    blockPlayer(target_);
}

void ChatPrivateLayer::btnClose(pane::Object*) {
    GameDialogs::shared()->popTopmostUI(this);
}

// Conversation

void ChatPrivateLayer::updateContent(unsigned vip) {
    if (!list_) return;
    list_->clear();
    const auto hero = leadHero();
    if (!hero || target_.IsEmpty()) return;
    // Descends from "Chat" to the hero's node and then to the partner's. If one of them is
    // missing, talk becomes null, the remaining steps are skipped and the list stays empty.
    const XmlNode* talk = &GameConfig::shared()->get_Profile();
    for (const XString& name :
         {XString("Chat"), PYX::ProfileKey(hero->get_Name()), PYX::ProfileKey(target_)})
        if (talk) talk = talk->FindFirstNode(name);
    if (!talk) return;
    // The level stored with the conversation takes precedence; the one passed in serves only if
    // none is stored.
    const XString& known = talk->FindAttribValue("vLv");
    if (!known.IsEmpty()) vip = unsigned(atoi(known));
    for (int cursor = 0; const XmlNode* line = talk->FindNextNode(cursor, "d");)
        addMsg(line->FindAttribValue("m"), line->FindAttribValue("s") == "i", vip);
    list_->placePages(true, true, CommonPageScroll::kShowLast);
}

// Relies on updateContent having checked list_. The sentence calls the hero "me" in the player's
// language, while the speaker is given by his real name.
void ChatPrivateLayer::addMsg(const XString& text, bool own, unsigned vip) {
    const auto hero = leadHero();
    if (!field_ || !hero) return;
    const XString me = TR("我");
    const XString said = PrivateSentence(own ? me : target_, own ? target_ : me, text);
    addMessage(*list_, MsgUnitCtl::cut({.channel = ChatChannelName(Chat_Private),
                                        .text = said,
                                        .speaker = own ? hero->get_Name() : target_,
                                        .vip = own ? 0 : vip,
                                        .color = own ? kOwnChatColor : kChatColors[Chat_World]},
                                       ChatFont::of(*field_, *list_)));
}

/** The sent line is shown when the server sends it back. If it doesn't, the partner has not got it,
 *  and the player may try again. */
void ChatPrivateLayer::btnSent(pane::Object*) {
    const auto hero = leadHero();
    if (!hero || !field_ || target_.IsEmpty()) return;
    const XString text = field_->typedText();
    if (text.IsEmpty()) return;
    hero->Chat_sayMsg(Chat_Private, text, target_);
    field_->setString("");
    // The answer may come after the layer is gone or the partner has changed, hence the weak
    // pointer and the copies of text and name. Reading isHeard_ also resets it, so that the next
    // message has to be confirmed anew.
    const auto check = [talk = pane::Weak<ChatPrivateLayer>(this), text, partner = target_] {
        if (talk && !std::exchange(talk->isHeard_, false)) talk->takeBack(text, partner);
        return false; // another notice tells of a lost connection
    };
    WhenAllIsAnswered(check, check);
}

// If the player has moved on to another partner, the text becomes the draft of the former one and
// reappears when setTargetName returns to him.
void ChatPrivateLayer::takeBack(const XString& text, const XString& partner) {
    if (!IsSameName(partner, target_))
        unsent_[partner] = text;
    else if (field_ && field_->typedText().IsEmpty()) // he may be writing something else already
        field_->setString(text);
}

} // namespace Hollowmere
