/*
 * Shows a modal message box on the running screen and reports how it was closed. create builds it
 * from the layout, init sets its texts, speaker and buttons, and the caller may then add a
 * picture, a warning look or a countdown. Parts are looked up by tag when they are needed, so the
 * tags link the code to the layout. A button, the back key and the end of a countdown all lead to
 * onCloseMessageBox, which hands one code to the delegate and to the target's function and removes
 * the box.
 */
#include "Classes/UI/Dialog/messages/message_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/cover.h"
#include "Classes/UI/Controller/menu_frame.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/application/world.h"
#include "engine/clock.h"
#include "engine/loop.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"
#include "engine/text_layout.h"
#include "engine/verify.h"
#include "framework/log.h"

#include <algorithm>
#include <cstring>

namespace Hollowmere {

namespace {

// These must agree with the tags in ui_config_message.xml. kText can pass to another label:
// showMatter gives it to the one beside the picture.
enum Tag {
    kText = 9002,
    kButton1 = 9003,
    kButton2 = 9004,
    kTitle = 9005,
    kSwitch = 9007,
    kMenu = 9010,
    kFriend = 9011,
    kScribe = 9012,
    kWorriedFriend = 9013,
    kMatter = 9014,
    kTextBesideMatter = 9015
};

/** The box is modal: it takes all touches and the back key. */
constexpr unsigned kModalTouches = kTakesClicks | kTouchChildren | kKeyBack;

// A code that is neither of the two buttons yields the switch, so callers have to check unknown
// codes first, as setBtnText does.
int buttonTag(unsigned code) {
    return code == Message_Button1 ? kButton1 : code == Message_Button2 ? kButton2 : kSwitch;
}

bool isButtonCode(unsigned code) {
    return code == Message_Button1 || code == Message_Button2 || code == Message_DontAskAgain;
}

} // namespace

MessageLayer* MessageLayer::create(const char* text, unsigned buttons, const char* title) {
    auto* box = UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<MessageLayer>(
        "ui/config/ui_config_message.xml", pane::Loop::shared().runningScreen());
    if (box) box->init(text, buttons, title);
    return box;
}

// The last match among the screen's direct children wins. Null if there is no screen or no box on
// it.
MessageLayer* MessageLayer::newest() {
    MessageLayer* box = nullptr;
    if (const pane::Screen* screen = pane::Loop::shared().runningScreen())
        for (pane::Node* child : screen->children())
            if (auto* found = dynamic_cast<MessageLayer*>(child)) box = found;
    return box;
}

// A box that holds both buttons waits for an answer and is left alone. What counts is that the
// buttons exist, not that they are visible. Others close as if by the back key, so a delay set by
// ignoreKeyAtFirst applies here too.
void MessageLayer::closeMessage() {
    MessageLayer* box = newest();
    const bool asks = box && NodeUtil::getDeepChildByTag(box, kButton1) &&
                      NodeUtil::getDeepChildByTag(box, kButton2);
    if (box && !asks) box->keyBack();
}

// initBaseController has to run before a text is set, because it records the height that the
// layout gives the text, and setLblText compares with that.
bool MessageLayer::init(const char* text, unsigned buttons, const char* title) {
    if (!initBaseController()) return false;
    come(Entrance(1, 0));
    run(pane::delay(Entrance::kTime))->setTag(kComes);
    addTouchFlags(kModalTouches);
    if (text) setLblText(kText, text);
    if (title && *title) setLblText(kTitle, title);
    const GameWorld* world = GameWorld::shared(); // null while the program starts
    const bool hasHero = world && world->get_LeadPlayer();
    SetShown(NodeUtil::getDeepChildByTag(this, kFriend), hasHero);
    SetShown(NodeUtil::getDeepChildByTag(this, kScribe), !hasHero);
    // The last button set up here decides the default code: a box with both buttons answers the
    // back key with Message_Button2, a box with one button with that button.
    for (const unsigned code : {Message_Button1, Message_Button2}) {
        if (buttons & code) setDefaultCallback(code);
        setBtnVisible(buttonTag(code), buttons & code);
    }
    // Two buttons keep their places from the layout. A single one is aligned anew, after the other
    // has been removed and not just hidden, since closeMessage would otherwise take the box for a
    // question.
    if ((buttons & 3) == 3) return true;
    if (buttons & 3) removeBtn(buttons & Message_Button1 ? kButton2 : kButton1);
    menu_->alignHorizontally();
    return true;
}

bool MessageLayer::initBaseController() {
    menu_ = NodeUtil::getDeepChildByTag<CMenuFrame>(this, kMenu);
    if (!menu_) {
        PYX::Log("MessageLayer initBaseController failed : cannot find menu by tag[%d]", kMenu);
        return false;
    }
    const auto* content = NodeUtil::getDeepChildByTag<CTTFLabel>(this, kText);
    if (!content) {
        PYX::Log("MessageLayer initBaseController failed : cannot find pContent by tag[%d]", kText);
        return false;
    }
    // The height from the layout, before a text is set; a text that needs more makes the box grow.
    textHeight_ = int(content->contentSize().height);
    return true;
}

// Also sets the code that keyBack reports, so the latest call decides it.
void MessageLayer::setDefaultCallback(unsigned code) {
    defaultCode_ = code;
    if (auto* button = NodeUtil::getDeepChildByTag<CMenuTTFLabel>(this, buttonTag(code)))
        button->setCallback({this, &MessageLayer::defaultCallback});
}

// The function is called once, when the box closes and after the delegate, and not at all if the
// target is null. An empty function is rejected and leaves the earlier pair in place.
void MessageLayer::setMessageCallback(pane::Object* target, pane::Callback<unsigned> function) {
    if (!VERIFY(function)) return;
    target_ = target;
    function_ = function;
}

void MessageLayer::setBtnVisible(int tag, bool visible) {
    if (auto* button = NodeUtil::getDeepChildByTag<CMenuTTFLabel>(this, tag))
        button->setVisible(visible);
}

// Moves the text from its usual label to a narrower one beside the picture, which then takes over
// the tag kText so that later calls find it.
void MessageLayer::showMatter(const char* picture) {
    auto* matter = NodeUtil::getDeepChildByTag<pane::Sprite>(this, kMatter);
    if (!matter) return;
    replacePicture(*matter, picture);
    auto* words = NodeUtil::getDeepChildByTag<CTTFLabel>(this, kText);
    auto* beside = NodeUtil::getDeepChildByTag<CTTFLabel>(this, kTextBesideMatter);
    if (!words || !beside) return; // the layout has room for it
    const pane::Size before = beside->contentSize(), size = words->contentSize();
    // The distance between the labels is the room for the picture. If both are anchored in the
    // middle, at x 300 and 360, room is 60: a width of 520 becomes 400 and the right edge stays at
    // 560.
    const float room = beside->position().x - words->position().x;
    beside->setDimensions({size.width - 2 * room, size.height});
    NodeUtil::updateBgImageSize(beside, before);
    // Taken from the current label and not from the layout, because growAround may have moved it.
    beside->setPosition(words->position() + pane::Vec2{room, 0});
    // Copied before its label is removed. The old label must be gone before the search for kText
    // below, and setting the text again measures it at the new width, where it may need more
    // lines.
    const std::string text = words->text();
    words->removeFromParent();
    beside->setTag(kText);
    beside->setVisible(true);
    matter->setVisible(true);
    setLblText(kText, text.c_str());
}

void MessageLayer::warn() {
    constexpr int kDiscardPlate = 1, kSafePlate = 2;
    constexpr pane::Rgb kOnRust{255, 238, 224}, kOnGold{58, 32, 14};
    // Shows the coloured plate inside a button and gives the letters a colour to go with it; a
    // button that was removed is skipped.
    const auto dress = [this](int tag, int plate, pane::Rgb letters) {
        auto* button = NodeUtil::getDeepChildByTag<CMenuTTFLabel>(this, tag);
        if (!button) return;
        SetShown(button->childByTag(plate), true);
        button->setColor(letters);
    };
    dress(kButton1, kDiscardPlate, kOnRust);
    dress(kButton2, kSafePlate, kOnGold);
}

// A second call changes nothing, because the cheerful friend is hidden by then.
void MessageLayer::worry() {
    pane::Node* cheerful = NodeUtil::getDeepChildByTag(this, kFriend);
    if (!cheerful || !cheerful->visible()) return; // the scribe speaks
    cheerful->setVisible(false);
    SetShown(NodeUtil::getDeepChildByTag(this, kWorriedFriend), true);
}

void MessageLayer::makeRoomForTap() {
    if (menu_ && menu_->parent()) SecondTap::makeRoom(*menu_->parent(), *menu_);
}

void MessageLayer::removeBtn(int tag) {
    if (auto* button = NodeUtil::getDeepChildByTag<CMenuTTFLabel>(this, tag))
        button->removeFromParent();
}

// With a positive time the text counts down on the button, and "%s" in it marks the place of the
// seconds. A call during a countdown replaces its button, text and time, but must not schedule the
// update again. There is one countdown for the whole box.
void MessageLayer::setBtnText(unsigned code, const char* text, float seconds) {
    if (!VERIFY(text) || !VERIFY(isButtonCode(code))) return;
    if (seconds > 0) {
        if (secondsLeft_ <= 0) scheduleUpdate();
        countdownCode_ = code;
        secondsLeft_ = seconds;
        countdownText_ = text;
        showCountdown();
    } else {
        showOnButton(code, text);
    }
}

// The code may belong to a button or to the switch, which take their text through different
// methods.
void MessageLayer::showOnButton(unsigned code, const char* text) {
    pane::Node* button = NodeUtil::getDeepChildByTag(this, buttonTag(code));
    if (auto* label = dynamic_cast<CMenuTTFLabel*>(button)) label->setString(text);
    if (auto* checkBox = dynamic_cast<CheckBoxButton*>(button)) checkBox->setTitle(text);
}

void MessageLayer::showCountdown() {
    pyx_singlebyte::XString left;
    // Adding 0.75 before cutting keeps a number until a quarter of a second above the next lower
    // one: 5.0 and 4.3 show "5s", 4.2 shows "4s", and below 0.25 it is "0s".
    left.Format("%ds", int(secondsLeft_ + 0.75f));
    // The text may be a translation, so it is an argument and never a format.
    pyx_singlebyte::XString shown = countdownText_.c_str();
    shown.Replace("%s", left);
    showOnButton(countdownCode_, shown);
}

void MessageLayer::setLblText(int tag, const char* text) {
    auto* label = NodeUtil::getDeepChildByTag<CTTFLabel>(this, tag);
    if (!VERIFY(text) || !label) return;
    // In UTF-8 a Chinese character usually takes three bytes, so 134 of them, 402 bytes, already
    // count as long.
    constexpr size_t kLong = 400; // bytes; a notice of several paragraphs is set smaller
    if (tag == kText && strlen(text) > kLong) label->setFontSize(22);
    label->setText(text);
    const pane::Size before = label->contentSize();
    const pane::Size wanted = sizeFor(*label);
    // What fits the height from the layout leaves the box as it is. Otherwise the label gets its
    // new size first and the box then grows by the difference.
    if (wanted.height <= float(textHeight_)) return;
    label->setDimensions(wanted);
    NodeUtil::updateBgImageSize(label, before);
    growAround(*label, {wanted.width - before.width, wanted.height - before.height});
}

/** The smallest width at which the text fits on the screen. */
pane::Size MessageLayer::sizeFor(const CTTFLabel& label) {
    constexpr float kStep = 120, kTitleAbove = 30; // the title sticks out of the window
    const pane::Size box = label.parent()->contentSize(), before = label.contentSize();
    // On tablets the box is drawn larger.
    const pane::Size screen = pane::Loop::shared().visibleSize() * (1 / label.parent()->scaleX());
    const pane::Size around{box.width - before.width, box.height - before.height};
    // The space for the title is taken off twice because the box stays centred. The text is not
    // given less height than it has now, even on a low screen.
    const pane::Size most{screen.width - around.width,
                          std::max(before.height, screen.height - 2 * kTitleAbove - around.height)};
    // Tries wider and wider lines until the height fits. From 500 with at most 700 it tries 500,
    // 620 and 700. At the widest it gives up and returns the greatest height, so the loop ends
    // even if the box is already wider than the screen.
    for (float width = before.width;; width = std::min(width + kStep, most.width)) {
        const float height =
            pane::measureText(label.text(), label.font(), label.fontSize(), width).height;
        if (height <= most.height) return {width, height};
        if (width >= most.width) return {width, most.height};
    }
}

/** Enlarges the box around its middle and keeps its contents inside, because nodes outside get no
 *  touches. The speaker stays at the foot of the box, to the left of the text. */
void MessageLayer::growAround(pane::Node& label, pane::Size more) {
    pane::Node& box = *label.parent();
    const float middle = label.position().y;
    // The label already has its new width but still its old position, so the growth is taken off
    // to find the old left edge: at x 300, anchor 0.5 and a width grown from 400 to 640, that is
    // 100.
    const float left =
        label.position().x - label.anchor().x * (label.contentSize().width - more.width);
    const pane::Size before = box.contentSize();
    box.setContentSize({before.width + more.width, before.height + more.height});
    NodeUtil::updateBgImageSize(&box, before);
    // The box grows away from its anchor, so it is moved back to keep its middle in place. With
    // anchor 0 and 240 more width it moves 120 to the left, times its scale; with anchor 0.5 it
    // stays.
    const pane::Vec2 anchor = box.ignoresAnchorForPosition() ? pane::Vec2{} : box.anchor();
    box.setPosition(box.position() +
                    pane::Vec2{more.width * (anchor.x - 0.5f), more.height * (anchor.y - 0.5f)} *
                        box.scaleX());
    for (pane::Node* part : box.children()) {
        // Places count from the lower left corner of the box. For growth by 240 and 100, the text
        // moves by 120 and 50, a title above it by 120 and 100, and buttons below it by 120 and 0.
        // The label is one of these children, so its own height matches `middle` exactly.
        const pane::Vec2 place = part->position();
        const bool speaks = place.x < left;
        const float raised = place.y == middle ? 0.5f : place.y > middle && !speaks ? 1 : 0;
        const float aside = speaks ? 0 : more.width / 2;
        part->setPosition(place + pane::Vec2{aside, more.height * raised});
    }
}

// A checked switch counts just while it is visible.
unsigned MessageLayer::withSwitch(unsigned code) {
    const auto* checkBox = NodeUtil::getDeepChildByTag<CheckBoxButton>(this, kSwitch);
    return checkBox && checkBox->visible() && checkBox->getChecked() ? code | Message_DontAskAgain
                                                                     : code;
}

// Whatever is not the first button is reported as the second.
void MessageLayer::defaultCallback(pane::Object* sender) {
    const auto* button = dynamic_cast<pane::Node*>(sender);
    onCloseMessageBox(
        withSwitch(button && button->tag() == kButton1 ? Message_Button1 : Message_Button2));
}

// Holds back the key, and closeMessage with it, for 900 ms; the buttons work at once.
void MessageLayer::ignoreKeyAtFirst() {
    constexpr int64_t kSeen = 900; // ms
    keyWorksFrom_ = pane::Clock::milliseconds() + kSeen;
}

// Reports the bare default code: a checked switch is not added here, unlike after a press of a
// button.
void MessageLayer::keyBack() {
    if (pane::Clock::milliseconds() >= keyWorksFrom_) onCloseMessageBox(defaultCode_);
}

// Runs once setBtnText has started a countdown. At its end the box closes with the code of the
// counting button, and Message_TimedOut tells this apart from a press.
void MessageLayer::update(float seconds) {
    secondsLeft_ -= seconds;
    if (secondsLeft_ > 0)
        showCountdown();
    else
        onCloseMessageBox(countdownCode_ | Message_TimedOut);
}

void MessageLayer::onCloseMessageBox(unsigned code) {
    if (closed_) return;
    // Set before the callbacks, so that one which closes the box again comes back at once and no
    // code is reported twice.
    closed_ = true;
    const pane::Own<MessageLayer> held = this; // the callbacks may remove the scene
    if (const auto closed = std::exchange(m_closeDelegate, nullptr)) closed(code);
    const pane::Own<pane::Object> target = std::exchange(target_, nullptr);
    // The box is still on the screen during both callbacks, so newest() can return it there; it is
    // removed after them.
    if (target && function_) (target.get()->*function_)(code);
    unscheduleUpdate();
    removeFromParent();
}

} // namespace Hollowmere
