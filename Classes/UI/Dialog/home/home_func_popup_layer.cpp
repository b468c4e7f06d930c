/*
 * Shows one building with its level, the price and time of the next improvement, and a view of the
 * yard centred on it. setFuncData does the work: it reads the building from the home subject,
 * fills the texts, lets showWay and showButtons arrange the rest and has showView move the
 * picture. Calling it again for the same building after its level rose also plays the effect of
 * the finished work. The hero's money is followed separately through a subscription.
 */
#include "Classes/UI/Dialog/home/home_func_popup_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/Controller/time_text.h"
#include "Classes/UI/GameControls/changed_money.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/obstacle.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/sound.h"
#include "Classes/subject/home_subject.h"
#include "framework/translation.h"

#include <algorithm>
#include <utility>

namespace Hollowmere {

/** Why the building can't be improved yet, whatever the hero pays; empty if it can. */
static XString obstacleTo(const QVHomeSubject& home, HomeMainFuncClassify building) {
    // The building must exist, since its unit is used unchecked; setFuncData has tested that. A
    // building can't pass the level of the hero, nor that of the hall unless it is the hall: at
    // level 4 with the hall at 4 and the hero at 9, the text asks for hall level 5.
    const int level = int(home.QueryMainFuncUnit(building)->Level);
    if (level >= home.Owner->get_Level()) return PYX::FormatTranslated("你升到%d级再来", level + 1);
    if (building != Home_Hall && level >= int(home.QueryMainFuncUnit(Home_Hall)->Level))
        return PYX::FormatTranslated("奈何厅先升到%d级", level + 1);
    return {};
}

const LayoutNeeds HomeFuncPopupLayer::kNeeds =
    NeedsOf<HomeFuncPopupLayer>("ui/config/home/ui_config_home_popup.xml")
        .part(1, &HomeFuncPopupLayer::name_)
        .part(2, &HomeFuncPopupLayer::view_)
        .part(3, &HomeFuncPopupLayer::frame_)
        .part(4, &HomeFuncPopupLayer::cost_)
        .part(5, &HomeFuncPopupLayer::time_)
        .part(6, &HomeFuncPopupLayer::mostRest_)
        .part(7, &HomeFuncPopupLayer::next_)
        .part(10, &HomeFuncPopupLayer::buttons_)
        .part(11, &HomeFuncPopupLayer::raise_)
        .part(12, &HomeFuncPopupLayer::enter_)
        .part(13, &HomeFuncPopupLayer::price_)
        .part(14011, &HomeFuncPopupLayer::money_)
        .part(14012, &HomeFuncPopupLayer::ingots_)
        .part(14013, &HomeFuncPopupLayer::way_)
        .part(14014, &HomeFuncPopupLayer::steps_);

bool HomeFuncPopupLayer::initAfterCreate() {
    const auto hero = leadHero();
    if (!hero) return true;
    if (money_) money_->initData(ValueIcon_PaperMoney, 0);
    if (ingots_) ingots_->initData(ValueIcon_GoldIngots, 0);
    ofMoney_ = hero->CurrencyChanged.subscribe({this, &HomeFuncPopupLayer::OnMoneyChanged});
    // Puts in the present amounts through the same handler as later changes, with a change of 0.
    for (const MoneyClassify kind : {Money_Paper, Money_Ingots})
        OnMoneyChanged(kind, int(hero->get_Currency(kind)), 0, ValueChanged_Silent);
    return true;
}

bool HomeFuncPopupLayer::setFuncData(HomeMainFuncClassify building) {
    // The stored building is cleared first and set again at the end, so after a failed call
    // building() returns Home_Whole and not the one shown earlier.
    const auto before = std::exchange(building_, Home_Whole);
    const auto home = heroSubject<QVHomeSubject>();
    const QVHomeMainFuncUnit* unit = home ? home->QueryMainFuncUnit(building) : nullptr;
    if (!unit) return false;
    SetText(name_, PYX::FormatTranslated("%s %d级", unit->GetName().c_str(), int(unit->Level)));
    const int64_t cost = unit->GetUpLevCoinCost();
    SetText(cost_, MoneyConvert(cost));
    // The price is only coloured when the money is short; the button itself is blocked by
    // obstacleTo alone.
    if (cost_) cost_->setColor(canPay(Money_Paper, cost) ? text_colors::kPlain : text_colors::kBad);
    SetText(time_, TimeText(unit->GetUpLevTimeCost(), TimeFormat_Clock));
    mostRestFormat_.fill(mostRest_.get(), home->GetHomeFuncData(HomeFunc_BuildTime));
    SetText(next_, unit->GetNextFuncDesc());
    // A goal of 0 or less means that no further improvement is ahead, which hides the way, the
    // price and the raise button.
    const int goal = unit->GetNextFuncLevel();
    showWay(int(unit->Level), goal);
    // The hall has only one dialog, the training of companions, so it needs that function.
    const bool open = building != Home_Hall || home->GetHomeFuncData(HomeFunc_Training);
    // The kitchen never becomes better: its store belongs to the farm.
    showButtons(open, goal > 0);
    enableUnless(raise_.get(), obstacleTo(*home, building));
    // The effect below needs this distance, so the picture is moved first.
    const float middle = showView(building);
    const int level = int(unit->Level);
    if (before != building && frame_) frame_->removeAllChildren(); // an effect that was not over
    // Only a rise seen on the same building counts. Switching from a building of level 2 to one of
    // level 5 plays nothing.
    if (before == building && level > level_ && frame_) {
        playEffect(frame_.get(), kBuiltEffect, {middle, frame_->contentSize().height / 3});
        PlaySoundOf("Sound/Forge"); // hammers
    }
    // Stored last, because the comparison above still needs the old level.
    building_ = building;
    level_ = level;
    return true;
}

const CMenuTTFLabel* HomeFuncPopupLayer::raiseButton() const {
    return raise_.get();
}

/** The way in is on the left and the price with its button on the right, or one in the middle. */
void HomeFuncPopupLayer::showButtons(bool enters, bool raises) {
    SetShown(price_, raises);
    SetShown(mostRest_, raises);
    // The positions depend on all four controls, so with one missing the layout's own places
    // remain.
    if (!buttons_ || !raise_ || !enter_ || !price_) return;
    enter_->setVisible(enters);
    raise_->setVisible(raises);
    const float width = buttons_->contentSize().width;
    const auto place = [&](pane::Node& node, float fromLeft) {
        // Shares out the space that the node leaves free. In a row of 400 a node of 100 leaves
        // 300: 0 puts its middle at 50, 0.5 at 200 and 1 at 350. Returns its left edge.
        const float free = width - node.contentSize().width;
        node.setPosition({free * fromLeft + node.contentSize().width / 2, node.position().y});
        return free * fromLeft;
    };
    constexpr float kRim = 6; // of the plate
    place(*enter_, raises ? 0 : 0.5f);
    const float plate = place(*price_, enters ? 1 : 0.5f);
    // The button sits inside the right end of the price plate. With the plate at 240, 160 wide,
    // and a button of 60, its middle is at 240 + 160 - 6 - 30 = 364.
    raise_->setPosition(
        {plate + price_->contentSize().width - kRim - raise_->contentSize().width / 2,
         raise_->position().y});
}

/** The way to the level of the next improvement, if there is one. */
void HomeFuncPopupLayer::showWay(int level, int goal) {
    // The bar is hidden through its parent, so that what belongs to it vanishes too.
    SetShown(way_ ? way_->parent() : nullptr, goal > 0);
    if (next_ && next_->parent()) {
        const float paper = next_->parent()->contentSize().width;
        // The description moves left to make room for the bar, and to the middle when there is
        // none: on paper 300 wide to 81 or 150.
        next_->setPosition({goal > 0 ? paper * 0.27f : paper / 2, next_->position().y});
    }
    // Also keeps the division below from a goal of 0.
    if (goal <= 0) return;
    // Level 3 on the way to level 5 fills 60 percent.
    if (way_) way_->setPercentage(100.f * float(level) / float(goal));
    SetText(steps_, PYX::FormatTranslated("%d/%d级", level, goal));
}

/** Moves the picture of the yard, so that the frame shows the building. Returns how far from the
 *  left its middle is. */
float HomeFuncPopupLayer::showView(HomeMainFuncClassify building) {
    // Middles of the buildings in the unscaled picture, indexed by the number of the building, so
    // the order must follow the enumeration.
    static constexpr pane::Vec2 kMiddles[] = {{640, 530}, {230, 200}, {1020, 510},
                                              {250, 510}, {930, 220}, {640, 200}};
    // A building without an entry leaves the picture where it is.
    if (!view_ || !view_->parent() || size_t(building) >= std::size(kMiddles)) return 0;
    const pane::Size yard = view_->contentSize(), frame = view_->parent()->contentSize();
    const float scale = view_->scaleX();
    // Where the frame begins in the scaled picture, whose edges stay outside it.
    const auto begin = [scale](float middle, float whole, float part) {
        // For a picture 1280 wide at scale 0.5 and a frame of 400, the middle 1020 would begin at
        // 310, but the limit is 640 - 400 = 240. The middle 230 would begin at -85 and is raised
        // to 0.
        return std::max(0.f, std::min(middle * scale - part / 2, whole * scale - part));
    };
    const auto [x, y] = kMiddles[building];
    const float left = begin(x, yard.width, frame.width);
    // The position is that of the picture's middle, hence half the scaled size less the part cut
    // off. The horizontal scale is used for the height as well, so the picture must be scaled
    // evenly.
    view_->setPosition({yard.width * scale / 2 - left,
                        yard.height * scale / 2 - begin(y, yard.height, frame.height)});
    // Not always half the frame: when the edge of the picture stops the move, the building lies
    // off centre. In the example above, 510 - 240 = 270.
    return x * scale - left;
}

void HomeFuncPopupLayer::OnMoneyChanged(MoneyClassify kind, int amount, int change,
                                        ValueChangedEvent) {
    showChangedMoney(money_.get(), ingots_.get(), kind, amount, change);
}

} // namespace Hollowmere
