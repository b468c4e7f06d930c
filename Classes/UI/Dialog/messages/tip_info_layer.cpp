#include "Classes/UI/Dialog/messages/tip_info_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "engine/loop.h"
#include "engine/text_layout.h"
#include "framework/log.h"

#include <algorithm>

namespace Hollowmere {

namespace {

enum Tag { kTip = 9100, kText = 9110 };
constexpr const char* kLayout = "ui/config/ui_config_tipinfo.xml";
constexpr unsigned kBlocking = 0x20000E0D | kKeyBack;
constexpr unsigned kPassing = kTouchReachable | kKeyBack;

constexpr float kUsualWidth = 480, kMostWidth = 1000;

/** A long text gets a wider plate, because dialogs only leave room for one line. */
void fitWidth(CTTFLabel& label, const char* text) {
    constexpr float kSlack = 4;
    const pane::Size before = label.contentSize();
    const float needed = pane::measureText(text, label.font(), label.fontSize(), kMostWidth).width;
    label.setDimensions({std::clamp(needed + kSlack, kUsualWidth, kMostWidth), before.height});
    NodeUtil::updateBgImageSize(&label, before);
}

/** In the world the notice leaves room for the chat on its left; elsewhere it is centred. Dialogs
 *  leave the bottom of the screen free; on the map and in fights, it stays above the buttons. */
void place(pane::Node& text) {
    constexpr float kBesideChat = 270, kEdge = 4, kAboveButtons = 108;
    const CMainGameLayer* display = GameDialogs::shared() ? mainScreen() : nullptr;
    const bool isEdgeFree = !display || (display->hasOpenDialogs() &&
                                         display->parent() == pane::Loop::shared().runningScreen());
    const float shift = kBesideChat - (text.contentSize().width - kUsualWidth) / 2;
    text.setPosition(
        {text.parent()->contentSize().width / 2 + (display ? shift : 0),
         (isEdgeFree ? kEdge : kAboveButtons) + text.anchor().y * text.contentSize().height});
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

bool TipInfoLayer::init(const char* text, unsigned seconds) {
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
    place(*label);
    updateContentSize();
    return true;
}

unsigned TipInfoLayer::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) {
    const bool blocks = touchFlags() & kTouchClick;
    const unsigned taken = CommonLayer::qkOnNativeTouchEvent(point, event, touch);
    return blocks ? taken : 0;
}

void TipInfoLayer::update(float seconds) {
    // A dialog may have opened under the notice.
    if (pane::Node* text = NodeUtil::getDeepChildByTag(this, kText)) place(*text);
    secondsLeft_ -= seconds;
    if (secondsLeft_ <= 0) onCloseLayer();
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

bool TipInfoLayer::Blocks() {
    return s_pSharedTipInfo && s_pSharedTipInfo->running() &&
           s_pSharedTipInfo->touchFlags() & kTouchClick;
}

void TipInfoLayer::purgeData() {
    closeTip();
    s_pSharedTipInfo = nullptr;
}

} // namespace Hollowmere
