/*
 * Fills two kinds of cards that advertise companions: one leads to the VIP dialog, the other
 * guides the hero through up to three quests to the hiring. The page calls fill() again whenever
 * companions or missions change, so both must be able to redraw an existing card from the present
 * state. On the quest card, fill() walks through the quests in order, fillQuest() writes one panel
 * and asks the page to accept the quest if nothing prevents it, and showRecruit() sets the hiring
 * button. The buttons find their quest by index or by tag and check the state again.
 */
#include "Classes/UI/Dialog/gifts/activity_bag_cards.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/gifts/activity_bag_pages.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/missions/mission_way.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/obstacle.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/application/config.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_purpose.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/unit/hiring_wish.h"
#include "engine/sprite.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

/** The tag of the panel with that quest; the tags of its parts follow. */
constexpr int panelOf(size_t quest) {
    // Quest 0 has panel 200, quest 1 has 300 and quest 2 has 400. Part 4 of quest 1 therefore has
    // the tag 304.
    return 200 + 100 * int(quest);
}

constexpr const char* kNoPicture = "An activity card cannot find its picture";

/** Why the hero could not accept a quest. */
XString obstacleTo(const MissionAttribute& quest, const QVMissionSubject& missions) {
    const auto before = std::ranges::find_if(
        quest.PreQuest, [&missions](uint32_t id) { return !missions.IsCompleted(id); });
    // This is null if nothing is left to complete, but also if the required quest has no record;
    // it can't be named then, and the other tests decide.
    const auto* first =
        before == quest.PreQuest.end() ? nullptr : theAtt.Find<MissionAttribute>(*before);
    // The level is tested first, so it is told even if an earlier quest is missing too.
    if (missions.Owner->get_Level() < int64_t(quest.RequireMinLevel))
        return PYX::FormatTranslated("%d级可接此任务", int(quest.RequireMinLevel));
    if (first) return PYX::FormatTranslated("要先完成“%s”", first->Name.c_str());
    if (missions.get_Missions().size() >= QVMissionSubject::kMostMissions)
        return TR("不能再接取更多任务了");
    return {};
}

/** The button stands in the middle, or below the one that leads to the quest's place. */
void placeBelowWay(pane::Node& button, bool hasWay) {
    constexpr float kLower = 26;
    // The button must have a parent. Its neighbour, which leads to the place, has the next tag:
    // 211 beside 210.
    pane::Node& menu = *button.parent();
    SetShown(menu.childByTag(button.tag() + 1), hasWay);
    // In a menu 100 high the button stands at 50 when alone, and at 24 below its neighbour.
    button.setPosition(
        {button.position().x, menu.contentSize().height / 2 - (hasWay ? kLower : 0)});
}

} // namespace

// Companions with a VIP gift

const LayoutNeeds CActivityVipBagPageScrollUnit::kNeeds =
    NeedsOf<CActivityVipBagPageScrollUnit>("ui/config/activity/ui_config_activity_vipbag_unit.xml")
        .part(103, &CActivityVipBagPageScrollUnit::picture_)
        .part(104, &CActivityVipBagPageScrollUnit::promise_)
        .callback("enterCallback", &CActivityVipBagPageScrollUnit::enterCallback);

void CActivityVipBagPageScrollUnit::fill(unsigned buddy, const char* picture) {
    request_.loadInto(picture_.get(), picture, kNoPicture);
    if (!promise_) return;
    // The layout's text is saved before it is first overwritten, because a later fill() must
    // restore it when the companion isn't employed.
    if (promised_.empty()) promised_ = promise_->text();
    const auto hero = leadHero();
    const auto* companion = theAtt.Find<BuddyAttribute>(buddy);
    const bool isEmployed = hero && companion && hero->IsBuddyEmployed(companion->Guid);
    promise_->setText(isEmployed
                          ? PYX::FormatTranslated("%s已经跟着你了。", companion->Name.c_str())
                          : XString(promised_));
}

void CActivityVipBagPageScrollUnit::enterCallback(pane::Object*) {
    if (auto* display = mainScreen()) display->openVIPDialog();
}

// Companions after three quests

const LayoutNeeds CActivityTaskBagPageScrollUnit::kNeeds =
    NeedsOf<CActivityTaskBagPageScrollUnit>(
        "ui/config/activity/ui_config_activity_taskbag_unit.xml")
        .part(101, &CActivityTaskBagPageScrollUnit::recruit_)
        .part(102, &CActivityTaskBagPageScrollUnit::hint_)
        .part(103, &CActivityTaskBagPageScrollUnit::picture_)
        .part(104, &CActivityTaskBagPageScrollUnit::allDone_)
        .callback("enterCallback", &CActivityTaskBagPageScrollUnit::enterCallback)
        .callback("btnAwardOne", &CActivityTaskBagPageScrollUnit::btnAwardOne)
        .callback("btnAwardTwo", &CActivityTaskBagPageScrollUnit::btnAwardTwo)
        .callback("btnAwardThree", &CActivityTaskBagPageScrollUnit::btnAwardThree)
        .callback("btnGo", &CActivityTaskBagPageScrollUnit::btnGo);

const BuddyAttribute* CActivityTaskBagPageScrollUnit::record() const {
    return theAtt.Find<BuddyAttribute>(buddy_);
}

void CActivityTaskBagPageScrollUnit::fill(unsigned buddy, const char* picture,
                                          CActivityCommonPageScroll& page) {
    buddy_ = buddy;
    request_.loadInto(picture_.get(), picture, kNoPicture);
    const auto* companion = record();
    if (!companion || companion->CompleteMission.empty()) return;
    const auto& quests = companion->CompleteMission;
    // Counts the completed quests from the first one on. The loop ends at the first unfinished
    // quest, whose panel has been written by then; later quests are neither written nor accepted
    // yet.
    size_t done = 0;
    while (done < std::min(quests.size(), kQuests) && fillQuest(done, quests[done], page)) ++done;

    // One quest after the other: those to come are still wrapped.
    constexpr int kWrapped = 501;
    for (size_t quest = 0; quest < kQuests; ++quest) {
        // With one of three quests completed, panels 200 and 300 are shown and only wrapping 503
        // remains. With all three completed, no panel or wrapping is shown and allDone_ takes
        // their place.
        const bool exists = done < kQuests && quest < quests.size();
        SetShown(childByTag(panelOf(quest)), exists && quest <= done);
        SetShown(childByTag(kWrapped + int(quest)), exists && quest > done);
    }
    if (allDone_) allDone_->setVisible(done == kQuests);
    // The last quest has no stamp of its own on view, because its panel is hidden by now; allDone_
    // falls under its key instead.
    if (done == kQuests) stampOnce(allDone_.get(), kQuests - 1);
    showRecruit(done == kQuests);
}

bool CActivityTaskBagPageScrollUnit::fillQuest(size_t quest, uint32_t id,
                                               CActivityCommonPageScroll& page) {
    const auto missions = heroSubject<QVMissionSubject>();
    const auto* record = theAtt.Find<MissionAttribute>(id);
    const int panel = panelOf(quest);
    if (!missions || !record) return false;
    const bool finished = missions->IsCompleted(id);
    const auto mission = missions->LookforMission(id);
    // Only a quest that is neither accepted nor completed can have an obstacle; the texts and the
    // button below rely on this.
    const XString obstacle = mission || finished ? XString() : obstacleTo(*record, *missions);
    // The quest is accepted without a click. The answer changes the missions, and the page then
    // fills the card again.
    if (!finished && !mission && obstacle.IsEmpty()) page.accept(id);
    // Once the last quest is completed its panel is hidden, so there is nothing to write.
    if (finished && quest + 1 == kQuests) return true;

    const bool payable = mission && missions->IsPayable(mission.get());
    const auto write = [&](int part, const char* text) {
        if (auto* label = NodeUtil::getDeepChildByTag<CTTFLabel>(this, panel + part))
            label->setText(text);
    };
    // The order matters: completed comes before payable, and payable before the description of the
    // purpose. The mission may still be null here if it hasn't been accepted.
    write(1, finished  ? TR("Good ！！！")
             : payable ? TR("任务完成")
             : record->Purpose
                 ? record->Purpose->GetDescription(mission.get(), missions.get(), false).c_str()
                 : "");
    // The first quest keeps its content text even when it is payable; only the later ones invite
    // the player to click.
    write(2, payable && quest > 0  ? TR("点击领取")
             : !obstacle.IsEmpty() ? obstacle.c_str()
                                   : record->Content.Translate());
    if (auto* award = NodeUtil::getDeepChildByTag<IconValueCtl>(this, panel + 3))
        award->setString(MoneyConvert(record->AwardMoney));
    if (auto* button = NodeUtil::getDeepChildByTag<CMenuTTFLabel>(this, panel + 10)) {
        // The way is offered just for an accepted quest that still has to be done.
        placeBelowWay(*button, mission && !payable);
        button->setVisible(!finished);
        // One button serves both purposes; CompleteMissionByBuddyID makes the same distinction
        // when it is pressed.
        button->setString(payable ? TR("领取") : TR("元宝完成"));
        enableUnless(button, obstacle);
    }
    auto* stamp = NodeUtil::getDeepChildByTag<CommonSprite>(this, panel + 4);
    if (stamp) stamp->setVisible(finished);
    if (finished) stampOnce(stamp, quest);
    return finished;
}

/** Plays the stamp's animation the first time that this hero sees it. */
void CActivityTaskBagPageScrollUnit::stampOnce(CommonSprite* stamp, size_t quest) {
    constexpr std::array<const char*, kQuests> kKeys = {"One", "Two", "Three"};
    const auto hero = leadHero();
    if (!stamp || !hero) return;
    // The key contains hero, companion and quest, so each combination is remembered separately.
    // For companion 7 and quest index 1 it ends in "_7_Two".
    XString key;
    key.Format("CActivityTask/%s_%u_%s", PYX::ProfileKey(hero->get_Name()).c_str(), buddy_,
               kKeys[quest]);
    GameConfig* config = GameConfig::shared();
    if (config->get_ProfileNumber(key) != 0) return;
    // The mark is saved before the animation starts, so that another fill() in the meantime
    // doesn't start it again.
    config->set_ProfileText(key, "1");
    playStamp(stamp);
}

void CActivityTaskBagPageScrollUnit::showRecruit(bool ready) {
    const auto hero = leadHero();
    const auto* companion = record();
    if (!recruit_ || !hero || !companion) return;
    const bool employed = hero->IsBuddyEmployed(companion->Guid);
    // The states exclude each other: an employed companion isn't looked up among the fired ones,
    // and a missing rank counts only if it is neither.
    const bool fired = !employed && hero->Buddy_FindFiredBuddy(companion->Guid) != nullptr;
    const auto* rank = employed || fired ? nullptr : MissingRank(*companion, *hero);
    // The button also appears before the quests are done if the companion is employed or fired, or
    // if a rank is missing.
    recruit_->setVisible(ready || employed || fired || rank);
    // The card is reused, so the state from an earlier fill() must be overwritten before the rank
    // may restrict it.
    recruit_->setEnabled(!employed);
    recruit_->setString(employed ? TR("已招募") : fired ? TR("召回鬼仆") : TR("招募鬼仆"));
    if (rank) {
        recruit_->setString(PYX::FormatTranslated("鬼品先到%s", rank->Name.c_str()));
        enableUnless(recruit_, PYX::FormatTranslated("先把鬼品升到%s", rank->Name.c_str()));
    }
    // The hint appears only when nothing but the hiring itself is left to do.
    SetShown(hint_, ready && !employed && !fired && !rank);
}

void CActivityTaskBagPageScrollUnit::enterCallback(pane::Object*) {
    const auto hero = leadHero();
    const auto* companion = record();
    if (!hero || !companion) return;
    hero->DoEmployBuddy(companion->Guid);
}

void CActivityTaskBagPageScrollUnit::btnGo(pane::Object* button) {
    const auto* pressed = dynamic_cast<pane::Node*>(button);
    const auto* companion = record();
    if (!pressed || !companion) return;
    // Reverses panelOf: a button with the tag 311 gives 111 / 100, quest 1. A tag below 200
    // becomes a huge unsigned number and fails the range test.
    const size_t quest = size_t(pressed->tag() - panelOf(0)) / 100;
    if (quest < companion->CompleteMission.size()) FollowMission(companion->CompleteMission[quest]);
}

// Hands in a quest whose purpose is reached, or offers to complete it for ingots. A quest that is
// completed already, or not accepted yet, is ignored.
void CActivityTaskBagPageScrollUnit::CompleteMissionByBuddyID(size_t quest) {
    const auto* companion = record();
    const auto hero = leadHero();
    const auto missions = heroSubject<QVMissionSubject>();
    if (!companion || quest >= companion->CompleteMission.size() || !missions) return;
    const uint32_t id = companion->CompleteMission[quest];
    if (missions->IsCompleted(id)) return;
    const auto mission = missions->LookforMission(id);
    if (!mission) return;
    if (missions->IsPayable(mission.get())) {
        Request::HandInBuddyMission(0, int32_t(id));
        return;
    }
    const auto price = int32_t(mission->Attribute->PurposeGold);
    // A price of 0 means that this quest can't be bought, so nothing happens.
    if (price <= 0) return;
    // Without enough ingots the player is led to the charging, and the question below is not
    // asked.
    if (hero->get_Currency(Money_Ingots) < price) {
        GamePayment::shared()->notifyChargeGold(
            PYX::FormatTranslated("完成需要%d元宝,当前元宝不足,是否前往充值", price));
        return;
    }
    XString question = PYX::FormatTranslated("要花费%d元宝完成吗?", price);
    // Before paying, the player learns that the companion still won't come until the rank is
    // reached.
    if (const auto* rank = MissingRank(*companion, *hero))
        question += "\n" + PYX::FormatTranslated("%s要等鬼品升到%s才肯跟你走",
                                                 companion->Name.c_str(), rank->Name.c_str());
    // The action keeps just the quest's id, so it doesn't depend on the card or on the mission
    // object.
    askToPay(this, question, unsigned(price), {"Activity_Task/Value", TR("元宝刷新稀有鬼仆")},
             [id] { Request::BuyMission(0, int32_t(id)); },
             {.yes = TR("确 定"),
              .title = TR("直接完成"),
              .picture = "ui/image/icon/matter/errand.png"});
}

} // namespace Hollowmere
