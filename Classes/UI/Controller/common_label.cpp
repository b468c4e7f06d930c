/*
 * Shows texts that stand still, adapt their height, appear character by character or roll past.
 * The talking label cuts its text into lines and characters in `setText`, and a timer then shows
 * one more at a time until `stopTalk` puts up the whole text. The rolling label starts at the
 * right edge of its parent and moves left on each update; the parent serves as its ground and is
 * shown, faded and hidden with it.
 */
#include "Classes/UI/Controller/common_label.h"

#include "Classes/UI/Controller/node_util.h"
#include "engine/canvas.h"
#include "engine/text_layout.h"
#include "framework/translation.h"
#include "framework/utf8.h"

#include <algorithm>
#include <cmath>
#include <string_view>

namespace Hollowmere {

namespace {

// Expects one whole character in UTF-8. The empty one is excluded because a search for it would
// succeed at once.
bool isPauseMark(std::string_view character) {
    return !character.empty() &&
           std::string_view(TR("，。？！…")).find(character) != std::string_view::npos;
}

/** A blank that is as wide as the character. */
const char* blankFor(std::string_view character) {
    // Line breaks stay as they are, so the blanks fill the same lines as the final text. The
    // quotation marks get a third of an em, other characters a full one.
    if (character == "\n") return "\n";
    return character == "“" || character == "”" ? "\u2004" : "\u3000";
}

} // namespace

void SetText(pane::Label* label, const char* text) {
    if (label) label->setText(text);
}

void CommonLabel::setOpacity(uint8_t opacity) {
    Label::setOpacity(opacity);
    NodeUtil::setChildrenOpacity(*this, opacity);
}

// Measures the text it is given, not the one on show, so that a talking label can take its final
// height while it is still empty. The width stays, and the background follows the change.
void CommonLabel::fitHeight(const char* text, float extra) {
    const pane::Size before = contentSize();
    const pane::Size measured = pane::measureText(text, font(), fontSize(), before.width);
    const pane::Size after{before.width, measured.height + extra};
    if (after == before) return;
    setDimensions(after);
    NodeUtil::updateBgImageSize(this, before);
}

CTTFLabel* CTTFLabel::create(const char* text, const char* font, float fontSize,
                             pane::Size dimensions, pane::HAlign hAlign, pane::VAlign vAlign) {
    return pane::pooled<CTTFLabel>(text, font, fontSize, dimensions, hAlign, vAlign);
}

void CTTFLabel::setText(const char* text) {
    Label::setText(text);
    if (variableLength_) fitHeight(text, extraHeight_);
}

CTalkLabel* CTalkLabel::create(const char* text, const char* font, float fontSize,
                               pane::Size dimensions, pane::HAlign hAlign, pane::VAlign vAlign) {
    return pane::pooled<CTalkLabel>(text, font, fontSize, dimensions, hAlign, vAlign);
}

void CTalkLabel::setTimes(float secondsPerCharacter, float pause) {
    // Values of 0 or less keep the present setting, which also keeps a zero out of the divisions
    // by `interval_`.
    if (secondsPerCharacter > 0) interval_ = secondsPerCharacter;
    if (pause > 0) pause_ = pause;
}

void CTalkLabel::setText(const char* text) {
    // The request to talk holds for one text: it is cleared below, and the next text appears at
    // once unless it is set again.
    if (!talk_) {
        Label::setText(text);
        return;
    }
    talk_ = false;
    finished_ = false;
    next_ = 0;
    pauseTicks_ = 0;
    words_ = text ? text : "";
    lines_.clear();
    // The lines are fixed in advance. Otherwise a word could start at the end of one line and jump
    // to the next while it grows.
    for (const pane::TextLine& line :
         pane::breakLines(words_, font(), fontSize(), dimensions().width))
        lines_ += (lines_.empty() ? "" : "\n") +
                  words_.substr(size_t(line.begin), size_t(line.end - line.begin));
    // Stores the byte offset after each character, so that a cut never splits one: "aé" gives 1
    // and 3.
    ends_.clear();
    for (size_t at = 0; at < lines_.size();) {
        at += PYX::Utf8Step(std::string_view(lines_).substr(at));
        ends_.push_back(int(at));
    }
    Label::setText("");
    fitHeight(words_.c_str(), 0); // sets the final height before the first character is shown
    schedule(&CTalkLabel::updateWords, interval_);
}

/** A slow phone draws fewer pictures than the text has characters in that time. */
void CTalkLabel::updateWords(float seconds) {
    // With an interval of 0.05, a frame of 0.12 seconds types 2 characters. There is at least one
    // step per call.
    const long ticks = std::max(1l, std::lround(seconds / interval_));
    for (long i = 0; i < ticks && !finished_; ++i) typeNext();
}

void CTalkLabel::typeNext() {
    // The last character is not typed but shown by `stopTalk` with the whole text. Adding 1 on the
    // left also covers an empty text, where subtracting from the size would wrap around.
    if (next_ + 1 >= ends_.size()) {
        stopTalk();
        return;
    }
    // Blanks for the rest keep a centred line in its place while it grows.
    std::string shown = lines_.substr(0, ends_[next_]);
    if (hAlign() == pane::HAlign::Center)
        for (size_t i = next_ + 1; i < ends_.size(); ++i)
            shown +=
                blankFor(std::string_view(lines_).substr(ends_[i - 1], ends_[i] - ends_[i - 1]));
    Label::setText(shown.c_str());
    // During a pause the same text is set again and `next_` stands still.
    if (pauseTicks_ > 0) {
        --pauseTicks_;
        return;
    }
    // The mark found here is first shown on the next tick, so the pause follows it. A pause of 0.5
    // at an interval of 0.125 gives 4 extra ticks.
    ++next_;
    const int begin = ends_[next_ - 1];
    if (isPauseMark(std::string_view(lines_).substr(begin, ends_[next_] - begin)))
        pauseTicks_ = int(pause_ / interval_);
}

void CTalkLabel::stopTalk() {
    unschedule(&CTalkLabel::updateWords);
    finished_ = true;
    // Uses the original text, without the line breaks that were put in for typing.
    if (!words_.empty()) Label::setText(words_.c_str());
}

bool CRollLabel::init(const char* text, const char* font, float fontSize, pane::Rgb color,
                      float speed) {
    if (!Label::init(text, font, fontSize)) return false;
    setColor(color);
    speed_ = speed;
    return true;
}

void CRollLabel::setText(const char* text) {
    Label::setText(text);
    const float parentWidth = parent() ? parent()->contentSize().width : 0;
    // In a parent of 400 with the origin at 0, a text of 300 rolls from 400 to -300, where it has
    // passed the left edge.
    setPosition({parentWidth + origin_.x, origin_.y});
    endX_ = origin_.x - contentSize().width;
    setVisible(true);
    if (parent()) parent()->setVisible(!waits_);
    showGround();
    rolling_ = true;
    scheduleUpdate();
}

void CRollLabel::setWaits(bool waits) {
    if (waits == waits_) return;
    waits_ = waits;
    // Waiting hides the ground but keeps the position, so the text goes on from there afterwards.
    if (parent()) parent()->setVisible(rolling_ && !waits);
}

/** The text stays within the rim of its ground. */
void CRollLabel::visit() {
    constexpr float kRim = 14;
    const pane::Size ground = parent() ? parent()->contentSize() : pane::Size{};
    // A ground of 28 or less leaves no width between the rims, so the text is drawn without a
    // clip.
    if (ground.width <= 2 * kRim) return CommonLabel::visit();
    // The rectangle is given in the parent's coordinates. The clip has to be popped after drawing,
    // or it would also cut what is drawn later.
    pane::Canvas::shared().pushClip(
        pane::drawTransform().apply(pane::Rect(kRim, 0, ground.width - 2 * kRim, ground.height)));
    CommonLabel::visit();
    pane::Canvas::shared().popClip();
}

/** Its ground comes and goes with the text, so that it is never empty. */
void CRollLabel::showGround() {
    constexpr float kWhole = 110; // of the text, for the full opacity
    if (!parent()) return;
    // The visible width decides the opacity: 55 of the text inside the parent give 127, and from
    // 110 on it is 255.
    const float seen =
        boundingBox().intersection(pane::Rect({}, parent()->contentSize())).size.width;
    NodeUtil::setChildrenOpacity(*parent(), uint8_t(255 * std::min(seen / kWhole, 1.0f)));
}

void CRollLabel::update(float seconds) {
    if (waits_) return;
    // The end takes two updates: one notes that the text is out, the next hides it and stops the
    // updates. A new text set in between simply rolls on.
    if (!rolling_) {
        setVisible(false);
        if (parent()) parent()->setVisible(false);
        unscheduleUpdate();
    } else if (position().x <= endX_) {
        rolling_ = false;
    } else {
        setPosition(position() - pane::Vec2{speed_ * seconds, 0});
        showGround();
    }
}

} // namespace Hollowmere
