/*
 * Shows what a fight against the world boss has brought. The icon for the item is created once,
 * after the layout, and kept in a grid, where Refresh finds it again and only changes its content.
 * The figure of the boss is drawn from the unit on the map, fallen or standing according to the
 * award. Closing the dialog also leaves the fight scene.
 */
#include "Classes/UI/Dialog/world_boss/global_boss_result.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/fights/fight_result_layer.h"
#include "Classes/UI/Dialog/world_boss/boss_on_map.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/att/attribute_content.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/unit/populace_unit.h"
#include "framework/translation.h"

namespace Hollowmere {

const LayoutNeeds GlobalBossResult::kNeeds =
    NeedsOf<GlobalBossResult>("ui/config/ui_config_global_boss_result.xml")
        .part(80911, &GlobalBossResult::outcome_)
        .part(80912, &GlobalBossResult::damage_)
        .part(80913, &GlobalBossResult::money_)
        .part(80914, &GlobalBossResult::prestige_)
        .part(80915, &GlobalBossResult::item_)
        .part(80916, &GlobalBossResult::killed_)
        .part(80917, &GlobalBossResult::standing_)
        .part(80918, &GlobalBossResult::view_)
        .callback("btnResult", &GlobalBossResult::btnResult);

bool GlobalBossResult::initAfterCreate() {
    auto* icon = item_ ? UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<ItemIconCtl>(
                             "common_item_icon", item_)
                       : nullptr;
    // Without an icon the dialog still opens; Refresh checks for it again and leaves the item out.
    if (!icon) return true;
    icon->setIconClassify(ItemIcon_Display);
    icon->setDescLayerParent(this);
    // The only unit in the grid, which is why Refresh can fetch it with index 0.
    item_->addUnit(icon, 0, 0, false);
    item_->placeUnits(false);
    return true;
}

void GlobalBossResult::Refresh(const NetPacket_GlobalBoss_Award& award) {
    // Any value from 0 up counts as a kill. Exactly 0 also empties the item's icon further down,
    // whatever items the award holds.
    const bool killed = award.kill >= 0;
    SetText(outcome_, TR(killed ? "击杀" : "未击杀"));
    SetText(damage_, PYX::FormatTranslated("%s伤害", MoneyConvert(award.damage).c_str()));
    if (money_) {
        money_->initData(ValueIcon_PaperMoney, award.money);
        // Follows initData so that the converted text replaces the plain amount.
        money_->setString(MoneyConvert(award.money));
    }
    if (prestige_) prestige_->initData(ValueIcon_Prestige, award.secondReward);
    auto* icon = item_ ? dynamic_cast<ItemIconCtl*>(item_->getUnit(0)) : nullptr;
    if (icon && award.kill == 0) {
        icon->setItemAtt(nullptr, 0);
    } else if (icon && !award.items.empty()) {
        // Only the first item is shown. If its id isn't in the table, the icon keeps its former
        // content.
        const auto& [id, count] = award.items.front();
        if (auto* item = theAtt.Find<ItemAttribute>(id)) icon->setItemAtt(item, count);
    }
    SetShown(item_.get(), true);
    SetShown(killed_.get(), killed);
    SetShown(standing_.get(), !killed);
    showBoss(killed);
}

void GlobalBossResult::showBoss(bool killed) {
    const auto boss = BossOnMap();
    // With no boss on the map, or none with a shape yet, the view is left as it is.
    if (!view_ || !boss || !boss->GetActionShape()) return;
    // In a view 200 wide, a fallen boss is placed at 170, 44 and a standing one at 100, 0.
    const float width = view_->contentSize().width;
    // He falls on his back, to the left of where he stood.
    const pane::Vec2 place = killed ? pane::Vec2{0.85f * width, 44} : pane::Vec2{width / 2, 0};
    boss_.show(*view_, boss->GetActionShape()->get_SpriteFile(),
               killed ? ActionShape::kDeath : ActionShape::kIdle, place, killed ? 1.2f : 1.45f);
}

void GlobalBossResult::btnResult(pane::Object*) {
    setVisible(false);
    FightResultLayer::ExitFightScene(this);
}

} // namespace Hollowmere
