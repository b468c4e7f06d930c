#pragma once

#include "Classes/rules/chat_kinds.h"
#include "Classes/unit/Forward.h"
#include "framework/delegate.h"
#include "framework/xstring.h"

#include <deque>
#include <memory>

namespace Hollowmere {

enum ChatEvent : int32_t { Chat_Added = 0, Chat_OldestDropped = 1 };

/** A line as it came from somebody. */
struct ChatMessage {
    ChatType type = Chat_World;
    XString text;
    XString sender;     // empty: the server itself
    XString target;     // of a private message
    uint32_t flags = 0; // not 0: shown in a colour of its own
    uint32_t vip = 0;   // the sender's level
};

/** One channel: it sends what the player says and keeps the last lines.
 *
 * Private lines are kept in the channels of the world and the guild too, and those of the guild in
 * that of the world; a channel only announces lines of its own type. This is the channel of the
 * world. */
class QVBaseChat {
public:
    struct PrivateMsgUnit {
        bool own; // the player said it
        uint32_t flags;
        XString name; // who said it; the partner of a private talk
        XString text; // the line as it is shown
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

    /** Without a hero nothing is said. */
    void Initialize(const std::shared_ptr<QVHeroUnit>& hero) { hero_ = hero; }
    virtual void say(const XString& text, const XString& target);
    virtual void receivedMsg(const ChatMessage& message);
    /** The line with the name of the channel; of a private one `second` is who is spoken to. */
    virtual XString getOriginalMsg(const XString& first, const XString& second,
                                   const XString& text) const;
    const std::deque<PrivateMsgUnit>& get_History() const { return history_; }

    /** Replaces the first place of each forbidden word. */
    static void replaceKeywords(XString& text);
    static bool findKeywords(const XString& text);

protected:
    std::shared_ptr<QVHeroUnit> get_Hero() const { return hero_.lock(); }
    void send(const QVHeroUnit& hero, const XString& text, const XString& target) const;
    ChatMessage ownMessage(const QVHeroUnit& hero, const XString& text,
                           const XString& target) const;
    /** Keeps the line and announces it when it is of this channel. */
    void keep(const PrivateMsgUnit& unit, const ChatMessage& message, size_t most);

private:
    const ChatType type_;
    std::deque<PrivateMsgUnit> history_; // the oldest first
    std::weak_ptr<QVHeroUnit> hero_;
};

} // namespace Hollowmere
