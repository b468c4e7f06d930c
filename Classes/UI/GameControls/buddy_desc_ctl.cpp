/*
 * Describes a buddy in eight lines of text above a button and shows them beside the control that
 * owns the pop-up. setItem checks its input, has updateContent fill and stack the lines, and
 * places the pop-up last. A line without content is hidden instead of left blank.
 */
#include "Classes/UI/GameControls/buddy_desc_ctl.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/role_attributes.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/rules/goods_rules.h"
#include "framework/translation.h"

namespace Hollowmere {

using pyx_singlebyte::XString;

const LayoutNeeds BuddyDescCtl::kNeeds = NeedsOf<BuddyDescCtl>("ui/config/ui_config_buddy_desc.xml")
                                             .part(1, &BuddyDescCtl::lines_)
                                             .part(20, &BuddyDescCtl::button_)
                                             .callback("btnCallback", &BuddyDescCtl::btnCallback);

// Fails if a line or the button is absent from the layout; updateContent relies on this and uses
// them unchecked.
bool BuddyDescCtl::initAfterCreate() {
    for (const auto& line : lines_)
        if (!line) return false;
    return button_ != nullptr;
}

bool BuddyDescCtl::setItem(const BuddyAttribute* kind, pane::Node* owner) {
    if (!kind || !owner || !parent()) return false;
    // Without a hero the lines keep their content, but the pop-up is still placed.
    if (leadHero()) updateContent(*kind);
    return showBeside(owner);
}

void BuddyDescCtl::updateContent(const BuddyAttribute& kind) {
    constexpr float kMargin = 15;
    const auto show = [this](int number, const XString& text) {
        CTTFLabel& line = *lines_[number - 1];
        line.setVisible(!text.IsEmpty());
        if (!text.IsEmpty()) line.setText(text);
    };
    XString text;
    show(1, kind.Name);
    lines_[0]->setColor(QualityColor(int(kind.RealQuality)));
    const std::string level = "Lv" + std::to_string(kind.Level);
    // The level is padded on the left to eight characters: "Lv12" gets four more spaces.
    text.Format("%s %8s", ProfessionName(kind.Profession), level.c_str());
    show(2, text);

    constexpr BattleDataClassify kShown[] = {BattleData_MaxLife, BattleData_Strenth,
                                             BattleData_Dexterity, BattleData_Intelligence};
    // Levels below 1 are computed as level 1.
    const BattleData statistics = FighterStatistics(kind, std::max(kind.Level, 1), {});
    for (int i = 0; i < 4; ++i) {
        const int value = statistics.Get(kShown[i]).total();
        text.Format("%s %8d", StatisticName(kShown[i]), value);
        show(3 + i, value ? text : XString());
    }
    const SkillAttribute* skill = theAtt.Find<SkillAttribute>(kind.SkillId);
    if (skill) {
        XString name = skill->Name;
        // Spaces around the name would count towards the width of 10 below.
        name.TrimLeft();
        name.TrimRight();
        text.Format("%s  %10s", TR("绝技"), name.c_str());
    }
    show(7, skill ? text : XString());
    show(8, skill ? skill->Desc.Translate() : "");

    // With a button 40 high, the foot is 15 + 40 + 15 = 70.
    const float foot = kMargin + button_->contentSize().height + kMargin;
    stackLines({lines_.begin(), lines_.end()}, foot, kMargin);
}

} // namespace Hollowmere
