#include "Classes/UI/Dialog/main_screen/new_level.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/dungeons/dungeon_zones.h"
#include "Classes/UI/GameControls/growing_number.h"
#include "Classes/att/role_attributes.h"
#include "Classes/battle/fight_actions.h"
#include "Classes/unit/dressed_figure.h"
#include "Classes/unit/hero_unit.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/translation.h"

namespace Hollowmere {

const LayoutNeeds NewLevel::kNeeds = NeedsOf<NewLevel>("ui/config/ui_config_new_level.xml")
                                         .part(1, &NewLevel::halo_)
                                         .part(2, &NewLevel::place_)
                                         .part(3, &NewLevel::ribbon_)
                                         .part(4, &NewLevel::level_)
                                         .part(5, &NewLevel::goal_)
                                         .part(11, &NewLevel::life_)
                                         .part(21, &NewLevel::power_);

NewLevel::Strength NewLevel::Strength::of(const QVHeroUnit& hero) {
    const BattleAttribute* record = hero.get_BattleAttribute();
    return {record ? record->BD.Get(BattleData_MaxLife).total() : 0, hero.GetFormationFightPower()};
}

/** The next dungeon that a higher level opens, as something to look forward to. */
static XString nextGoal(int level) {
    constexpr int kFarthest = 10; // levels
    for (const ZoneAttribute* zone : DungeonZones(level + kFarthest, false)) {
        const char* name = zone->ZoneName.Translate();
        const int missing = OpeningLevel(*zone) - level;
        if (missing == 0) return PYX::FormatTranslated("接下来的任务，会去%s", name);
        if (missing > 0) return PYX::FormatTranslated("再升%d级，就能去%s", missing, name);
    }
    return {};
}

NewLevel* NewLevel::showIn(pane::Node& node, const QVHeroUnit& hero, const Strength& before) {
    auto* risen = makeFromLayout<NewLevel>(&node);
    if (!risen) return nullptr;
    const auto compare = [](const Row& row, int old, int now) {
        SetText(row[0], old);
        growNumber(row[1], old, now);
        SetText(row[2], now > old ? "+" + PlainNumber(now - old) : XString());
    };
    const Strength now = Strength::of(hero);
    compare(risen->life_, before.life, now.life);
    compare(risen->power_, before.power, now.power);
    SetText(risen->level_, PYX::FormatTranslated("升到%d级", hero.get_Level()));
    SetText(risen->goal_, nextGoal(hero.get_Level()));
    risen->celebrate(hero);
    risen->scheduleUpdate();
    return risen;
}

void NewLevel::celebrate(const QVHeroUnit& hero) {
    constexpr float kHaloRound = 20, kLanding = 0.25f; // seconds
    constexpr float kFigure = 1.7f, kFrom = 1.6f;      // scales
    if (place_) figure_.show(*place_, DressedFigure(hero), kCheer, {}, kFigure);
    if (halo_) halo_->run(pane::Forever::create(pane::rotateBy(kHaloRound, 360)));
    if (ribbon_) {
        ribbon_->setScale(kFrom);
        ribbon_->run(pane::Ease::create(pane::scaleTo(kLanding, 1, 1), pane::ease::rateIn, 2));
    }
}

/** The tap that has brought the level may be a double one. */
void NewLevel::leave() {
    constexpr float kSeen = 0.6f;
    if (age_ > kSeen) removeFromParent();
}

unsigned NewLevel::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) {
    if (event != kTouchClick) return CommonLayer::qkOnNativeTouchEvent(point, event, touch);
    const unsigned taken = event & touchFlags();
    leave();
    return taken;
}

} // namespace Hollowmere
