#pragma once

#include "Classes/netpkt/Forward.h"
#include "Classes/rules/chat_kinds.h"
#include "Classes/unit/Forward.h"
#include "framework/delegate.h"
#include "framework/xstring.h"

#include <deque>
#include <memory>

namespace Hollowmere {

enum ChatEvent : int32_t { Chat_Added = 0, Chat_OldestDropped = 1 };

/** A received chat message. */
struct ChatMessage {
    ChatType type = Chat_World;
    XString text;
    XString sender;     // empty: sent by the server itself
    XString target;     // receiver of a private message
    uint32_t flags = 0; // not 0: shown in a special colour
    uint32_t vip = 0;   // VIP level of the sender
};

/** The translated name of a channel, such as "【世界】". */
const char* ChatChannelName(int type);
/** The line of a private message: who says what to whom. */
XString PrivateSentence(const XString& speaker, const XString& listener, const XString& text);

/** Sends a line. After a lost connection, the player is told if perhaps nobody has heard it. */
bool SendLine(const NetPacket_Msg& line);

/** A chat channel: it sends messages and keeps the last lines.
 *
 *  The channels of the world and the guild also keep private messages, and that of the world also
 *  those of the guild; but a channel only announces messages of its own type. This base class is
 *  the channel of the world. */
class QVBaseChat {
public:
    struct PrivateMsgUnit {
        bool own; // written by the player
        uint32_t flags;
        XString name; // sender; for a private message: the other player
        XString text; // the line as shown
        uint32_t vip;
        ChatType type;
    };

    PYX::MultDelegate<void(ChatEvent, ChatType channel, int flags, const XString& line,
                           const XString& sender, const XString& target, unsigned vip)>
        ChatChanged;

    explicit QVBaseChat(ChatType type) : type_(type) {}
    QVBaseChat(const QVBaseChat&) = delete;
    virtual ~QVBaseChat() = default;
    static std::unique_ptr<QVBaseChat> make(ChatType type);

    /** Without a hero no message is sent. */
    void Initialize(const std::shared_ptr<QVHeroUnit>& hero) { hero_ = hero; }
    virtual void say(const XString& text, const XString& target);
    virtual void receivedMsg(const ChatMessage& message);
    /** The line with the name of the channel; for a private message `second` is the receiver. */
    virtual XString getOriginalMsg(const XString& first, const XString& second,
                                   const XString& text) const;
    const std::deque<PrivateMsgUnit>& get_History() const { return history_; }

    /** Replaces the first match of each forbidden word. */
    static void replaceKeywords(XString& text);
    static bool findKeywords(const XString& text);

protected:
    std::shared_ptr<QVHeroUnit> get_Hero() const { return hero_.lock(); }
    void send(const QVHeroUnit& hero, const XString& text, const XString& target) const;
    ChatMessage ownMessage(const QVHeroUnit& hero, const XString& text,
                           const XString& target) const;
    /** Keeps the line, and announces it if it belongs to this channel. */
    void keep(const PrivateMsgUnit& unit, const ChatMessage& message, size_t most);

private:
    const ChatType type_;
    std::deque<PrivateMsgUnit> history_; // the oldest one first
    std::weak_ptr<QVHeroUnit> hero_;
};

} // namespace Hollowmere
