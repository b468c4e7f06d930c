/*
 * Carries chat lines between the player, the server and the stored history, with one class for
 * each kind of channel. A line to be sent passes the word filter in say and then goes to the
 * server through send or the guild; received lines enter at receivedMsg, which builds the text to
 * show and hands it to keep. That function limits the history and fires ChatChanged. Private lines
 * are also written to the profile. The channels hold the hero weakly, so each use has to check
 * that it still exists.
 */
#include "Classes/unit/chat.h"

#include "Classes/application/config.h"
#include "Classes/application/messages.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/requests.h"
#include "Classes/netpkt/session_records.h"
#include "Classes/rules/forbidden_words.h"
#include "Classes/rules/names.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/subject/match_1v1_subject.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

namespace Hollowmere {

const char* ChatChannelName(int type) {
    switch (type) {
    case Chat_World:
        return TR("【世界】");
    case Chat_Private:
        return TR("【私聊】");
    case Chat_Guild:
        return TR("【鬼盟】");
    default:
        return TR("【系统】");
    }
}

XString PrivateSentence(const XString& speaker, const XString& listener, const XString& text) {
    return PYX::FormatTranslated("%s对%s:%s", speaker.c_str(), listener.c_str(), text.c_str());
}

// The result is true whatever becomes of the line; the player learns of a possible loss only
// through the callback.
bool SendLine(const NetPacket_Msg& line) {
    Request::Talk(line);
    TellIfMissed([] {
        inform(TR("断线前那句话，可能没人听到"));
        return false;
    });
    return true;
}

namespace {

constexpr uint32_t kMarked = 0x100;
constexpr size_t kMostLines = 30;
// Limits the history in memory; the copy in the profile has the two limits below.
constexpr size_t kMostPrivateLines = 10;
constexpr size_t kMostPartners = 50; // partners whose conversations the profile keeps
constexpr size_t kMostKeptLines = 8; // lines for each partner

XString spoken(const XString& speaker, const XString& text) {
    return PYX::FormatTranslated("%s:%s", speaker.c_str(), text.c_str());
}

/** The text of a private message, with sender and receiver. */
XString privateLine(bool own, const ChatMessage& message) {
    const XString me = TR("我");
    return PrivateSentence(own ? me : message.sender, own ? message.target : me, message.text);
}

// Used for the local copy of the player's own line; send puts no flags into the request.
uint32_t flagsOf(const QVHeroUnit& hero) {
    const auto match = hero.QuerySubject<QVMatch1V1Subject>("Match1V1");
    return match && match->get_MarksChat() ? kMarked : 0;
}

// The channel for talks between two players. Each line is filed under the other player, whoever
// wrote it, and goes both into the short history and into the profile, which remembers more
// partners than the history has lines.
class QVPrivateChat : public QVBaseChat {
public:
    QVPrivateChat() : QVBaseChat(Chat_Private) {}

    /** The server sends the line back, so it is not added here. */
    void say(const XString& text, const XString& target) override {
        const auto hero = get_Hero();
        // The filter works on a copy, and its result is tested, not the input: a line that is
        // empty afterwards is not sent.
        XString filtered = text;
        replaceKeywords(filtered);
        if (hero && !filtered.IsEmpty()) send(*hero, filtered, target);
    }
    void receivedMsg(const ChatMessage& message) override {
        const auto hero = get_Hero();
        if (!hero) return;
        const bool own = IsSameName(hero->get_Name(), message.sender);
        // If the hero A writes to B, the line comes back with sender A and target B, so the
        // partner is B. B's answer has sender B and gives the same partner, which keeps both in
        // one conversation.
        const XString& partner = own ? message.target : message.sender;
        store(*hero, partner, own, message);
        keep({own, message.flags, partner, privateLine(own, message), message.vip, Chat_Private},
             message, kMostPrivateLines);
    }
    XString getOriginalMsg(const XString& first, const XString& second,
                           const XString& text) const override {
        return ChatChannelName(Chat_Private) + PrivateSentence(first, second, text);
    }

private:
    // Adds the child if it is missing, so a path through the profile can be followed without
    // checks.
    static XmlNode& childOf(XmlNode& parent, const XString& name) {
        XmlNode* child = parent.FindFirstNode(name);
        return child ? *child : *parent.AddNode(name);
    }

    /** Returns the child of that name and moves it to the end, so that the first child is the least
     *  recently used one. */
    static XmlNode& lastOf(XmlNode& parent, const XString& name) {
        const XmlNode* known = parent.FindFirstNode(name);
        if (known && known != parent.get_Children().back().get()) {
            // Copied before DelNode, which destroys the original and would take the lines of the
            // conversation with it. A child that is already last stays where it is.
            const XmlNode moved = *known;
            parent.DelNode(known);
            *parent.AddNode(name) = moved;
        }
        return childOf(parent, name);
    }

    /** Writes the line into the profile; the dialog of the conversation reads it there. */
    static void store(const QVHeroUnit& hero, const XString& partner, bool own,
                      const ChatMessage& message) {
        // The levels of the tree are "Chat", the hero, the partner and one "d" node for each line,
        // with the text in "m" and the speaker in "s".
        XmlNode& talks = childOf(childOf(GameConfig::shared()->get_Profile(), "Chat"),
                                 PYX::ProfileKey(hero.get_Name()));
        const XString key = PYX::ProfileKey(partner);
        // Only a new partner pushes another out: with 50 stored, the 51st removes the first child,
        // which lastOf has made the least recently used. This test must precede lastOf, which adds
        // the missing node.
        if (!talks.FindFirstNode(key) && talks.get_Children().size() >= kMostPartners)
            talks.DelNode(0);
        XmlNode& talk = lastOf(talks, key);
        // Only the partner's lines set the level, since the player's own carry the hero's VIP
        // level.
        if (!own) talk.AddAttrib("vLv").Format("%d", int(message.vip));
        if (talk.get_Children().size() >= kMostKeptLines) talk.DelNode(0);
        XmlNode& line = *talk.AddNode("d");
        line.AddAttrib("m") = message.text;
        line.AddAttrib("s") = own ? "i" : "he";
        GameConfig::shared()->saveProfileSoon();
    }
};

// The channel of the guild. Lines go out through the guild object instead of send, and nothing
// happens for a hero without a guild.
class QVGuildChat : public QVBaseChat {
public:
    QVGuildChat() : QVBaseChat(Chat_Guild) {}

    void say(const XString& text, const XString& target) override {
        const auto hero = get_Hero();
        if (!hero || !hero->get_Guild()) return;
        XString filtered = text;
        replaceKeywords(filtered);
        // The player's own line appears only if Talk succeeds. It is handed to the hero and not to
        // this channel's receivedMsg, so it takes the hero's way for new messages.
        if (!filtered.IsEmpty() && hero->get_Guild()->Talk(filtered))
            hero->Chat_receivedNewMsg(ownMessage(*hero, filtered, target));
    }
};

// A channel that can only be read: say does nothing. Its lines are stored with the name of the
// channel in front, never as the player's own and without a VIP level.
class QVSystemChat : public QVBaseChat {
public:
    QVSystemChat() : QVBaseChat(Chat_System) {}

    void say(const XString&, const XString&) override {}
    void receivedMsg(const ChatMessage& message) override {
        if (message.text.IsEmpty()) return;
        ChatMessage toAll = message;
        // Listeners get the target from this copy, so the notice names no receiver.
        toAll.target.Empty();
        keep({false, message.flags, message.sender,
              getOriginalMsg(message.sender, {}, message.text), 0, Chat_System},
             toAll, kMostLines);
    }
};

} // namespace

// Types without a class of their own get the base class, which still remembers its type for
// sending and announcing.
std::unique_ptr<QVBaseChat> QVBaseChat::make(ChatType type) {
    switch (type) {
    case Chat_Private:
        return std::make_unique<QVPrivateChat>();
    case Chat_Guild:
        return std::make_unique<QVGuildChat>();
    case Chat_System:
        return std::make_unique<QVSystemChat>();
    default:
        return std::make_unique<QVBaseChat>(type);
    }
}

void QVBaseChat::say(const XString& text, const XString& target) {
    const auto hero = get_Hero();
    XString filtered = text;
    replaceKeywords(filtered);
    if (!hero || filtered.IsEmpty()) return;
    // The receiver is left empty in the request; the target only appears in the local copy. Unlike
    // the private channel, this one adds the player's line itself, with the filtered text that was
    // sent.
    send(*hero, filtered, {});
    receivedMsg(ownMessage(*hero, filtered, target));
}

void QVBaseChat::receivedMsg(const ChatMessage& message) {
    const auto hero = get_Hero();
    const bool own = hero && IsSameName(hero->get_Name(), message.sender);
    // Three forms: a private message names both players, a line without a sender stands alone, and
    // the rest get the speaker in front. Without a hero, no line counts as the player's own.
    const XString line = message.type == Chat_Private ? privateLine(own, message)
                         : message.sender.IsEmpty()   ? message.text // from the guild itself
                                                      : spoken(message.sender, message.text);
    keep({own, message.flags, message.sender, line, message.vip, message.type}, message,
         kMostLines);
}

XString QVBaseChat::getOriginalMsg(const XString& first, const XString&,
                                   const XString& text) const {
    return ChatChannelName(type_) + spoken(first, text);
}

void QVBaseChat::send(const QVHeroUnit& hero, const XString& text, const XString& target) const {
    NetPacket_Msg request;
    request.chatType = uint32_t(type_);
    request.vipLevel = uint32_t(hero.get_SingleValue(SingleValue_VipLevel));
    request.text = text;
    request.sender = hero.get_Name();
    request.receiver = target;
    SendLine(request);
}

// Gives the player's line the form of a received message, so that it can take the same path
// through receivedMsg.
ChatMessage QVBaseChat::ownMessage(const QVHeroUnit& hero, const XString& text,
                                   const XString& target) const {
    return {type_,  text,          hero.get_Name(),
            target, flagsOf(hero), uint32_t(hero.get_SingleValue(SingleValue_VipLevel))};
}

void QVBaseChat::keep(const PrivateMsgUnit& unit, const ChatMessage& message, size_t most) {
    // Makes room before adding, so the history never exceeds the limit: with 10, the eleventh line
    // removes the first. Listeners hear of the removal before the addition.
    if (history_.size() >= most) {
        history_.pop_front();
        ChatChanged(Chat_OldestDropped, type_, 0, {}, {}, {}, 0);
    }
    // Added before the event, so a listener that reads get_History finds the line there.
    history_.push_back(unit);
    // Compares the message's type, not that of the stored unit: a private message in the world's
    // channel is stored without a Chat_Added event.
    if (message.type == type_)
        ChatChanged(Chat_Added, type_, int(unit.flags), unit.text, message.sender, message.target,
                    message.vip);
}

void QVBaseChat::replaceKeywords(XString& text) {
    ReplaceForbiddenWords(text);
}

bool QVBaseChat::findKeywords(const XString& text) {
    return HasForbiddenWord(text);
}

} // namespace Hollowmere
