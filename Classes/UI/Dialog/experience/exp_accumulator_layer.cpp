/*
 * Shows how long the lantern still needs to fill with experience, and lets the player gather it or
 * pay to hurry it. While the layer is visible, update redraws time, amount and level continually,
 * whereas refeshUI sets the hurry button when an event arrives. setVisible owns this cycle: it
 * ends both subscriptions and the updates, then starts them again if the layer is shown. The
 * buttons only call the subject, and the display follows from its state. When the hero's
 * experience visibly changes, an icon flies from the time label to the main screen.
 */
#include "Classes/UI/Dialog/experience/exp_accumulator_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/application/config.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/att/attribute_content.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

// The first two are tags of nodes on the main screen; kBlinking is the tag of a motion on the time
// label.
enum : int { kExperienceOnScreen = 4109, kFlyingIcon = 13510, kBlinking = 1 };

// The hero's name is part of the key, so each hero has his own record of the guide. Without a hero
// the key is empty.
XString guideKey(const char* field) {
    const auto hero = leadHero();
    return hero ? "Guide/" + PYX::ProfileKey(hero->get_Name()) + "/exp_acc/" + field : XString();
}

} // namespace

const LayoutNeeds ExpAccumulatorLayer::kNeeds =
    NeedsOf<ExpAccumulatorLayer>("ui/config/ui_config_exp_accumulator.xml")
        .part(13503, &ExpAccumulatorLayer::time_)
        .part(13504, &ExpAccumulatorLayer::gather_)
        .part(13505, &ExpAccumulatorLayer::hurry_)
        .part(13506, &ExpAccumulatorLayer::guide_)
        .part(13507, &ExpAccumulatorLayer::bouncing_)
        .part(13508, &ExpAccumulatorLayer::level_)
        .part(13509, &ExpAccumulatorLayer::amount_)
        .callback("btnClose", &ExpAccumulatorLayer::btnCloseCallback)
        .callback("btnQuestion", &ExpAccumulatorLayer::btnQuestionCallback)
        .callback("btnGather", &ExpAccumulatorLayer::onGather)
        .callback("btnOddTime", &ExpAccumulatorLayer::onOddTime)
        .callback("btnCloseGuide", &ExpAccumulatorLayer::onCloseGuide);

void ExpAccumulatorLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    // Everything is ended for showing as well as for hiding. A hidden layer hears no events, and
    // showing it twice does not schedule it twice.
    ofExperience_ = {};
    ofHero_ = {};
    unscheduleUpdate();
    const auto experience = heroSubject<QVAccumulateExperience>();
    if (!visible || !experience) return;
    // The guide appears until onCloseGuide has stored "1" under this key.
    SetShown(guide_.get(), !GameConfig::shared()->get_ProfileNumber(guideKey("Value")));
    if (CMainGameLayer* display = mainScreen()) display->openNewbieGuidLayer(this, true, 0, 0);
    if (bouncing_) {
        // A motion left from the last time would add its jumps to the new one.
        bouncing_->stopAllMotions();
        // The jump covers no distance, so the node lands where it started, once every 1.6 seconds.
        bouncing_->run(pane::Forever::create(pane::jumpBy(1.6f, {0, 0}, 30, 1)));
    }
    ofExperience_ =
        experience->ExperienceChanged.subscribe({this, &ExpAccumulatorLayer::onExperienceChanged});
    ofHero_ = leadHero()->SingleValueChanged.subscribe(
        {this, &ExpAccumulatorLayer::onSingleValueChanged});
    refeshUI();
    scheduleUpdate();
}

// Accumulated experience

void ExpAccumulatorLayer::refeshUI() {
    const auto hero = leadHero();
    const auto experience = heroSubject<QVAccumulateExperience>();
    if (!experience) return;
    if (hurry_) {
        hurry_->setVisible(std::ranges::any_of(theAtt.VipCapabilities, [](const auto& level) {
            return level.ExtraGatherings > 0; // else nobody can ever press it
        }));
        // A hero with VIP level 0 reads that the function is not open; others see how many uses
        // remain. Whether the button can be pressed is asked separately.
        hurry_->setString(hero->get_SingleValue(SingleValue_VipLevel)
                              ? PYX::FormatTranslated("加速半小时\n(剩余 %d 次)",
                                                      int(experience->get_RemanentOdd()))
                                    .c_str()
                              : TR("未开放功能"));
        hurry_->setEnabled(experience->IsOddEnable());
    }
    // This has to precede update, which hides the label again when no time is left.
    SetShown(time_.get(), true);
    // Fills in the numbers at once instead of waiting for the next scheduled call.
    update(0);
}

void ExpAccumulatorLayer::showTime(int64_t seconds) {
    constexpr int64_t kSoon = 300;
    // 3725 seconds are written as 01:02:05.
    time_->setText(PYX::FormatTranslated("剩余时间 %02d:%02d:%02d", int(seconds / 3600),
                                         int(seconds % 3600 / 60), int(seconds % 60)));
    // The label blinks from 299 seconds down to 1 and is steady from 300 on; at 0 it disappears.
    // Setting the visibility matters too, since a blink may have been stopped while the label was
    // hidden.
    if (seconds == 0 || seconds >= kSoon) {
        time_->stopMotionByTag(kBlinking);
        time_->setVisible(seconds > 0);
    } else if (!time_->motionByTag(kBlinking)) {
        // update comes here again and again, so a new motion starts only if none with this tag is
        // running.
        auto* blinking = pane::Forever::create(pane::blink(1.4f, 1));
        blinking->setTag(kBlinking);
        time_->run(blinking);
    }
}

void ExpAccumulatorLayer::update(float) {
    constexpr float kFull = 50, kRise = 88; // a faint light remains when it is empty
    const auto experience = heroSubject<QVAccumulateExperience>();
    if (!experience || !time_) return;
    const int64_t most = experience->get_MaxTime();
    // Keeps the time between 0 and the maximum, so that the level cannot leave its range.
    const int64_t left = std::clamp<int64_t>(experience->get_RemanentTime(), 0, most);
    showTime(left);
    const int gathered = experience->get_CurrentExperience();
    SetText(amount_, left ? PYX::FormatTranslated("灯里有 %d 经验", gathered)
                          : PYX::FormatTranslated("灯满了，%d 经验", gathered));
    if (gather_) gather_->setEnabled(gathered > 0);
    // The share is of the time left, so it falls as the lantern fills. The light stands at -38 for
    // a share of 1, at 6 for one half and at 50 for 0. A maximum of 0 counts as full.
    const float share = most > 0 ? float(left) / float(most) : 0;
    if (level_) level_->setPosition({level_->position().x, kFull - share * kRise});
}

void ExpAccumulatorLayer::onGather(pane::Object*) {
    if (const auto experience = heroSubject<QVAccumulateExperience>())
        experience->GatherExperience();
}

void ExpAccumulatorLayer::onOddTime(pane::Object*) {
    const auto hero = leadHero();
    const auto experience = heroSubject<QVAccumulateExperience>();
    if (!experience) return;
    // Each use costs one ingot more than the last: the first costs 1, and after three uses the
    // price is 4.
    const int price = int(experience->get_OverOdd()) + 1;
    if (hero->get_Currency(Money_Ingots) < price)
        return GamePayment::shared()->notifyChargeGold(
            PYX::FormatTranslated("本次鬼混加速需要%d元宝,当前元宝不足,是否前往充值", price));
    askToPay(this, TR("本次加速需花费"), unsigned(price),
             {.key = "ExpAccumulator/Value", .name = TR("鬼混加速")},
             [] {
                 // The subject is looked up again, because the answer comes later and the one from
                 // above may be gone by then.
                 if (const auto gathering = heroSubject<QVAccumulateExperience>())
                     gathering->OddTime();
             },
             {.yes = TR("确 定"), .picture = "ui/image/icon/matter/sleeper.png"});
}

void ExpAccumulatorLayer::onCloseGuide(pane::Object*) {
    SetShown(guide_.get(), false);
    // The guide closes in any case, but without a hero there is no key to store that under.
    if (!leadHero()) return;
    GameConfig::shared()->set_ProfileText(guideKey("Value"), "1");
    GameConfig::shared()->set_ProfileText(guideKey("Name"), TR("鬼混"));
}

// Events

void ExpAccumulatorLayer::onSingleValueChanged(SingleValueClassify kind, int, int,
                                               ValueChangedEvent event) {
    if (kind == SingleValue_VipLevel) return refeshUI(); // a VIP level gives larger lanterns
    // Experience that changes silently starts neither a refresh nor a flight.
    if (kind != SingleValue_Experience || event != ValueChanged_Shown) return;
    refeshUI();
    const auto hero = leadHero();
    const HeroLevelTable* row = hero ? RowOrLast(theAtt.HeroLevels, hero->get_Level()) : nullptr;
    // At a level whose row has no IdleExp nothing flies.
    if (row && row->IdleExp) flyToExperience();
}

void ExpAccumulatorLayer::flyToExperience() {
    pane::Node* display = mainScreen();
    pane::Node* target = NodeUtil::getDeepChildByTag(display, kExperienceOnScreen);
    const auto& icons = UIXMLMgr::sharedUIXMLMgr()->IconPath;
    // The flight is mere decoration, so it is left out quietly if its start, its target or its
    // picture is missing.
    if (!target || !time_ || icons.size() <= ValueIcon_Experience) return;
    // One icon is kept under its tag and used again; a second gain during the flight restarts it
    // instead of adding another sprite.
    auto* icon = NodeUtil::getChildByTag<pane::Sprite>(*target, kFlyingIcon);
    if (!icon) {
        icon = pane::Sprite::create(icons[ValueIcon_Experience]);
        if (!icon) return;
        target->addChild(icon, target->z(), kFlyingIcon);
    }
    // The last flight left the icon enlarged and transparent, or is still running, so motion,
    // place, scale and opacity are all set anew.
    icon->stopAllMotions();
    // The icon is a child of the target, so the place of the time label is converted into the
    // target's coordinates.
    icon->setPosition(target->toLocal(time_->toWorld({})));
    icon->setScale(1);
    icon->setOpacity(255);
    // Half a second of flight, half a second of growing and 0.2 of fading; afterwards the icon
    // remains as an invisible child.
    icon->run(pane::Sequence::create(
        {pane::show(),
         pane::Ease::create(pane::bezierTo(0.5f, {366, -200}, {300, -100}, target->position()),
                            pane::ease::sineIn),
         pane::scaleTo(0.5f, 1.5f, 1.5f), pane::fadeOut(0.2f)}));
}

} // namespace Hollowmere
