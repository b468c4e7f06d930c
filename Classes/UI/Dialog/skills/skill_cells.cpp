/*
 * Fills the cells of the skill screen, one kind for skills already learned and one for the list to
 * choose from. Both take name, price and slot sign from SkillCell. For a list cell, setData
 * supplies the content, setState picks the parts that fit the skill's state, and setAffordable
 * changes the look of the learn button.
 */
#include "Classes/UI/Dialog/skills/skill_cells.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/ready_look.h"
#include "Classes/att/csv_rows.h"
#include "engine/sprite.h"
#include "framework/translation.h"

namespace Hollowmere {

// Objects in one file are initialised from top to bottom, so kParts has to stand before the two
// lists that take it in.
const LayoutNeeds SkillCell::kParts = NeedsOf<SkillCell>("")
                                          .part(1, &SkillCell::name_)
                                          .part(2, &SkillCell::price_)
                                          .part(6, &SkillCell::sign_);
const LayoutNeeds LearnedSkillCtl::kNeeds =
    NeedsOf<LearnedSkillCtl>("skill_learnd").part(3, &LearnedSkillCtl::forget_).with(kParts);
const LayoutNeeds SkillListCtl::kNeeds = NeedsOf<SkillListCtl>("skill_list_unit")
                                             .part(3, &SkillListCtl::other_)
                                             .part(4, &SkillListCtl::learn_)
                                             .part(5, &SkillListCtl::description_)
                                             .part(7, &SkillListCtl::flame_)
                                             .part(9, &SkillListCtl::learned_)
                                             .part(10, &SkillListCtl::open_)
                                             .with(kParts);

void SkillCell::setData(uint8_t skill, const SkillUpLevAttribute& row) {
    skill_ = skill;
    SetText(name_, row.Name);
    if (price_) price_->initData(ValueIcon_SkillPoints, row.Cost);
    picture_.loadInto(sign_.get(), numberedPicture(Picture_SkillSlot, row.ShowClassify),
                      "A skill cannot find the sign of its slot");
}

void LearnedSkillCtl::setEnable(bool enabled) {
    enabled_ = enabled;
    SetShown(forget_, enabled);
    SetShown(price_, enabled);
    SetShown(sign_, enabled);
    // Disabling overwrites the name and the price. Enabling only shows the parts again, so a slot
    // that was empty needs setData to get its texts back.
    if (enabled) return;
    SetText(name_, TR("无技能"));
    if (price_) price_->setString("0");
}

void SkillListCtl::setData(uint8_t skill, const SkillUpLevAttribute& row) {
    SkillCell::setData(skill, row);
    SetText(description_, row.Desc);
    // Rows count from 0 and the pictures from 1, so the first row shows picture 1.
    showNumberedPicture(flame_.get(), Picture_Secret, this->row() + 1);
}

// An open skill shows the learn button, which reads differently if learning replaces another
// skill. The other two states show other_ instead: as a disabled note for a learned skill, and as
// a working button for a locked one, whose flame is also dimmed to 110.
void SkillListCtl::setState(State state, bool replaces) {
    state_ = state;
    SetShown(learn_.get(), state == Open);
    if (learn_) learn_->setString(replaces ? TR("改学") : TR("学习"));
    SetShown(other_.get(), state != Open);
    SetShown(learned_.get(), state == Learned);
    SetShown(open_.get(), state == Open);
    constexpr uint8_t kLit = 255, kOut = 110;
    if (flame_) flame_->setOpacity(state == Locked ? kOut : kLit);
    if (!other_) return;
    other_->setString(state == Learned ? TR("已学") : TR("查看"));
    other_->setEnabled(state == Locked);
}

void SkillListCtl::setAffordable(bool affordable) {
    showReady(learn_.get(), affordable);
}

} // namespace Hollowmere
