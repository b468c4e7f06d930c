#include "Classes/UI/Dialog/messages/tip_info_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "engine/loop.h"
#include "framework/log.h"

namespace Hollowmere {

namespace {

enum Tag { kTip = 9100, kText = 9110 };
constexpr const char* kLayout = "ui/config/ui_config_tipinfo.xml";
constexpr unsigned kBlocking = 0x20000E0D | kKeyBack;
constexpr unsigned kPassing = kTouchReachable | kKeyBack;

/** In the world the notice leaves room for the talk on its left; elsewhere it is centred. */
void align(TipInfoLayer& tip) {
    constexpr float kBesideTalk = 270;
    const GameDialogs* dialogs = GameDialogs::shared();
    const float shift = dialogs && dialogs->get_MainGameLayer() ? kBesideTalk : 0;
    pane::Node& text = *NodeUtil::getDeepChildByTag(&tip, kText);
    text.setPosition({tip.contentSize().width / 2 + shift, text.position().y});
}

/** The foot of the notice. Dialogs leave the lower edge of the screen free; over the map and in
 *  fights, buttons are there. */
float footOver(const pane::Screen* screen) {
    constexpr float kEdge = 10, kAboveButtons = 108;
    const GameDialogs* dialogs = GameDialogs::shared();
    const CMainGameLayer* display = dialogs ? dialogs->get_MainGameLayer() : nullptr;
    if (!display) return kEdge;
    return display->hasOpenDialogs() && display->parent() == screen ? kEdge : kAboveButtons;
}

} // namespace

pane::Own<TipInfoLayer> TipInfoLayer::s_pSharedTipInfo;

TipInfoLayer::TipInfoLayer() {
    setTouchFlags(0);
}

TipInfoLayer* TipInfoLayer::create(const char* text, unsigned seconds, bool block) {
    pane::Screen* screen = pane::Loop::shared().runningScreen();
    if (!s_pSharedTipInfo) {
        // The visible area, at whose edge it stands, is found from the screen.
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
    align(tip);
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
    label->setText(text);
    label->setPosition({label->position().x, footOver(pane::Loop::shared().runningScreen()) +
                                                 label->anchor().y * label->contentSize().height});
    updateContentSize();
    return true;
}

unsigned TipInfoLayer::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) {
    const bool blocks = touchFlags() & kTouchClick;
    const unsigned taken = CommonLayer::qkOnNativeTouchEvent(point, event, touch);
    return blocks ? taken : 0;
}

void TipInfoLayer::update(float seconds) {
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
