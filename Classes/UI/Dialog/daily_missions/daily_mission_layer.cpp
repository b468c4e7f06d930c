/*
 * Shows groups of daily missions, the missions of the selected group, and its progress and reward.
 * When the page becomes visible, it subscribes to the subject, draws the known state and asks for
 * a fresh one; changes then arrive in Refresh, which draws everything again. shown_ is the index
 * of the selected group, shared by drawing and callbacks. Asking for a reward sets takes_, so that
 * Refresh can tell the player's own request from other news and play the stamp.
 */
#include "Classes/UI/Dialog/daily_missions/daily_mission_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/Dialog/daily_missions/way_to_mission.h"
#include "Classes/UI/GameControls/obstacle.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/rules/daily_missions_rules.h"
#include "Classes/subject/daily_missions_subject.h"
#include "framework/translation.h"

#include <algorithm>
#include <utility>

namespace Hollowmere {

namespace {

// The format has one %d for the amount. It is stored untranslated, and showReward translates it
// when needed.
struct Reward {
    const char* format;
    const char* picture; // below ui/image/icon/
};

// Award is the index into this table, so the order of the rows must not change: 0 is the first
// row, 6 the last. The cast turns a negative value into a huge one, so that it gives null as well.
const Reward* rewardOf(const MissionDailyAttribute& group) {
    static constexpr Reward kRewards[] = {
        {"粮票X%d", "value/rice"},       {"天魂X%d", "value/sky_soul"},
        {"元宝X%d", "value/gold_ingot"}, {"纸钱X%d", "value/paper_money"},
        {"声望X%d", "value/prestige"},   {"强化石X%d", "value/forge_stone"},
        {"经验X%d", "value/experience"}};
    return size_t(group.Award) < std::size(kRewards) ? &kRewards[group.Award] : nullptr;
}

// Completes the path, for example value/rice to ui/image/icon/value/rice.png. Without a picture
// the sprite stays as it is.
void showIcon(PictureRequest& request, pane::Sprite* sprite, const char* picture) {
    if (!picture) return;
    XString path;
    path.Format("ui/image/icon/%s.png", picture);
    request.loadInto(sprite, path, "DailyMissionLayer cannot find a picture");
}

const auto& groups() {
    return theAtt.List<MissionDailyAttribute>().Records();
}

// The kind of action is the index of its counter. A kind without a counter counts as not begun.
int timesDone(const QVMissionDailySubject& subject, const MissionDaily_SingleAttribute& mission) {
    const auto kind = size_t(mission.ActionType);
    return kind < subject.Counters.size() ? subject.Counters[kind] : 0;
}

// The division rounds down, so 2 of 3 give 66, and 100 appears only when all missions are done.
// The group needs at least one condition, because their number is the divisor.
int perCentDone(const QVMissionDailySubject& subject, const MissionDailyAttribute& group) {
    const auto done = std::ranges::count_if(
        group.Conditions, [&](const auto& mission) { return IsDone(mission, subject.Counters); });
    return int(done * 100 / std::ssize(group.Conditions));
}

} // namespace

/** A group of missions, with its progress. */
class DailyMissionLayer::DailyMissionTypeLable : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void show(const QVMissionDailySubject& subject, const MissionDailyAttribute& group) {
        const int done = perCentDone(subject, group);
        XString text;
        text.Format("%s\r\n%d%%", group.Describe.Translate(), done);
        if (text_) text_->setString(text);
        if (bar_) bar_->setPercentage(float(done));
        // The exact comparison works because the value is a whole number that reaches 100 only for
        // a complete group.
        SetShown(light_, done == 100);
        if (const Reward* reward = rewardOf(group))
            showIcon(picture_, icon_.get(), reward->picture);
    }

private:
    pane::Weak<CMenuTTFLabel> text_;
    pane::Weak<CProgressTimer> bar_;
    pane::Weak<pane::Sprite> icon_, light_;
    PictureRequest picture_;
};

const LayoutNeeds DailyMissionLayer::DailyMissionTypeLable::kNeeds =
    NeedsOf<DailyMissionTypeLable>("common_label_mission")
        .part(3, &DailyMissionTypeLable::text_)
        .part(4, &DailyMissionTypeLable::icon_)
        .part(5, &DailyMissionTypeLable::bar_)
        .part(7, &DailyMissionTypeLable::light_);

/** A mission, with a button that opens the place for it. */
class DailyMissionLayer::DailyMissionGotoLable : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void show(const QVMissionDailySubject& subject, const MissionDaily_SingleAttribute& mission) {
        // Kept in the cell, because GotoCallback gets only the button and finds the mission
        // through the cell around it.
        action = mission.ActionType;
        const bool done = IsDone(mission, subject.Counters);
        XString progress;
        // A done mission shows its full number: with a counter of 7 and a Num of 5 it reads 5/5,
        // not 7/5.
        progress.Format("%d/%d", done ? mission.Num : timesDone(subject, mission), mission.Num);
        SetText(text_, mission.Describe.Translate());
        SetText(progress_, progress);
        showIcon(picture_, icon_.get(), IconOfMission(action));
        if (!go_) return;
        go_->setString(done ? TR("完成") : TR("前往"));
        go_->setEnabled(!done);
        go_->setVisible(!done);
        // The stamp is shown exactly when the button is hidden.
        SetShown(stamp_, done);
    }

    int action = 0;

private:
    pane::Weak<CTTFLabel> text_, progress_;
    pane::Weak<CMenuTTFLabel> go_;
    pane::Weak<pane::Sprite> icon_, stamp_;
    PictureRequest picture_;
};

const LayoutNeeds DailyMissionLayer::DailyMissionGotoLable::kNeeds =
    NeedsOf<DailyMissionGotoLable>("common_label_missiontype")
        .part(1, &DailyMissionGotoLable::text_)
        .part(2, &DailyMissionGotoLable::progress_)
        .part(3, &DailyMissionGotoLable::go_)
        .part(4, &DailyMissionGotoLable::icon_)
        .part(5, &DailyMissionGotoLable::stamp_);

const LayoutNeeds DailyMissionLayer::kNeeds =
    NeedsOf<DailyMissionLayer>("ui/config/ui_config_daily_mission_layer.xml")
        .part(101, &DailyMissionLayer::groups_)
        .part(102, &DailyMissionLayer::missions_)
        .part(103, &DailyMissionLayer::take_)
        .part(104, &DailyMissionLayer::reward_)
        .part(105, &DailyMissionLayer::done_)
        .part(106, &DailyMissionLayer::waits_)
        .part(107, &DailyMissionLayer::taken_)
        .part(108, &DailyMissionLayer::underway_)
        .callback("rewardCallback", &DailyMissionLayer::rewardCallback)
        .callback("TypeCallback", &DailyMissionLayer::TypeCallback)
        .callback("GotoCallback", &DailyMissionLayer::GotoCallback);

void DailyMissionLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    // Drops the earlier subscription first, so that a hidden page keeps none and one shown again
    // doesn't hold two.
    ofMissions_ = {};
    const auto subject = visible ? heroSubject<QVMissionDailySubject>() : nullptr;
    if (!subject) return;
    ofMissions_ = subject->MissionDailyChanged.subscribe({this, &DailyMissionLayer::Refresh});
    UpdataTypeLable(); // first shows the known state
    // The query comes after the subscription, so that its answer can't be missed.
    subject->QueryFlushAll();
}

void DailyMissionLayer::Refresh(QVMissionDailySubject* subject, int event) {
    // Has to come before the test of taken_, whose visibility is set by showReward at the end of
    // this call.
    UpdataTypeLable();
    if (event != QVMissionDailySubject::kTakenChanged) return;
    // The answer to each visit names the taken rewards, too.
    if (taken_ && taken_->visible() && std::exchange(takes_, false)) playStamp(taken_.get());
}

// Draws the groups, marks the selected row again and goes on to the missions, so one call renews
// the whole page.
void DailyMissionLayer::UpdataTypeLable() {
    const auto subject = heroSubject<QVMissionDailySubject>();
    if (!subject) return;
    fillList<DailyMissionTypeLable>(
        groups_, groups(), [&](auto& cell, const auto& group) { cell.show(*subject, *group); });
    chooseRow(groups_, int(shown_));
    UpdataGotoLable();
}

void DailyMissionLayer::UpdataGotoLable() {
    const auto subject = heroSubject<QVMissionDailySubject>();
    // This also covers an empty table, where even index 0 would be out of range.
    if (!subject || shown_ >= groups().size()) return;
    const MissionDailyAttribute& group = *groups()[shown_];
    fillList<DailyMissionGotoLable>(
        missions_, group.Conditions,
        [&](auto& cell, const auto& mission) { cell.show(*subject, mission); });
    XString done;
    done.Format("%d%%", perCentDone(*subject, group));
    SetText(done_, done);
    showReward(*subject, group);
}

void DailyMissionLayer::showReward(const QVMissionDailySubject& subject,
                                   const MissionDailyAttribute& group) {
    const Reward* reward = rewardOf(group);
    const int id = int(group.ID);
    SetText(reward_,
            reward ? PYX::FormatGiven(TR(reward->format), "%d", subject.GetAwardNum(id)) : "");
    // A taken reward never waits, whatever CanAward says. So exactly one of the three signs below
    // is shown: waiting, taken or under way.
    const bool taken = subject.Taken.contains(id), waits = !taken && subject.CanAward(id);
    // The empty reason enables the button; the other two texts say why it is disabled.
    enableUnless(take_, waits   ? ""
                        : taken ? TR("今天领过了，明天再来。")
                                : TR("上面的任务全做完，就能领。"));
    SetShown(waits_, waits);
    SetShown(taken_, taken);
    SetShown(underway_, !taken && !waits);
}

void DailyMissionLayer::rewardCallback(pane::Object*) {
    const auto subject = heroSubject<QVMissionDailySubject>();
    if (!subject || shown_ >= groups().size()) return;
    // Set before the query, so that Refresh finds it when the answer comes. It stays set until
    // taken rewards are reported while the sign for them is visible.
    takes_ = true;
    subject->QueryAward(int(groups()[shown_]->ID));
}

void DailyMissionLayer::TypeCallback(pane::Object* button) {
    const ListCell* cell = ListCell::around(button);
    if (!cell) return;
    // The rows follow the order of groups(), so the row serves directly as index. The groups
    // themselves haven't changed, so only the missions are drawn again.
    shown_ = size_t(cell->row());
    chooseRow(groups_, cell->row());
    UpdataGotoLable();
}

void DailyMissionLayer::GotoCallback(pane::Object* button) {
    // A button outside such a cell gives null and leads nowhere.
    if (const auto* cell = dynamic_cast<DailyMissionGotoLable*>(ListCell::around(button)))
        WayToMission(cell->action);
}

} // namespace Hollowmere
