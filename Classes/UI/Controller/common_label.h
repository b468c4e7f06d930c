#pragma once

#include "Classes/UI/Controller/ui_tag.h"
#include "engine/label.h"

#include <concepts>
#include <string>
#include <vector>

namespace Hollowmere {

/** Base of the layouts' labels: the background and the children follow the label's changes. */
class CommonLabel : public pane::Label, public UITagProtocol {
public:
    void setOpacity(uint8_t opacity) override;

protected:
    /** Keeps the width and sets the height that `text` needs when it wraps. */
    void fitHeight(const char* text, float extra);
};

/** Sets the text of a label that may be null, because the layout may leave it out. */
void SetText(pane::Label* label, const char* text);
template <std::integral Number>
void SetText(pane::Label* label, Number number) {
    SetText(label, std::to_string(number).c_str());
}

/** The label of every layout. */
class CTTFLabel : public CommonLabel {
public:
    static CTTFLabel* create(const char* text, const char* font, float fontSize,
                             pane::Size dimensions = {}, pane::HAlign hAlign = pane::HAlign::Center,
                             pane::VAlign vAlign = pane::VAlign::Top);

    void setText(const char* text) override;
    /** The height follows that of the text, plus `extra`. */
    void setVariableLength(bool variable) { variableLength_ = variable; }
    void setExtraHeight(float points) { extraHeight_ = points; }

private:
    bool variableLength_ = false;
    float extraHeight_ = 0;
};

/** Shows its text character by character and pauses after punctuation marks. */
class CTalkLabel : public CommonLabel {
public:
    static CTalkLabel* create(const char* text, const char* font, float fontSize,
                              pane::Size dimensions = {},
                              pane::HAlign hAlign = pane::HAlign::Center,
                              pane::VAlign vAlign = pane::VAlign::Top);

    /** With true the next text is shown character by character; later texts appear at once. */
    void setTalk(bool talk) { talk_ = talk; }
    bool isFinished() const { return finished_; }
    void setTimes(float secondsPerCharacter, float pause);
    void setText(const char* text) override;
    /** Shows the whole text at once. */
    void stopTalk();

private:
    void updateWords(float seconds);
    void typeNext();

    float interval_ = 0.1f;
    float pause_ = 0.5f;
    bool talk_ = false;
    bool finished_ = false;
    std::string words_;
    std::string lines_;     // the words, broken as they will stand
    std::vector<int> ends_; // end of each character in the lines, in bytes
    size_t next_ = 0;
    int pauseTicks_ = 0;
};

/** Moves its text through its parent from right to left, then hides both. */
class CRollLabel : public CommonLabel {
public:
    virtual bool init(const char* text, const char* font, float fontSize, pane::Rgb color,
                      float speed);
    using CommonLabel::init;

    void setOrigin(pane::Vec2 origin) { origin_ = origin; }
    void setText(const char* text) override;
    /** Meanwhile the text is hidden and stands still. */
    void setWaits(bool waits);
    /** Hides the text before it has reached the other side. */
    void end() { rolling_ = false; }
    void update(float seconds) override;
    void visit() override;

private:
    void showGround();

    bool rolling_ = false;
    bool waits_ = false;
    pane::Vec2 origin_;
    float endX_ = 0;
    float speed_ = 0; // points per second
};

} // namespace Hollowmere
