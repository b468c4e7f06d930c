/*
 * Shows sixteen statistics of a unit in two columns, together with names that can explain them.
 * Two constant lists decide which statistic stands in which row; initAfterCreate uses them once to
 * attach the explanations, and refresh uses them each time to write the numbers.
 */
#include "Classes/UI/Dialog/equipment/role_att_layer.h"

#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/GameControls/text_value_ctl.h"
#include "Classes/att/role_attributes.h"
#include "Classes/rules/attribute_effects.h"

namespace Hollowmere {

namespace {

using Column = std::array<BattleDataClassify, 8>;

// Entry i serves both left_[i] and leftNames_[i], so a number and its explanation stay together
// when the order changes. The length has to equal kInColumn in the header, because the loops run
// over this list and index the labels with it.
constexpr Column kLeft = {BattleData_MaxLife,     BattleData_Dexterity, BattleData_PhysicDamage,
                          BattleData_MagicDamage, BattleData_AtkFirst,  BattleData_Block,
                          BattleData_Dodge,       BattleData_Critical};
constexpr Column kRight = {
    BattleData_Strenth, BattleData_Intelligence, BattleData_PhysicDefence, BattleData_MagicDefence,
    BattleData_Speed,   BattleData_Break,        BattleData_Hit,           BattleData_Toughness};

} // namespace

const LayoutNeeds RoleAttLayer::kNeeds = NeedsOf<RoleAttLayer>("ui/config/ui_config_role_att.xml")
                                             .part(11201, &RoleAttLayer::info_)
                                             .part(11202, &RoleAttLayer::left_)
                                             .part(11211, &RoleAttLayer::right_)
                                             .part(12001, &RoleAttLayer::leftNames_)
                                             .part(12010, &RoleAttLayer::rightNames_)
                                             .callback("btnClose", &RoleAttLayer::btnCloseCallback);

/** The table of descriptions counts the statistics from 0. */
bool RoleAttLayer::initAfterCreate() {
    const auto explain = [this](const auto& names, const Column& column) {
        for (size_t i = 0; i < column.size(); ++i)
            if (names[i]) names[i]->initData("", column[i] - 1, this);
    };
    explain(leftNames_, kLeft);
    explain(rightNames_, kRight);
    return true;
}

// The unit is not remembered, so the numbers stand still until somebody calls this again.
void RoleAttLayer::refresh(const BattleAttribute* role) {
    if (!role) return;
    SetText(info_, role->Info.Translate());
    const auto show = [role](const auto& labels, const Column& column) {
        // The temporary string lives until SetText returns, so the pointer must not be kept.
        for (size_t i = 0; i < column.size(); ++i)
            SetText(labels[i], (" " + std::to_string(FullStatistic(role->BD, column[i]))).c_str());
    };
    show(left_, kLeft);
    show(right_, kRight);
}

} // namespace Hollowmere
