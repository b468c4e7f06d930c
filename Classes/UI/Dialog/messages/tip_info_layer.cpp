#include "Classes/UI/Dialog/messages/tip_info_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/fights/fight_layer.h"
#include "Classes/UI/Dialog/fights/fight_result_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/message_place.h"
#include "Classes/UI/Dialog/main_screen/voices.h"
#include "Classes/application/dialogs.h"
#include "Classes/battle/fight_scene.h"
#include "engine/loop.h"
#include "engine/text_layout.h"
#include "framework/log.h"

#include <algorithm>
#include <deque>
#include <utility>

namespace Hollowmere {

namespace {

enum Tag { kTip = 9100, kText = 9110 };
constexpr const char* kLayout = "ui/config/ui_config_tipinfo.xml";
constexpr float kRead = 1;       // seconds after which a notice could be read
constexpr float kNextTap = 0.3f; // the same for an answer, which the player's next tap may hide
constexpr unsigned kBlocking = kTakesClicks | kTakesSlides | kKeyBack;
constexpr unsigned kPassing = kTouchReachable | kKeyBack;

/** Notices that came while another one was still waiting to be seen. */
struct Notice {
    pyx_singlebyte::XString text;
    unsigned seconds;
    NoticePage page{};
};
std::deque<Notice> theNext;

/** Whether the later notice makes the earlier one old news. The progress of a task begins with its
 *  name; the next number replaces it, or a notice that names the task elsewhere. */
bool isOutdated(const std::string& earlier, const std::string& later) {
    const auto words = [](std::string text) {
        std::erase_if(text, [](char letter) { return letter >= '0' && letter <= '9'; });
        return text;
    };
    const size_t heading = earlier.find("：");
    const size_t named = heading && heading != std::string::npos
                             ? later.find(earlier.substr(0, heading))
                             : std::string::npos;
    return words(earlier) == words(later) || (named != std::string::npos && named > 0);
}

/** The plate is as wide as its text, so that it covers little. */
void fitWidth(CTTFLabel& label, const char* text) {
    constexpr float kSlack = 4, kLeast = 160, kMost = 1000;
    const pane::Size before = label.contentSize();
    const float needed = pane::measureText(text, label.font(), label.fontSize(), kMost).width;
    label.setDimensions({std::clamp(needed + kSlack, kLeast, kMost), before.height});
    NodeUtil::updateBgImageSize(&label, before);
}

/** During a fight, the main screen stands still. */
bool isRunning(const CMainGameLayer& display) {
    return display.parent() == pane::Loop::shared().runningScreen();
}

/** Whether the running screen is a fight without buttons at its lower edge: it goes on, or it shows
 *  what was won. */
bool hasFreeEdge() {
    const auto* fight = dynamic_cast<FightScene*>(pane::Loop::shared().runningScreen());
    const FightLayer* display = fight ? fight->get_FightLayer() : nullptr;
    return display &&
           (display->goesOn() || std::ranges::any_of(display->children(), [](pane::Node* child) {
                return dynamic_cast<FightResultLayer*>(child);
            }));
}

/** The middle of its lower edge. In the world, a notice has the place of messages. Elsewhere it is
 *  at the lower edge, below the names of skills in a fight, and above the buttons there. */
pane::Vec2 footOf(const pane::Node& text, CMainGameLayer* display) {
    constexpr float kEdge = 4, kAboveButtons = 108, kLine = 30;
    const float middle = text.parent()->contentSize().width / 2;
    if (!display) return {middle, kEdge};
    if (!isRunning(*display)) return {middle, hasFreeEdge() ? 0 : kAboveButtons};
    constexpr float kRim = 60; // of the plate, on both sides together
    const float width = text.contentSize().width + kRim;
    return text.parent()->toLocal(placeForMessage(*display, width, /* wraps */ false).middle) -
           pane::Vec2{0, kLine / 2};
}

/** Only one message is shown at a time. What the main screen shows would last for a whole fight. */
bool hasToWait(CMainGameLayer& display, bool answers) {
    return isRunning(display) && !takeTurn(answers ? Voice::Answer : Voice::Notice, &display);
}

/** Whether the tip is a notice with this text. */
bool tells(TipInfoLayer* tip, const char* text) {
    const auto* label =
        tip && tip->running() ? NodeUtil::getDeepChildByTag<CTTFLabel>(tip, kText) : nullptr;
    return label && !TipInfoLayer::Blocks() && label->text() == text;
}

} // namespace

pane::Own<TipInfoLayer> TipInfoLayer::s_pSharedTipInfo;

TipInfoLayer::TipInfoLayer() {
    setTouchFlags(0);
}

TipInfoLayer* TipInfoLayer::create(const char* text, unsigned seconds, bool block) {
    pane::Screen* screen = pane::Loop::shared().runningScreen();
    if (!s_pSharedTipInfo) {
        // The screen is the parent, because the layout places the notice in its visible area.
        s_pSharedTipInfo =
            UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<TipInfoLayer>(kLayout, screen);
        if (!s_pSharedTipInfo) {
            PYX::Log("TipInfoLayer::create faild: cannot createLayerWithXmlByPath[%s]", kLayout);
            return nullptr;
        }
    }
    TipInfoLayer& tip = *s_pSharedTipInfo.get();
    const bool isNotice = !block && seconds > 0 && seconds < kUntilClosed && text && *text;
    const bool waits = isNotice && tip.running() && !tip.visible();
    if (waits && !tip.isNew_) { // it was seen before something else took its place
        tip.init(text, seconds);
        return &tip;
    }
    if (waits) {
        tip.queue(text, seconds);
        return &tip;
    }
    theNext.clear(); // the latest one is seen at once, and older ones would follow it
    tip.removeFromParent();
    if (!tip.init(text, seconds)) {
        PYX::Log("TipInfoLayer::create faild: s_pSharedTipInfo->init failed by content[%s]",
                 text ? text : "");
        purgeData();
        return nullptr;
    }
    if (screen) screen->addChild(&tip, tip.getUIZOrder(), tip.getUITag());
    tip.setTouchFlags(block ? kBlocking : kPassing);
    return &tip;
}

/** The notice follows the present one, or replaces it if that is old news now. */
void TipInfoLayer::queue(const char* text, unsigned seconds) {
    constexpr size_t kMost = 3; // older ones are no news any more
    std::erase_if(theNext,
                  [text](const Notice& old) { return isOutdated(old.text.c_str(), text); });
    theNext.push_back({text, seconds});
    if (theNext.size() > kMost) theNext.pop_front();
    const auto* waiting = NodeUtil::getDeepChildByTag<CTTFLabel>(this, kText);
    if (waiting && isOutdated(waiting->text(), text)) showNext();
}

void TipInfoLayer::hold(const char* text) {
    if (TipInfoLayer* tip = create(text, kUntilClosed, true)) tip->holds_ = true;
}

void TipInfoLayer::answer(const char* text, unsigned seconds, bool dropsWaiting) {
    TipInfoLayer* waiting = s_pSharedTipInfo;
    const bool waits = waiting && waiting->running() && !waiting->visible();
    auto* label = waits ? NodeUtil::getDeepChildByTag<CTTFLabel>(waiting, kText) : nullptr;
    if (dropsWaiting) theNext.clear();
    // Another tap doesn't shorten the notice that a request waits.
    if (!waits && tells(waiting, text) && waiting->secondsLeft_ > float(seconds)) return;
    if (label && waiting->isNew_ && !waiting->answers_ && !dropsWaiting)
        theNext.push_front({label->text().c_str(), unsigned(waiting->secondsLeft_) + 1});
    TipInfoLayer* tip =
        waits && waiting->init(text, seconds) ? waiting : create(text, seconds, false);
    if (!tip) return;
    tip->answers_ = true;
    tip->place();
}

bool TipInfoLayer::init(const char* text, unsigned seconds) {
    answers_ = holds_ = false;
    page_ = {};
    unscheduleUpdate();
    if (seconds != 0) {
        secondsLeft_ = float(seconds);
        scheduleUpdate();
    }
    return setConentData(text);
}

bool TipInfoLayer::setConentData(const char* text) {
    auto* label = NodeUtil::getDeepChildByTag<CTTFLabel>(this, kText);
    if (!text || !*text || !label) return false;
    fitWidth(*label, text);
    label->setText(text);
    isNew_ = true;
    secondsSeen_ = 0;
    place();
    updateContentSize();
    return true;
}

unsigned TipInfoLayer::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) {
    const bool blocks = touchFlags() & kTouchClick;
    const unsigned taken = CommonLayer::qkOnNativeTouchEvent(point, event, touch);
    return blocks ? taken : 0;
}

void TipInfoLayer::place() {
    pane::Node* text = NodeUtil::getDeepChildByTag(this, kText);
    if (!text) return;
    CMainGameLayer* display = GameDialogs::shared() ? mainScreen() : nullptr;
    text->setPosition(footOf(*text, display) +
                      pane::Vec2{0, text->anchor().y * text->contentSize().height});
    setVisible(Blocks() || !display || !hasToWait(*display, answers_));
}

void TipInfoLayer::update(float seconds) {
    place(); // a dialog or a guide may have opened under the notice
    const bool isLeft = findPages();
    // A notice that could be read doesn't return after what has hidden it. An answer ends with the
    // page that was tapped; other notices can still be read on the next one.
    const bool wasRead = secondsSeen_ > (answers_ ? kNextTap : kRead);
    const bool isOver = isLeft ? answers_ || !visible() : !visible() && wasRead;
    if (!visible() && !isOver) return;
    isNew_ = false;
    secondsSeen_ += seconds;
    secondsLeft_ -= seconds;
    if (secondsLeft_ > 0 && !isOver) return;
    if (theNext.empty()) return onCloseLayer();
    showNext();
}

/** Returns whether the player has left the page of this notice. */
bool TipInfoLayer::findPages() {
    const CMainGameLayer* display = GameDialogs::shared() ? mainScreen() : nullptr;
    if (!display) return false;
    page_.find(*display);
    for (Notice& next : theNext) next.page.find(*display);
    std::erase_if(theNext, [display](const Notice& next) { return next.page.isLeft(*display); });
    return page_.isLeft(*display);
}

void TipInfoLayer::showNext() {
    const Notice next = theNext.front();
    theNext.pop_front();
    init(next.text, next.seconds);
    page_ = next.page;
}

void TipInfoLayer::onCloseLayer() {
    const pane::Own<TipInfoLayer> held = this;
    unscheduleUpdate();
    removeFromParent();
    if (s_pSharedTipInfo == this) s_pSharedTipInfo = nullptr;
}

void TipInfoLayer::closeTip() {
    if (s_pSharedTipInfo) s_pSharedTipInfo->removeFromParent();
}

void TipInfoLayer::withdraw(const char* text) {
    std::erase_if(theNext, [text](const Notice& next) { return next.text == text; });
    TipInfoLayer* tip = s_pSharedTipInfo;
    if (!tells(tip, text)) return;
    if (theNext.empty())
        tip->onCloseLayer();
    else
        tip->showNext();
}

bool TipInfoLayer::Blocks() {
    return s_pSharedTipInfo && s_pSharedTipInfo->running() &&
           s_pSharedTipInfo->touchFlags() & kTouchClick;
}

bool TipInfoLayer::isNew() {
    return s_pSharedTipInfo && s_pSharedTipInfo->isNew_;
}

bool TipInfoLayer::isBeingRead() {
    return s_pSharedTipInfo && s_pSharedTipInfo->running() && s_pSharedTipInfo->visible() &&
           !Blocks() && s_pSharedTipInfo->secondsSeen_ <= kRead;
}

void TipInfoLayer::purgeData() {
    theNext.clear();
    closeTip();
    s_pSharedTipInfo = nullptr;
}

} // namespace Hollowmere
