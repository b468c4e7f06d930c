#pragma once

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "framework/xstring.h"

namespace Hollowmere {

class CommonPageScroll;
class CTextField;

/** A chat message in a list. */
struct ChatText {
    pyx_singlebyte::XString channel; // the channel's name, translated; may be empty
    pyx_singlebyte::XString text;    // without the channel's name
    pyx_singlebyte::XString speaker; // empty: the line can't be tapped
    unsigned vip = 0;                // VIP level of the speaker
    pane::Rgb color;
};

/** How a list writes its lines. */
struct ChatFont {
    /** The font of the dialog's text field. */
    static ChatFont of(const CTextField& field, const CommonPageScroll& list);

    std::string name;
    float size;
    float width;        // of the list
    float distance = 0; // from one line to the next
};

/** The colours of the channels, by ChatType. */
inline constexpr const auto& kChatColors = text_colors::kChannels;
constexpr pane::Rgb kOwnChatColor = text_colors::kGood, kHighlightedChatColor{255, 140, 150};

/** One line of a message. The first line of a player's message can be tapped, and shows the
 * player's face or seal and, after the name of the channel, the badge of the VIP level.
 *
 *     const auto lines = MsgUnitCtl::cut(said, ChatFont::of(*field_, *list_));
 *     for (MsgUnitCtl* line : lines) line->setListener({this, &ChatLayer::onMsgUnitClicked});
 *     addMessage(*list_, lines); */
class MsgUnitCtl : public CTTFLabel {
public:
    using Listener = pane::Link<pane::Node*>;

    MsgUnitCtl();
    /** Returns all lines of a message, in order. */
    static std::vector<MsgUnitCtl*> cut(const ChatText& said, const ChatFont& font);

    /** Empty except in the first line. */
    const pyx_singlebyte::XString& ownerName() const { return owner_; }
    /** Lines without a speaker never call it. */
    void setListener(Listener listener) { listener_ = listener; }
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    pyx_singlebyte::XString owner_;
    Listener listener_;
};

/** Appends the lines; they are visible after `placePages`. */
void addMessage(CommonPageScroll& list, const std::vector<MsgUnitCtl*>& lines);
/** Cuts a message whose first sentence is longer than the label, and returns what goes on the next
 *  line; an empty text if there is none. */
ChatText splitOff(const CTTFLabel& label, ChatText& said);
/** Writes the part of the message that fits on one line into the label. */
void showFirstLine(CTTFLabel& label, const ChatText& said);
/** Shows the face at the start of a line or button, or a seal for those who are not known. */
void showSpeaker(pane::Node& line, const pyx_singlebyte::XString& speaker, float left = 0);
/** Not case-sensitive. */
bool isHeroesName(const pyx_singlebyte::XString& name);

} // namespace Hollowmere
