/*
 * Lets the player choose a wish and shows a card for each of its reminders that is due now.
 * Showing the page builds the wish buttons first and then the cards; a tap on a wish stores its
 * number in `wish_` and rebuilds only the cards. Each rebuild ends in `advise`, which fills the
 * rest of the page with a quest, ways to grow or a plain text. While the page is visible, changes
 * of stamina, purchases and exchanges rebuild the cards too.
 */
#include "Classes/UI/Dialog/can_do/can_do_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/container_layers.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/can_do/can_do_checks.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/missions/mission_way.h"
#include "Classes/UI/GameControls/activity_unit_btn.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/application/config.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/subject/coin_exchange_subject.h"
#include "Classes/unit/hero_unit.h"
#include "engine/sprite.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

// Positions in the table behind `CanDoWishes`; they must change together with its order.
constexpr unsigned kLevelWish = 0, kStrengthWish = 1;
constexpr int kFirstGrowth = 10; // tag of its button

bool isDue(const _CanDoCheck& reminder) {
    return reminder.check();
}

// Builds the key from the type: `CanDo/img%d` with 12 reads the entry `CanDo/img12`.
XString configured(const char* format, int type) {
    const XString key = PYX::FormatGiven(format, "%d", type);
    return GameConfig::shared()->get_ConfigText(key);
}

// The units are placed before the size is read, so that the scroll layer gets the extent of the
// new content.
void fit(CommonScrollLayer* scroll, CommonGrid& grid) {
    grid.placeUnits(true);
    if (scroll) scroll->setContentSize(grid.contentSize());
}

} // namespace

const LayoutNeeds CanDoLayer::kNeeds = NeedsOf<CanDoLayer>("ui/config/ui_config_cando.xml")
                                           .part(2000, &CanDoLayer::wishScroll_)
                                           .part(2002, &CanDoLayer::wishes_)
                                           .part(1, &CanDoLayer::reminderScroll_)
                                           .part(3, &CanDoLayer::reminders_)
                                           .part(4, &CanDoLayer::crossroads_)
                                           .part(5, &CanDoLayer::advice_)
                                           .part(6, &CanDoLayer::scroll_)
                                           .part(7, &CanDoLayer::longScroll_)
                                           .part(8, &CanDoLayer::toQuest_)
                                           .part(kFirstGrowth, &CanDoLayer::growths_)
                                           .callback("btnGrow", &CanDoLayer::btnGrow)
                                           .callback("btnQuest", &CanDoLayer::btnQuest);

void CanDoLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    // Cleared on showing as well as on hiding, so that two calls with true in a row don't
    // subscribe twice.
    subscriptions_.clear();
    if (!visible) return;
    // The buttons must exist before `refreshBtns` marks the chosen one among them.
    initBtns();
    refreshBtns();
    // Some things are done in small dialogs above this page.
    if (const auto hero = leadHero())
        subscriptions_.push_back(hero->SingleValueChanged.subscribe(
            [this](SingleValueClassify kind, int, int, ValueChangedEvent) {
                // Both values matter to the stamina card: the purchases decide whether it is due,
                // and full stamina takes its number away.
                if (kind == SingleValue_StaminaBought || kind == SingleValue_Stamina) refreshBtns();
            }));
    // The card for the hometown shows how many exchanges are left.
    if (const auto exchange = heroSubject<QVYearnHometown>())
        subscriptions_.push_back(
            exchange->ExchangeChanged.subscribe([this](QVYearnHometown*, bool) { refreshBtns(); }));
}

void CanDoLayer::initBtns() {
    if (!wishes_) return;
    wishes_->clear();
    unsigned type = 0;
    for (const CanDoWish& wish : CanDoWishes()) {
        // Counts the skipped wishes too, so that it stays an index into `CanDoWishes`, while
        // `place` counts the buttons. If wish 1 has nothing due, wish 2 stands at place 1 but
        // keeps the number 2.
        const unsigned number = type++;
        if (std::ranges::none_of(wish.reminders, isDue)) continue;
        auto* button = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<ActivityUnitBtn>(
            "activity_btn", this);
        if (!button) return;
        const auto place = unsigned(wishes_->units().size());
        button->setDataAndType(TR(wish.title), number);
        button->setIcon(wish.icon);
        wishes_->addUnit(button, place, int(place), false);
        button->setListener({this, &CanDoLayer::onIWantUnitClicked});
    }
    fit(wishScroll_.get(), *wishes_);
}

void CanDoLayer::onIWantUnitClicked(pane::Object* title) {
    const auto* pressed = dynamic_cast<pane::Node*>(title);
    // The sender is a child of the `ActivityUnitBtn`, so the button is found as its parent.
    const auto* button = pressed ? dynamic_cast<ActivityUnitBtn*>(pressed->parent()) : nullptr;
    if (!button) return;
    wish_ = button->type();
    refreshBtns();
}

void CanDoLayer::refreshBtns() {
    // `wish_` outlives hiding, so a layer that is shown again returns to the last choice.
    if (wish_ >= CanDoWishes().size() || !reminders_ || !wishes_) return;
    for (pane::Node* unit : wishes_->units())
        if (auto* button = dynamic_cast<ActivityUnitBtn*>(unit))
            button->setChosen(button->type() == wish_);
    reminders_->clear();
    for (const _CanDoCheck& reminder : CanDoWishes()[wish_].reminders) {
        // Asked again for each card: the wish button only tells that at least one reminder was due
        // when it was made.
        if (!isDue(reminder)) continue;
        auto* unit = makeFromLayout<CanDoUnit>(reminders_.get());
        if (!unit) continue;
        const auto place = unsigned(reminders_->units().size());
        unit->show(reminder);
        reminders_->addUnit(unit, place, int(place), false);
    }
    fit(reminderScroll_.get(), *reminders_);
    // From the third card on, this picture is hidden.
    SetShown(crossroads_, reminders_->units().size() <= 2);
    advise();
}

/** What the cards don't tell. */
void CanDoLayer::advise() {
    ways_ = wish_ == kStrengthWish ? FindGrowthWays() : std::vector<GrowthWay>();
    // Exactly one of the two areas is shown, the long one if there are ways to grow. `ways_` is
    // emptied for the other wishes, so no way of an earlier choice can still be opened.
    SetShown(longScroll_.get(), !ways_.empty());
    SetShown(scroll_.get(), ways_.empty());
    // Ways beyond the number of buttons are left out: of six ways the first four appear, and with
    // two ways the last two buttons are hidden.
    for (size_t i = 0; i < growths_.size(); ++i) {
        SetShown(growths_[i].get(), i < ways_.size());
        if (growths_[i] && i < ways_.size()) growths_[i]->setString(ways_[i].text);
    }
    const MissionAttribute* quest = wish_ == kLevelWish ? FindQuestForLevels() : nullptr;
    // Zero stands for no quest; the way to it is hidden then.
    quest_ = quest ? quest->ID : 0;
    SetShown(toQuest_.get(), quest);
    SetText(advice_, quest ? PYX::FormatTranslated("先办这件：\n%s", quest->Name.c_str())
                           : XString(TR("想要什么？\n我知道路。")));
}

void CanDoLayer::btnGrow(pane::Object* button) {
    // The tag gives the index: button 12 opens `ways_[2]`. A tag below 10 would turn into a huge
    // number and fail the range check.
    const auto way = size_t(static_cast<pane::Node*>(button)->tag() - kFirstGrowth);
    CMainGameLayer* display = mainScreen();
    if (display && way < ways_.size()) ways_[way].open(*display, ways_[way].unit);
}

/** The open page would hide the dungeon in which the hero stands. */
void CanDoLayer::btnQuest(pane::Object*) {
    // Copied to the stack, so that nothing of this page is needed once it has been taken from the
    // screen.
    const unsigned quest = quest_;
    GameDialogs::shared()->popTopmostUI(this);
    FollowMission(quest);
}

// A reminder

const LayoutNeeds CanDoUnit::kNeeds = NeedsOf<CanDoUnit>("ui/config/ui_config_cando_unit.xml")
                                          .part(1, &CanDoUnit::text_)
                                          .part(2, &CanDoUnit::left_)
                                          .part(3, &CanDoUnit::icon_)
                                          .part(4, &CanDoUnit::view_);

void CanDoUnit::show(const _CanDoCheck& reminder) {
    reminder_ = &reminder;
    SetText(text_, TR(configured("CanDo/str%d", reminder.type)));
    const std::optional<int> left = reminder.left ? reminder.left() : std::nullopt;
    // A missing counter and an empty answer both count as done here, which keeps `*left` from
    // being read without a value; the label is hidden in that case. A 3 gives the text with the
    // number, while 0 or -2 gives the one for done.
    const bool isDone = left.value_or(0) <= 0;
    SetShown(left_.get(), left.has_value());
    SetText(left_,
            isDone ? TR("今天做完了") : PYX::FormatTranslated("今天还有%d次", *left).c_str());
    if (left_) left_->setColor(isDone ? text_colors::kPlain : text_colors::kGood);
    picture_.loadInto(icon_.get(), configured("CanDo/img%d", reminder.type),
                      "CanDoUnit cannot find its picture");
    place_.loadInto(view_.get(), configured("CanDo/view%d", reminder.type),
                    "CanDoUnit cannot find its view");
}

// Only a click opens the place; the base class handles the other touch events.
unsigned CanDoUnit::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) {
    if (event != kTouchClick) return CommonLayer::qkOnNativeTouchEvent(point, event, touch);
    CMainGameLayer* display = mainScreen();
    if (display && reminder_) reminder_->open(*display);
    // Not zero only if the click is among the touch flags of this card.
    return event & touchFlags();
}

} // namespace Hollowmere
