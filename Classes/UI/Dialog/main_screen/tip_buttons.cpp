/*
 * Builds a button for each of the lead hero's tips and puts it in one of two places, chosen by the
 * entry's flag: the bar that opens from the tips button, or tipRow_. showAllTips rebuilds both
 * places, while onTipInfoChanged adds or removes a single button. Both end in refreshTips, which
 * decides how many buttons are shown and whether the tips button itself is valid. The two places
 * and the bar's open state belong to the main screen, so the functions here reach them through
 * display().
 */
#include "Classes/UI/Dialog/main_screen/tip_buttons.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/tipinfo_btn.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/unit/hero_unit.h"
#include "engine/sprite.h"
#include "engine/text_layout.h"

#include <algorithm>

namespace Hollowmere {

static constexpr const char* kPlate = "ui/image/main/tip.png";
static constexpr size_t kShownTips = 5; // in each of the two places

// One button

/** The plate behind the name is as wide as its text. */
static void fitWidth(CTTFLabel& name) {
    // A text that measures 120 wide gives a label 150 wide; the height stays as it was.
    constexpr float kAir = 30, kMost = 300;
    const pane::Size before = name.contentSize();
    const float text = pane::measureText(name.text(), name.font(), name.fontSize(), kMost).width;
    name.setDimensions({text + kAir, before.height});
    // Needs the size from before setDimensions, so that the plate can follow the change.
    NodeUtil::updateBgImageSize(&name, before);
}

bool TipinfoBtn::init(const std::shared_ptr<QVTipinfoEntry>& entry) {
    // A null entry is refused here because get_TipId and activate use entry_ without a check.
    if (!entry || !MainFuncBtn::init(pane::Sprite::create(kPlate), nullptr, nullptr, {}))
        return false;
    entry_ = entry;
    setOwnerManaged(true); // there can be more tips than places
    const pane::Size size = contentSize();
    if (pane::Sprite* icon = entry->icon.IsEmpty() ? nullptr : pane::Sprite::create(entry->icon)) {
        constexpr float kIconShare = 0.62f, kAboveName = 0.6f;
        // One factor for both directions, taken from the width: an icon 124 wide on a plate 100
        // wide gets 62 / 124 = 0.5.
        icon->setScale(size.width * kIconShare / icon->contentSize().width);
        icon->setPosition({size.width / 2, size.height * kAboveName});
        addChild(icon);
    }
    auto* name = entry->title.IsEmpty()
                     ? nullptr
                     : UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<CTTFLabel>(
                           "tip_name", nullptr);
    if (name) {
        name->setText(entry->title);
        fitWidth(*name);
        name->setAnchor({0.5f, 0}); // inside the button, so that a tap on the name counts
        name->setPosition({size.width / 2, 0});
        addChild(name);
    }
    return true;
}

int64_t TipinfoBtn::get_TipId() const {
    return entry_->id;
}

void TipinfoBtn::activate() {
    const pane::Own<TipinfoBtn> held = this; // the action removes this button
    const auto entry = entry_;
    const auto hero = leadHero();
    MainFuncBtn::activate();
    if (!hero) return;
    // ExecutorOf returns an empty function for a name that is not in its table; a tip with an
    // empty executor only shows its text.
    if (entry->executor)
        entry->executor(*hero, *entry);
    else
        tell(hero, entry->text, nullptr, {.title = entry->title});
}

// The set of buttons

CMainGameLayer& TipButtons::display() {
    // Valid only because this object is always the base part of a CMainGameLayer; the protected
    // constructor keeps it from being created alone.
    return static_cast<CMainGameLayer&>(*this);
}

pane::Node* TipButtons::tipBar() {
    return display().secondBarOf(ToolBars::kTipsButton)->node();
}

// Compares ids because all tips in one place share the same tag. Both places are searched, so the
// caller need not know the entry's flag.
TipinfoBtn* TipButtons::findTip(int64_t id) {
    for (pane::Node* place : {tipBar(), tipRow_.get()})
        for (MainFuncBtn* button : FunctionButtonsOf(place))
            if (auto* tip = dynamic_cast<TipinfoBtn*>(button); tip && tip->get_TipId() == id)
                return tip;
    return nullptr;
}

void TipButtons::addTip(const std::shared_ptr<QVTipinfoEntry>& entry, bool first) {
    constexpr int kInBar = 5401, kInRow = 0; // tags; the guide points at the first in the bar
    pane::Node* place = entry->flag ? tipRow_.get() : tipBar();
    TipinfoBtn* button = place ? TipinfoBtn::create(entry) : nullptr;
    if (!button) return;
    // Every newest button gets a lower z than all before it: -1, then -2 and so on, while those of
    // a full rebuild have 0. This puts it in front of the older ones, so it is among the five that
    // are shown.
    place->addChild(button, first ? --foremost_ : 0, entry->flag ? kInRow : kInBar);
    const SecondBar& bar = *display().secondBarOf(ToolBars::kTipsButton);
    // In an open bar the button begins at the bar's start; refreshTips, which has to follow,
    // arranges the bar.
    if (!entry->flag && bar.isOpen()) button->setPosition(bar.start());
}

void TipButtons::showAllTips() {
    const auto hero = leadHero();
    // The places are emptied even without a hero, so that no buttons of an earlier one remain.
    for (pane::Node* place : {tipBar(), tipRow_.get()})
        if (place) place->removeAllChildren();
    if (!hero) return;
    for (const auto& [id, entry] : hero->get_Tipinfo().get_Tips()) addTip(entry, false);
    refreshTips(true);
}

void TipButtons::onTipInfoChanged(TipInfoEvent event, int64_t id) {
    const auto hero = leadHero();
    if (!hero) return;
    TipinfoBtn* known = findTip(id);
    const auto& tips = hero->get_Tipinfo().get_Tips();
    const auto found = tips.find(id);
    // A repeated event adds no second button, and an id that the hero no longer has is ignored.
    const bool isNew = event == TipInfo_Added && !known && found != tips.end();
    if (isNew) addTip(found->second, true);
    if (event == TipInfo_Removed && known) {
        // Removal from the parent can drop the last reference, so the button is kept first; it may
        // still be running its own action.
        known->keepForThisFrame();
        known->removeFromParent();
    }
    // found may be dereferenced only because isNew implies that it is not the end. A tip for the
    // row does not highlight the tips button.
    refreshTips(isNew && !found->second->flag);
    display().showGiftMarks();
}

static constexpr float kToggle = 112; // beside the row
static constexpr float kGap = 22;     // between its buttons

/** How many buttons the row has room for, beside the lines of the chat. */
static size_t roomInRow(pane::Node& row, float screen) {
    constexpr float kChat = 632;
    const auto buttons = FunctionButtonsOf(&row);
    if (buttons.empty()) return 0;
    const float step = buttons.front()->contentSize().width + kGap;
    // The last button needs no gap behind it, hence + kGap. With buttons 90 wide the step is 112,
    // and a screen of 1280 gives (1280 - 112 - 632 + 22) / 112 = 4.98, so 4 buttons. The lower
    // limit of 0 keeps a narrow screen from turning a negative number into a huge size_t.
    return std::min(kShownTips, size_t(std::max(0.0f, (screen - kToggle - kChat + kGap) / step)));
}

/** The row ends beside the toggle. */
static void placeRow(pane::Node& row, float screen) {
    constexpr float kFoot = 12;
    const auto buttons = ValidButtonsOf(&row);
    if (buttons.empty()) return;
    const float step = buttons.front()->contentSize().width + kGap;
    // Counts only valid buttons, so showSome must have run before. Three buttons 90 wide take 3 *
    // 112 - 22 = 314.
    const float width = float(buttons.size()) * step - kGap;
    row.setPosition({screen - kToggle - width, kFoot});
}

void TipButtons::refreshTips(bool isNew) {
    // Shows the first `room` buttons and hides the rest, which move up when earlier ones go. The
    // result says whether the place has buttons at all, even if there is room for none.
    const auto showSome = [](pane::Node* place, size_t room) {
        const auto buttons = FunctionButtonsOf(place);
        for (size_t i = 0; i < buttons.size(); ++i) {
            buttons[i]->setValid(i < room);
            buttons[i]->setVisible(i < room);
        }
        return !buttons.empty();
    };
    if (tipRow_) {
        const float screen = display().contentSize().width;
        tipRow_->setVisible(showSome(tipRow_, roomInRow(*tipRow_, screen)));
        placeRow(*tipRow_, screen);
    }
    MainFuncBtn* main = display().findButton(ToolBars::kTipsButton);
    if (!main) return;
    SecondBar& bar = *display().secondBarOf(ToolBars::kTipsButton);
    if (!showSome(bar.node(), kShownTips)) {
        main->setRunAction(false);
        // Has to come before arrangeFunctions, which gives places only to valid buttons.
        main->setValid(false);
        display().endPointing();
        if (bar.isOpen()) display().setFuncBtnOpenOrClose(false);
        display().arrangeFunctions();
        return;
    }
    main->setValid(true);
    // The tips button copies the visibility of its neighbour, because showPanels may have hidden
    // the functions; a new tip must not bring back a single button among them.
    const MainFuncBtn* neighbour = display().findButton(buttonOf(Feature::Activities));
    main->setVisible(!neighbour || neighbour->visible());
    if (isNew) main->setRunAction(true); // until the column opens
    display().arrangeFunctions();
    if (!NewbieGuide::hasSeenGuide(NewbieGuide::kTipsGuide)) display().keepPointingAt(*main);
    bar.arrange();
}

void TipButtons::btnTipinfoCallback(pane::Object*) {
    SecondTap::rest();
    display().landAll();
    SecondBar& bar = *display().secondBarOf(ToolBars::kTipsButton);
    // Read before openColumn changes the state. A bar without valid tips is not opened, but one
    // that is open can still be closed.
    const bool opens = !bar.isOpen() && !ValidButtonsOf(bar.node()).empty();
    if (opens || bar.isOpen()) display().openColumn(ToolBars::kTipsButton, opens);
    if (MainFuncBtn* main = display().findButton(ToolBars::kTipsButton)) main->setRunAction(false);
    display().explain(NewbieGuide::kTipsGuide);
    if (opens && display().hasOpenDialogs()) bar.open(); // the guide has closed the bar
    display().endPointing();
}

} // namespace Hollowmere
