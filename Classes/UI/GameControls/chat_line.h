#pragma once

#include "Classes/UI/Controller/common_label.h"
#include "framework/xstring.h"

namespace Hollowmere {

class CommonPageScroll;
class CTextField;

/** What somebody said, as a list shows it. */
struct ChatText {
    pyx_singlebyte::XString channel; // what the text begins with, translated; empty for none
    pyx_singlebyte::XString text;    // without the name of the channel
    pyx_singlebyte::XString speaker; // empty: nobody to tap on
    unsigned vip = 0;                // the speaker's level
    pane::Rgb color;
};

/** How the lines of a list are written. */
struct ChatFont {
    /** As the text field of the dialog writes. */
    static ChatFont of(const CTextField& field, float width);

    std::string name;
    float size;
    float width; // of the list
};

// The colours of the channels, by ChatType
constexpr pane::Rgb kChatColors[] = {
    {255, 255, 255}, {255, 102, 255}, {153, 153, 255}, {255, 255, 102}};
constexpr pane::Rgb kOwnChatColor{20, 255, 20}, kHighlightedChatColor{247, 40, 93};
/** "【世界】" and its like, translated. */
const char* ChatChannelName(int type);

/** One line of a message. The first one of a message that somebody said can be tapped, and carries
 *  the badge of the speaker's VIP level behind the channel's name.
 *
 *     const auto lines = MsgUnitCtl::cut(said, ChatFont::of(*field_, list_->viewSize().width));
 *     for (MsgUnitCtl* line : lines) line->setListener({this, &ChatLayer::onMsgUnitClicked});
 *     addMessage(*list_, lines); */
class MsgUnitCtl : public CTTFLabel {
public:
    using Listener = pane::Link<pane::Node*>;

    MsgUnitCtl();
    /** The lines of a whole message, from the first one on. */
    static std::vector<MsgUnitCtl*> cut(const ChatText& said, const ChatFont& font);

    /** Empty for every line but the first. */
    const pyx_singlebyte::XString& ownerName() const { return owner_; }
    /** Lines that nobody said stay silent. */
    void setListener(Listener listener) { listener_ = listener; }
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    pyx_singlebyte::XString owner_;
    Listener listener_;
};

/** Appends the lines; the list shows them once its pages are placed. */
void addMessage(CommonPageScroll& list, const std::vector<MsgUnitCtl*>& lines);
/** Writes as much of the message into the label as stands on one line. */
void showFirstLine(CTTFLabel& label, const ChatText& said);
/** Capitals make no difference. */
bool isHeroesName(const pyx_singlebyte::XString& name);

} // namespace Hollowmere
