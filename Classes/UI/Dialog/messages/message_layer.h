#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "framework/delegate.h"

#include <cstdint>
#include <string>

namespace Hollowmere {

class CMenuFrame;
class CTTFLabel;

/** The result of a message box: the button, and how the box was closed. */
enum MessageResult : unsigned {
    Message_Button1 = 1,
    Message_Button2 = 2,
    Message_DontAskAgain = 64,
    Message_TimedOut = 128,
};

/** The modal message box. Adds itself to the running scene, reports one result, removes itself. */
class MessageLayer : public CommonLayer {
public:
    /** Buttons: Message_Button1, Message_Button2 or both. The texts are shown as they are. */
    static MessageLayer* create(const char* text, unsigned buttons, const char* title);
    /** Whether any message box is open. */
    static bool isOpen() { return newest() != nullptr; }
    /** Presses the button of the newest message box, unless it asks something. */
    static void closeMessage();
    virtual bool init(const char* text, unsigned buttons, const char* title);
    using CommonLayer::init;

    /** Called with the result. */
    PYX::Delegate<void(unsigned)> m_closeDelegate;
    /** The same for a target that the box retains. */
    void setMessageCallback(pane::Object* target, pane::Callback<unsigned> function);

    /** The result of the back key. */
    void setDefaultCallback(unsigned code);
    void setBtnVisible(int tag, bool visible);
    /** Shows what the question is about, as a tile on the paper. */
    void showMatter(const char* picture);
    /** The first button gives something up: it looks like that, and the second one invites. */
    void warn();
    /** The news is bad: the lantern girl looks worried. */
    void worry();
    /** The back key has no effect until the player has seen the box. */
    void ignoreKeyAtFirst();
    /** Call it last: no button may lie where the player has just tapped. */
    void makeRoomForTap();
    void removeBtn(int tag);
    /** With `seconds`, the button counts down and then presses itself; its text contains one %s for
     *  the remaining time. Code 64 is the title of the switch. */
    void setBtnText(unsigned code, const char* text, float seconds = 0);
    void setLblText(int tag, const char* text);

    void defaultCallback(pane::Object* sender);
    void keyBack() override;
    void update(float seconds) override;

protected:
    bool initBaseController();
    void onCloseMessageBox(unsigned code);

private:
    static MessageLayer* newest();
    unsigned withSwitch(unsigned code);
    void showOnButton(unsigned code, const char* text);
    void showCountdown();
    static pane::Size sizeFor(const CTTFLabel& label);
    static void growAround(pane::Node& label, pane::Size more);

    unsigned defaultCode_ = Message_Button2;
    int64_t keyWorksFrom_ = 0; // ms
    float secondsLeft_ = -1;
    unsigned countdownCode_ = Message_Button1;
    std::string countdownText_;
    CMenuFrame* menu_ = nullptr; // a child
    int textHeight_ = 0;
    bool closed_ = false;
    pane::Own<pane::Object> target_;
    pane::Callback<unsigned> function_ = nullptr;
};

} // namespace Hollowmere
