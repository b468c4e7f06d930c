/*
 * Explains the bonus tiers of one soul group for one unit. `UpdateConditionInfo` finds the table
 * row of each tier for the unit's profession, tests whether the unit fulfils it, and derives a
 * colour from that. The same row and colour then feed the sentence from `describe` and the
 * pictures and numbers from `showStep`. The levels reached so far are written last.
 */
#include "Classes/UI/Dialog/ghost_souls/ghost_soul_condition_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/goods_statistics.h"
#include "engine/sprite.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

XString describe(const GhostSoulCombineAttribute& tier, unsigned group) {
    const auto [first, second] = tier.Needs();
    const char* gains = SoulSlotAttr(int(group));
    // The bonus is stored in tenths of a percent, and the division drops the rest: 155 is shown as
    // 15%.
    const int bonus = tier.Bonus() / 10;
    if (first.levels && second.levels)
        return PYX::FormatTranslated("%s等级≥%d且%s等级≥%d时，%s额外增加%d%%",
                                     StatisticName(first.statistic), first.levels,
                                     StatisticName(second.statistic), second.levels, gains, bonus);
    // A need with zero levels does not count, so a tier with a single condition may have it in
    // either position.
    const auto& only = first.levels ? first : second;
    return PYX::FormatTranslated("%s等级≥%d时，%s额外增加%d%%", StatisticName(only.statistic),
                                 only.levels, gains, bonus);
}

/** Shows what a step needs and gives, as pictures and numbers. */
void showStep(pane::Node* step, const GhostSoulCombineAttribute& tier, unsigned group,
              pane::Rgb color) {
    constexpr int kStatistic = 1, kLevels = 11, kGain = 21;
    if (!step) return;
    for (int i = 0; const auto& need : tier.Needs()) {
        auto* picture = dynamic_cast<pane::Sprite*>(step->childByTag(kStatistic + i));
        // The index advances in this second lookup, so both lookups of a round use the same one:
        // the first need has tags 1 and 11, the second 2 and 12.
        auto* levels = dynamic_cast<CTTFLabel*>(step->childByTag(kLevels + i++));
        SetShown(picture, need.levels > 0);
        SetShown(levels, need.levels > 0);
        SetText(levels, need.levels);
        if (need.levels > 0) showNumberedPicture(picture, Picture_Statistic, need.statistic);
    }
    auto* gain = dynamic_cast<CTTFLabel*>(step->childByTag(kGain));
    XString text;
    text.Format("%s +%d%%", SoulSlotAttr(int(group)), tier.Bonus() / 10);
    SetText(gain, text);
    if (gain) gain->setColor(color);
}

} // namespace

const LayoutNeeds GhostSoulConditionLayer::kNeeds =
    NeedsOf<GhostSoulConditionLayer>("ui/config/equip/ui_config_equip_ghostsoul_condition.xml")
        .part(101, &GhostSoulConditionLayer::tiers_)
        .part(107, &GhostSoulConditionLayer::now_)
        .part(111, &GhostSoulConditionLayer::reached_)
        .part(121, &GhostSoulConditionLayer::steps_)
        .part(141, &GhostSoulConditionLayer::spirits_)
        .callback("btnClose", &GhostSoulConditionLayer::btnCloseCallback);

void GhostSoulConditionLayer::UpdateConditionInfo(unsigned group, unsigned unitIndex) {
    const auto unit = leadHero() ? leadHero()->get_EquipableUnit(unitIndex) : nullptr;
    const BattleAttribute* record = unit ? unit->get_BattleAttribute() : nullptr;
    if (!record) {
        refuse(TR("未找到角色"));
        return;
    }
    ShowSpirit(spirits_, int(group));
    bool reached = false; // only the best tier counts
    // Runs from the highest tier down, so that the first one that fits is the best; `reached` then
    // keeps lower tiers from counting too. Suppose there are five tiers and 0 to 2 fit: 4 gets the
    // note colour, 3 is next, 2 counts, and 1 and 0 are fulfilled but do not count.
    for (unsigned tier = kSoulTiers; tier-- > 0;) {
        const auto* row = FindSoulCombination(group, record->Profession, tier);
        CTTFLabel* label = tiers_[tier].get();
        if (!row || !label) continue;
        const bool fits = unit->CheckSpecGhostSoulSlot_FitAdd(group, tier);
        const bool counts = !reached && fits;
        // The next goal is a tier that does not fit while the one below does, or tier 0 when even
        // that is not fulfilled.
        const bool isNext =
            !fits && (tier == 0 || unit->CheckSpecGhostSoulSlot_FitAdd(group, tier - 1));
        reached |= counts;
        // The mark appears on each fulfilled tier, also on those whose bonus a higher tier
        // replaces.
        SetShown(reached_[tier].get(), fits);
        const pane::Rgb color = counts   ? text_colors::kGood
                                : fits   ? text_colors::kChosen
                                : isNext ? text_colors::kPlain
                                         : text_colors::kNote;
        label->setText(describe(*row, group));
        label->setColor(color);
        // The sentence describes the next goal. Once the highest tier counts there is no such
        // goal, and its own sentence is shown instead.
        label->setVisible(isNext || (counts && tier + 1 == kSoulTiers));
        showStep(steps_[tier].get(), *row, group, color);
    }
    // The highest tier's row supplies only the names of the two statistics; the numbers beside
    // them come from the unit.
    const auto* best = FindSoulCombination(group, record->Profession, kSoulTiers - 1);
    if (now_ && best)
        now_->setText(PYX::FormatTranslated("当前等级   %s:%d   %s:%d",
                                            StatisticName(best->Needs()[0].statistic),
                                            int(unit->GetSpecGhostSoulSlot_Fit1Value(group)),
                                            StatisticName(best->Needs()[1].statistic),
                                            int(unit->GetSpecGhostSoulSlot_Fit2Value(group))));
}

} // namespace Hollowmere
