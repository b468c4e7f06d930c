/*
 * Turns a chat message into labels. The message becomes one string of the channel's name, spaces
 * as room for the badge, and the words; the pictures are then placed over that room as child
 * nodes. From there, cut makes as many lines as a list needs, with a coloured bar behind them,
 * while showFirstLine writes what fits into an existing label. To use two labels, splitOff has to
 * come first, since it shortens the message and returns the rest.
 */
#include "Classes/UI/GameControls/chat_line.h"

#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/text_field.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/crest.h"
#include "Classes/UI/GameControls/known_head.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/world.h"
#include "Classes/rules/names.h"
#include "Classes/unit/hero_unit.h"
#include "engine/nine_patch.h"
#include "engine/sprite.h"
#include "engine/text_layout.h"
#include "framework/translation.h"
#include "framework/utf8.h"

#include <algorithm>

namespace Hollowmere {

using pyx_singlebyte::XString;

// Replaces the picture at the start of the line: a face if knownHead finds one, else a crest made
// from the speaker's name. The old one is removed first, so it doesn't stay when no new one can be
// created.
void showSpeaker(pane::Node& line, const XString& speaker, float left) {
    constexpr int kSpeaker = 101;
    constexpr float kSide = 42;
    line.removeChildByTag(kSpeaker);
    const XString head = knownHead(speaker);
    auto* picture = dynamic_cast<pane::Sprite*>(UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName(
        head.IsEmpty() ? "guild_crest" : "chat_face", nullptr));
    if (!picture) return;
    if (head.IsEmpty())
        showCrest(picture, speaker);
    else if (pane::Texture* face = pane::TextureStore::shared().load(head))
        picture->setTexture(face);
    picture->setScale(kSide / picture->contentSize().width);
    picture->setAnchor({0, 0.5f});
    picture->setPosition({left, line.contentSize().height / 2});
    line.addChild(picture, 1, kSpeaker);
}

namespace {

constexpr float kBadgeWidth = 60, kFaceWidth = 56;

/** Spaces that make room for the badge or the speaker. */
std::string spaces(const ChatFont& font, float width = kBadgeWidth) {
    // With spaces 7 wide, a badge of 60 gets 8 + 1 = 9 of them, 63 in all, so the room is not
    // smaller than the picture. A font that measures 0 gets none, which avoids a division by zero.
    const float one = pane::measureText(" ", font.name, font.size).width;
    return std::string(one > 0 ? size_t(width / one) + 1 : 0, ' ');
}

// Decides both about the room in wholeText and about the badge itself, so that a hidden level
// leaves no gap.
unsigned shownVip(const ChatText& said) {
    return said.vip && !GameWorld::shared()->get_HidesVip() ? said.vip : 0;
}

// The words must stay last: splitOff finds their start by subtracting their length from the whole.
std::string wholeText(const ChatText& said, const ChatFont& font) {
    return said.channel.c_str() + (shownVip(said) ? spaces(font) : std::string()) +
           said.text.c_str();
}

/** The badge is placed after the name of the channel, which starts at `x`; level 0 has none. */
void showBadge(pane::Node& line, unsigned vip, const XString& channel, const ChatFont& font,
               float x = 0) {
    constexpr int kBadge = 100;
    // A label can be written again by showFirstLine, so the old badge has to go even if the new
    // message has none.
    if (pane::Node* old = line.childByTag(kBadge)) old->removeFromParent();
    const CMainGameLayer* display = vip ? mainScreen() : nullptr;
    const XString picture = display ? display->getVipPicture(int(vip)) : XString();
    pane::Texture* texture =
        picture.IsEmpty() ? nullptr : pane::TextureStore::shared().load(picture);
    pane::Sprite* badge = texture ? pane::Sprite::create(texture) : nullptr;
    if (!badge) return;
    badge->setScale(kBadgeWidth / badge->contentSize().width);
    badge->setAnchor({0, 0.5f});
    badge->setPosition({x + pane::measureText(channel.c_str(), font.name, font.size).width,
                        line.contentSize().height / 2});
    line.addChild(badge, 1, kBadge);
}

/** Puts a bar in the colour of the message behind its words, from `x` to the end of the line. The
 *  bars of all its lines join, so only the first and the last one have corners. */
void putBarBehind(pane::Node& line, float x, const ChatFont& font, bool first, bool last,
                  pane::Rgb color) {
    constexpr float kPicture = 40, kCorner = 12, kMiddle = kPicture - 2 * kCorner;
    const float top = first ? 0 : kCorner, bottom = last ? kPicture : kPicture - kCorner;
    auto* bar = pane::NinePatch::create("ui/image/chat/words.png", {0, top, kPicture, bottom - top},
                                        {kCorner, kCorner - top, kMiddle, kMiddle});
    if (!bar) return;
    const float lineHeight = line.contentSize().height;
    // Reaches down to the next line, so that the bars join. The anchor at the top makes the extra
    // height hang downwards.
    const float height = last ? lineHeight : std::max(lineHeight, font.distance);
    bar->setContentSize({font.width - x, height});
    bar->setAnchor({0, 1});
    bar->setPosition({x, lineHeight});
    bar->setColor(color);
    line.addChild(bar, -1);
}

/** The end of the last sentence in a text; 0 when none ends in its second half. */
size_t endOfSentence(std::string_view text) {
    // Counts in bytes: in a text of 30, a sentence that ends at 18 is accepted, while one that
    // ends at 12 gives 0, as too much would be lost.
    size_t end = 0;
    for (const std::string_view mark : {"。", "！", "？"})
        if (const size_t at = text.rfind(mark); at != text.npos)
            end = std::max(end, at + mark.size());
    return end > text.size() / 2 ? end : 0;
}

constexpr const char* kMore = "…"; // ends a line that was cut off

/** As much as fits on one line: whole sentences, or all that there is room for. A text that is cut
 *  ends with the sign for more. */
std::string beginningOf(const std::string& text, const ChatFont& font) {
    const std::string line = text.substr(0, text.find('\n'));
    const auto fits = [&](const std::string& part) {
        return pane::measureText(part, font.name, font.size).width <= font.width;
    };
    // A text that was cut at a line break gets the sign for more even if its first line fits.
    if (line.size() == text.size() && fits(line)) return line;
    size_t bytes = 0;
    while (bytes < line.size()) {
        // Goes on by whole characters, so that none is split, and measures with the sign, which
        // needs room too.
        const size_t next = bytes + size_t(PYX::Utf8Step(std::string_view(line).substr(bytes)));
        if (!fits(line.substr(0, next) + kMore)) break;
        bytes = next;
    }
    const std::string begun = line.substr(0, bytes);
    const size_t said = endOfSentence(begun);
    return (said ? begun.substr(0, said) : begun) + kMore;
}

/** Limits the lines of a single message, so that a long one can't fill the memory. */
constexpr size_t kMostLines = 50;

} // namespace

ChatFont ChatFont::of(const CTextField& field, const CommonPageScroll& list) {
    const pane::Label& written = *field.inner();
    const GridAtt& cells = list.gridAttributes;
    return {written.font(), written.fontSize(), list.viewSize().width,
            cells.unitSize.height + float(cells.rowGap)};
}

bool isHeroesName(const XString& name) {
    const auto hero = leadHero();
    return hero && IsSameName(hero->get_Name(), name);
}

// The distance stays 0; only putBarBehind reads it, and these labels get no bar.
static ChatFont fontOf(const CTTFLabel& label) {
    return {label.font(), label.fontSize(), label.contentSize().width};
}

/** A second line of one or two letters looks lost. The first then ends with its last whole clause,
 *  if what follows has room on the second. Otherwise returns `line`, the present end. */
static size_t endOfClause(std::string_view whole, size_t before, size_t line,
                          const ChatFont& font) {
    // Counting stops at the fourth character: up to three are too few for a second line, four are
    // enough.
    constexpr int kFewest = 4; // letters
    int letters = 0;
    for (size_t at = line; at < whole.size() && letters < kFewest; ++letters)
        at += size_t(PYX::Utf8Step(whole.substr(at)));
    if (letters == kFewest) return line;
    size_t end = 0;
    // The search stops one mark short of `line`, so that a mark which already closes the line is
    // passed over for an earlier one.
    for (const std::string_view mark : {"，", "。", "！", "？"})
        if (const size_t at = whole.substr(0, line - mark.size()).rfind(mark); at != whole.npos)
            end = std::max(end, at + mark.size());
    // A closing quote or bracket belongs to the clause before it and must not begin the second
    // line.
    for (const std::string_view quote : {"”", "」", "』", "）"})
        if (whole.substr(end).starts_with(quote)) end += quote.size();
    // A clause that ends within the first `before` bytes would leave none of the message's own
    // words on the first line.
    const bool fits =
        end > before && end < line &&
        pane::measureText(whole.substr(end), font.name, font.size).width <= font.width;
    return fits ? end : line;
}

ChatText splitOff(const CTTFLabel& label, ChatText& said) {
    const ChatFont font = fontOf(label);
    const std::string whole = wholeText(said, font);
    if (!beginningOf(whole, font).ends_with(kMore)) return {};
    const size_t before = whole.size() - said.text.view().size();
    size_t line = size_t(pane::fitLine(whole, font.width, font.name, font.size).bytes);
    // Text that itself ends with the sign passes the test above, but needs no second line if all
    // of it fits. Nothing is split either when the break falls before the words, in the channel's
    // name or the room for the badge.
    if (line <= before || line >= whole.size()) return {};
    line = endOfClause(whole, before, line, font);
    // Channel, speaker and level stay with the first part. If 18 bytes come before the words and
    // the break is at 48, `said` keeps 30 bytes and the rest starts at 48.
    ChatText rest{.text = XString(whole.substr(line)), .color = said.color};
    said.text = XString(whole.substr(before, line - before));
    return rest;
}

void showFirstLine(CTTFLabel& label, const ChatText& said) {
    const ChatFont font = fontOf(label);
    const std::string whole = wholeText(said, font);
    label.setText(beginningOf(whole, font).c_str());
    label.setColor(said.color);
    showBadge(label, shownVip(said), said.channel, font);
}

void addMessage(CommonPageScroll& list, const std::vector<MsgUnitCtl*>& lines) {
    for (MsgUnitCtl* line : lines) list.addUnit(line, CommonPageScroll::kAppend, false, false);
}

MsgUnitCtl::MsgUnitCtl() {
    setTouchFlags(kTakesClicks | kTouchChildren);
}

std::vector<MsgUnitCtl*> MsgUnitCtl::cut(const ChatText& said, const ChatFont& font) {
    constexpr float kMargin = 4, kPadding = 12, kEdge = 10;
    const std::string whole = wholeText(said, font);
    const std::string room = said.speaker.IsEmpty() ? std::string() : spaces(font, kFaceWidth);
    // The bracket of the channel only fills the right half of its place.
    const std::string belowBracket = room + " ";
    const float start = pane::measureText(room, font.name, font.size).width;
    std::vector<MsgUnitCtl*> lines;
    // Each round takes what fits and shortens `rest`, so an empty `rest` marks the last line for
    // the bar. The limit also ends the loop should a round take nothing.
    for (std::string_view rest = whole; !rest.empty() && lines.size() < kMostLines;) {
        const bool first = lines.empty();
        const std::string& margin = first ? room : belowBracket;
        const float indent = pane::measureText(margin, font.name, font.size).width;
        const pane::FittedLine fits =
            pane::fitLine(rest, font.width - indent, font.name, font.size);
        const std::string text = margin + std::string(rest.substr(0, size_t(fits.bytes)));
        rest.remove_prefix(size_t(fits.bytes));
        auto* line = pane::pooled<MsgUnitCtl>(
            text.c_str(), font.name.c_str(), font.size,
            pane::Size{first ? font.width : indent + fits.size.width + kMargin,
                       fits.size.height + kPadding},
            pane::HAlign::Left, pane::VAlign::Center);
        if (!line) break;
        line->setColor(said.color);
        putBarBehind(*line, start - kEdge, font, first, rest.empty(), said.color);
        // Later lines keep an empty owner, which is what stops them from calling the listener.
        if (first) line->owner_ = said.speaker;
        if (first) showBadge(*line, shownVip(said), said.channel, font, indent);
        if (first && !room.empty()) showSpeaker(*line, said.speaker);
        lines.push_back(line);
    }
    return lines;
}

unsigned MsgUnitCtl::qkOnNativeTouchEvent(pane::Vec2, unsigned event, pane::Touch*) {
    if (event == kTouchClick && !owner_.IsEmpty()) listener_(this);
    return event & touchFlags();
}

} // namespace Hollowmere
