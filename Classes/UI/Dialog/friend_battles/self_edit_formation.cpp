/*
 * Shows one formation as a grid of places with their bonuses and lets the player rearrange the
 * allies in it. SetFormation builds the grid and must come first; lineUp then puts the units in,
 * and clicks exchange them. The arrangement is held by the places themselves, so slotOf reads it
 * from there when the battle is sent.
 */
#include "Classes/UI/Dialog/friend_battles/self_edit_formation.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/formations/formation_place.h"
#include "Classes/UI/Dialog/formations/formation_unit_layer.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/unit/player_unit.h"

namespace Hollowmere {

const LayoutNeeds SelfEditFormation::kNeeds =
    NeedsOf<SelfEditFormation>("ui/config/ui_config_selfeditformation.xml")
        .part(5, &SelfEditFormation::slots_)
        .part(6, &SelfEditFormation::bonuses_);

// Null also for kNone, so place(selected_) tells at once whether a unit is selected.
FormationPlace* SelfEditFormation::place(int slot) const {
    return slots_ && slot >= 0 ? dynamic_cast<FormationPlace*>(slots_->getUnit(unsigned(slot)))
                               : nullptr;
}

void SelfEditFormation::SetFormation(const std::shared_ptr<QVFormationUnit>& formation) {
    if (!slots_ || !bonuses_ || !formation->Attribute) return;
    formation_ = formation;
    UIXMLMgr* layouts = UIXMLMgr::sharedUIXMLMgr();
    for (int slot = 0; slot < int(QVFormationUnit::kSlots); ++slot) {
        auto* icon =
            layouts->createNodeFromCommonCtlName<FormationPlace>("formation_place", nullptr);
        pane::Node* bonus = layouts->createCommonCtrlByName("formation_slot_desc", nullptr);
        if (!icon || !bonus) return;
        slots_->addUnit(icon, unsigned(slot), slot, false);
        bonuses_->addUnit(bonus, unsigned(slot), slot, false);
        // Closed slots are added too and merely hidden. Thus the index in the grid equals the slot
        // number of the formation.
        const bool open = formation->IsAllowed(size_t(slot));
        icon->setVisible(open);
        icon->setClickOnRelease(true);
        icon->setTouchFlags(kTakesClicks);
        clicks_.push_back(icon->m_BuddyEvent.subscribe({this, &SelfEditFormation::OnBuddyClicked}));
        bonus->setVisible(open);
        pyx_singlebyte::XString text;
        auto* label = NodeUtil::getDeepChildByTag<CTTFLabel>(bonus, 1);
        // getBattleDataString fills the text as well as deciding whether the label is shown, so it
        // has to run before SetText.
        SetShown(label, FormationUnitLayer::getBattleDataString(
                            formation->Attribute->Intensify[size_t(slot)], text));
        SetText(label, text);
    }
    FormationPlace::arrange(*slots_);
    FormationPlace::arrange(*bonuses_);
}

void SelfEditFormation::lineUp(const std::vector<std::shared_ptr<QVEquipableUnit>>& allies) {
    auto next = allies.begin();
    for (int slot = 0; slot < int(QVFormationUnit::kSlots); ++slot) {
        FormationPlace* icon = place(slot);
        if (!icon) continue;
        // With slots 0, 2 and 5 open and the allies A, null, C, A goes to 0, slot 2 stays empty
        // and C goes to 5. A null ally uses up its slot; a closed slot uses up no ally. Places
        // left over are cleared.
        const bool taken = formation_->IsAllowed(size_t(slot)) && next != allies.end();
        icon->setBindUnit(taken ? *next++ : nullptr);
        icon->setChoose(false);
    }
    selected_ = kNone;
}

int SelfEditFormation::slotOf(const QVEquipableUnit& unit) const {
    // Compares the objects themselves, not names, so the caller must pass the same unit that
    // lineUp received.
    for (int slot = 0; slot < int(QVFormationUnit::kSlots); ++slot)
        if (const FormationPlace* icon = place(slot); icon && icon->unit().get() == &unit)
            return slot;
    return kNone;
}

/** Clicks on two units exchange their slots. */
void SelfEditFormation::OnBuddyClicked(int slot, unsigned event) {
    FormationPlace* icon = place(slot);
    if (event != BuddyIconCtl::kChosen || !icon) return;
    SecondTap::rest(); // it would end the selection, or begin another one
    FormationPlace* first = place(selected_);
    if (!first) {
        selected_ = slot;
        return icon->setChoose(true);
    }
    // The first unit is held here, as the next line overwrites its place. A second click on the
    // same place exchanges the unit with itself and just ends the selection.
    const auto moved = first->unit();
    first->setBindUnit(icon->unit());
    icon->setBindUnit(moved);
    first->setChoose(false);
    selected_ = kNone;
}

} // namespace Hollowmere
