/*
 * Counts the hero's life and fight power up from the values of the old level to those of the new
 * one. showIn() records the old numbers at once and keeps the card hidden; showRisen() reads the
 * hero again once the statistics have followed, fills both columns and reveals the card.
 */
#include "Classes/UI/Dialog/main_screen/level_gains.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/growing_number.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/role_attributes.h"
#include "Classes/unit/hero_unit.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

namespace Hollowmere {

const LayoutNeeds LevelGains::kNeeds = NeedsOf<LevelGains>("ui/config/ui_config_level_gains.xml")
                                           .part(1, &LevelGains::old_)
                                           .part(11, &LevelGains::new_);

LevelGains::Numbers LevelGains::of(const QVHeroUnit& hero) {
    const BattleAttribute* record = hero.get_BattleAttribute();
    return {record ? record->BD.Get(BattleData_MaxLife).total() : 0, hero.GetFormationFightPower()};
}

void LevelGains::showIn(pane::Node& node, const QVHeroUnit& hero) {
    constexpr int kTag = 0x11e7;
    // Both times run from the creation of the card, so it is seen for about 2.6 - 0.3 = 2.3
    // seconds.
    constexpr float kSettled = 0.3f, kStays = 2.6f;
    node.removeChildByTag(kTag);
    auto* gains = makeFromLayout<LevelGains>(&node);
    if (!gains) return;
    gains->setTag(kTag);
    gains->before_ = of(hero);
    gains->setVisible(false);
    gains->scheduleOnce(&LevelGains::showRisen, kSettled);
    gains->run(pane::Sequence::create({pane::delay(kStays), pane::removeSelf()}));
}

void LevelGains::showRisen(float) {
    // Without a hero the card just stays hidden until it removes itself.
    const auto hero = leadHero();
    if (!hero) return;
    const Numbers now = of(*hero);
    for (size_t line = 0; line < kLines; ++line) {
        SetText(old_[line], before_[line]);
        growNumber(new_[line], before_[line], now[line]);
    }
    setVisible(true);
}

} // namespace Hollowmere
