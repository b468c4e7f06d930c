/*
 * Draws one group of soul slots in a list: three holes with their souls, the sums that the group
 * requires and the common bonus. The row of the cell is the group, and from it show() derives the
 * equipment slots, the open holes and the combination records. begin() must have set the title and
 * the pop-up parent first; setChosen() then only switches parts on and off, using the next hole
 * that show() found last. The free functions do the same drawing for single holes and spirits,
 * without needing a cell.
 */
#include "Classes/UI/Dialog/ghost_souls/soul_group_cell.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/UI/GameControls/statistic_ctls.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/goods_statistics.h"
#include "Classes/rules/opening_rules.h"
#include "Classes/subject/free_places.h"
#include "Classes/unit/equipable_unit.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

enum IconTag { kEmptyMark = 9, kOfWearer = 80 };
constexpr pane::Rgb kOpen{255, 255, 255};

bool belongsTo(const QVGoods& soul, const QVEquipableUnit& wearer) {
    // An AddBuddy of 0 means that the soul belongs to nobody, so it is excluded before the
    // comparison.
    const BattleAttribute* record = wearer.get_BattleAttribute();
    return record && soul.Attribute->AddBuddy && soul.Attribute->AddBuddy == record->Guid;
}

} // namespace

const char* SoulSlotAttr(int group) {
    constexpr const char* kNames[] = {"气力", "身法", "灵根"};
    return group >= 0 && group < int(std::size(kNames)) ? TR(kNames[group]) : "";
}

void ShowSpirit(const SoulSpirits& spirits, int group) {
    for (int i = 0; i < int(spirits.size()); ++i) SetShown(spirits[size_t(i)].get(), i == group);
}

XString SoulText(const std::shared_ptr<QVGoods>& soul, const QVEquipableUnit& wearer) {
    // A kind of 0 stands for no statistic, whether the soul is missing or has none; the text is
    // then empty.
    const int kind = soul ? FirstStatistic(soul->GhostSoulBD) : 0;
    if (!kind) return {};
    XString text(std::to_string(soul->GhostSoulBD.Get(kind).value));
    if (belongsTo(*soul, wearer)) text += "\n+100%";
    return text;
}

void ShowSoulHole(ItemIconCtl* icon, CTTFLabel* statistic, const std::shared_ptr<QVGoods>& soul,
                  const QVEquipableUnit& wearer, const char* whenEmpty, bool isOpen) {
    // The label is written before the icon is tested, so it is right even without an icon.
    SetText(statistic, SoulText(soul, wearer));
    if (!icon) return;
    icon->setItem(soul);
    SetShown(icon->childByTag(kOfWearer), soul && belongsTo(*soul, wearer));
    if (auto* mark = dynamic_cast<CTTFLabel*>(icon->childByTag(kEmptyMark))) {
        // An open hole of a unit that can't wear souls yet tells the level at which it can.
        // Otherwise the caller's text appears, in kOpen only if the hole is open.
        const bool waits = isOpen && !CanWearSouls(wearer);
        mark->setText(waits
                          ? PYX::FormatTranslated("%d级\n可装备", OpeningLevel(Feature::GhostSouls))
                          : XString(whenEmpty));
        mark->setColor(isOpen && !waits ? kOpen : text_colors::kNote);
    }
}

const LayoutNeeds SoulGroupCell::kNeeds = NeedsOf<SoulGroupCell>("common_ghostsoul_equipslot")
                                              .part(4002, &SoulGroupCell::bonus_)
                                              .part(4003, &SoulGroupCell::holes_)
                                              .part(4006, &SoulGroupCell::statistics_)
                                              .part(4012, &SoulGroupCell::sums_)
                                              .part(4017, &SoulGroupCell::needed_)
                                              .part(4018, &SoulGroupCell::title_);

void SoulGroupCell::begin(unsigned group, pane::Node* popupParent) {
    constexpr const char* kTitles[] = {"气", "身", "灵"};
    // The group indexes kTitles without a test, so it must be 0, 1 or 2.
    setTag(int(group));
    SetText(title_, TR(kTitles[group]));
    for (const auto& hole : holes_)
        if (hole) hole->setDescLayerParent(popupParent);
}

void SoulGroupCell::setChosen(bool chosen) {
    ListCell::setChosen(chosen);
    // The chosen cell shows its needs and next hole in exchange for the statistics of its souls.
    SetShown(needed_.get(), chosen);
    SetShown(next_.get(), chosen);
    for (const auto& statistic : statistics_) SetShown(statistic.get(), !chosen);
}

void SoulGroupCell::show(const QVEquipableUnit& unit) {
    const auto group = unsigned(row());
    const uint32_t level = unit.GetSpecSoulSlotLv(group);
    int needed = 0;
    const bool mayOpen = unit.GhostSoulSlot_TestLevelUp(group, needed, false);
    // The level is the index of the last open hole. At level 0 hole 0 is open and hole 1 may be
    // next; at level 2 no hole is left.
    next_ = mayOpen && level + 1 < holes_.size() ? holes_[level + 1].get() : nullptr;
    for (unsigned i = 0; i < holes_.size(); ++i) {
        const bool isOpen = i <= level;
        // The slots of the groups follow each other: hole 2 of group 1 lies at EquipSlot_GhostSoul
        // + kSoulGroupSlots + 2.
        const auto soul =
            unit.get_Goods(Wallet_Worn, EquipSlot_GhostSoul + group * unit.kSoulGroupSlots + i);
        ShowSoulHole(holes_[i].get(), statistics_[i].get(), soul, unit, isOpen ? TR("可装备") : "",
                     isOpen);
        if (!holes_[i]) continue;
        holes_[i]->setGhostSoulHoleImg(!isOpen && !soul);
        // A closed hole stays hidden unless it holds a soul or is the next one of the chosen cell.
        holes_[i]->setVisible(isOpen || soul || (chosen() && holes_[i] == next_));
    }
    showTogether(unit);
}

/** Shows the present values of the sums that the group requires, and the bonus. */
void SoulGroupCell::showTogether(const QVEquipableUnit& unit) {
    const auto group = unsigned(row());
    const BattleAttribute* record = unit.get_BattleAttribute();
    if (!record) return;
    const auto find = [&](unsigned tier) {
        return FindSoulCombination(group, record->Profession, tier);
    };
    // The sums belong to the tier of the present slot level, whereas the bonus below belongs to
    // the highest tier fulfilled.
    if (const auto* asked = find(unit.GetSpecSoulSlotLv(group))) {
        const uint32_t reached[] = {unit.GetSpecGhostSoulSlot_Fit1Value(group),
                                    unit.GetSpecGhostSoulSlot_Fit2Value(group)};
        for (size_t i = 0; i < sums_.size(); ++i)
            if (sums_[i])
                sums_[i]->setData(BattleDataClassify(asked->Needs()[i].statistic), int(reached[i]),
                                  asked->Needs()[i].levels);
    }
    // The search goes down from the highest tier and ends at -1 if none is fulfilled. Then the
    // record of tier 0 still names the statistic, but with a bonus of 0 and disabled.
    int tier = int(kSoulTiers) - 1;
    while (tier >= 0 && !unit.CheckSpecGhostSoulSlot_FitAdd(group, unsigned(tier))) --tier;
    const auto* gained = find(unsigned(std::max(tier, 0)));
    if (!bonus_ || !gained) return;
    // The record holds tenths: a Bonus of 250 is shown as 25.
    bonus_->setData(BattleDataClassify(gained->BonusStatistic()),
                    tier < 0 ? 0 : gained->Bonus() / 10);
    bonus_->setEnable(tier >= 0);
}

} // namespace Hollowmere
