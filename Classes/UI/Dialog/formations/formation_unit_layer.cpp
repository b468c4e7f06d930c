/*
 * Shows one formation as a page of slots and turns taps on them into requests to the server.
 * setFormationUnitIndex finds a learned formation, lets setAttID build the slots from its record,
 * then subscribes to changes and fills in the units. A request moves nobody on the page: the slot
 * is bound again when FormationChanged reports the result. A unit that joins is remembered until
 * the next change of the fight power, which decides whether it flashes.
 */
#include "Classes/UI/Dialog/formations/formation_unit_layer.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/formations/formation_layer.h"
#include "Classes/UI/Dialog/formations/formation_place.h"
#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/unit/hero_unit.h"
#include "engine/menu.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/bits.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Hollowmere {

using pyx_singlebyte::XString;

namespace {

constexpr int kSlots = int(QVFormationUnit::kSlots);
// slotAt measures heights from here, and slotNear takes it as the middle of the ring.
constexpr float kKnee = 50; // above the lower edge of a slot

std::shared_ptr<QVFormationSubject> formations() {
    const auto hero = leadHero();
    return hero ? hero->get_Formation() : nullptr;
}

} // namespace

const LayoutNeeds FormationUnitLayer::kNeeds =
    NeedsOf<FormationUnitLayer>("ui/config/ui_config_formation_grid_unit.xml")
        .part(1, &FormationUnitLayer::picture_)
        .part(3, &FormationUnitLayer::fights_)
        .part(4, &FormationUnitLayer::use_)
        .part(5, &FormationUnitLayer::slots_)
        .part(6, &FormationUnitLayer::bonuses_)
        .part(1101, &FormationUnitLayer::leftArrow_)
        .part(1102, &FormationUnitLayer::rightArrow_)
        .callback("ChooseCallBack", &FormationUnitLayer::btnChooseCallBack)
        .callback("FormationDescCallBack", &FormationUnitLayer::btnFormationDescCallBack);

bool FormationUnitLayer::initAfterCreate() {
    // Later code uses these parts without a test, for instance in setSpriteTip; use_ is tested
    // where it is needed.
    if (!slots_ || !bonuses_ || !fights_ || !leftArrow_ || !rightArrow_) return false;
    fights_->setVisible(false);
    return true;
}

bool FormationUnitLayer::setFormationUnitIndex(int index) {
    // A second call would subscribe again, and every change would then be handled twice.
    if (index_ != kNone) {
        PYX::Log("FormationUnitLayer::setFormationUnitIndex failed: m_nFormationUnitIndex already "
                 "has value[%d]",
                 index_);
        return false;
    }
    const auto subject = formations();
    // The cast makes a negative index huge, so one comparison rejects both -1 and an index past
    // the end.
    if (!subject || size_t(index) >= subject->get_Formations().size()) {
        PYX::Log("FormationUnitLayer::setFormationUnitIndex failed: invalid nIndex[%d]", index);
        return false;
    }
    const uint32_t id = subject->get_Formations()[size_t(index)]->Attribute->ID;
    if (!setAttID(id)) {
        PYX::Log("FormationUnitLayer::setFormationUnitIndex failed: setAttID(%d)", int(id));
        return false;
    }
    subscriptions_.push_back(
        subject->FormationChanged.subscribe({this, &FormationUnitLayer::OnFormationChanged}));
    subscriptions_.push_back(leadHero()->SingleValueChanged.subscribe(
        {this, &FormationUnitLayer::OnSingleValueChanged}));
    index_ = index;
    // The events tell only of later changes, so the units that stand there already are read here.
    for (int slot = 0; slot < kSlots; ++slot) updateBuddyPlace(slot);
    showWhetherItFights();
    return true;
}

bool FormationUnitLayer::setAttID(uint32_t id) {
    // Asking for the same record again succeeds without adding a second set of slots to the grids.
    if (id == id_) return true;
    const auto* record = theAtt.Find<FormationIntensifyAttribute>(id);
    if (!record) return false;
    id_ = id;
    arriving_.loadInto(picture_, record->DescPath,
                       "FormationUnitLayer::setAttID failed: cannot find the picture");
    UIXMLMgr* layouts = UIXMLMgr::sharedUIXMLMgr();
    for (int slot = 0; slot < kSlots; ++slot) {
        constexpr const char *kIcon = "formation_place", *kBonus = "formation_slot_desc";
        auto* icon = layouts->createNodeFromCommonCtlName<FormationPlace>(kIcon, nullptr);
        // The slot number is also the index in the grid, by which cell() finds the icon again.
        if (!icon || !slots_->addUnit(icon, unsigned(slot), slot, false)) {
            PYX::Log("FormationUnitLayer::setAttID failed: cannot create BuddyIconCtl from[%s]",
                     kIcon);
            return false;
        }
        icon->setClickOnRelease(true); // needed to recognise a second click
        subscriptions_.push_back(
            icon->m_BuddyEvent.subscribe({this, &FormationUnitLayer::OnBuddyClicked}));
        pane::Node* bonus = layouts->createCommonCtrlByName(kBonus, nullptr);
        if (!bonus || !bonuses_->addUnit(bonus, unsigned(slot), slot, false)) {
            PYX::Log("FormationUnitLayer::setAttID failed: cannot create CommonLayer from[%s]",
                     kBonus);
            return false;
        }
        // Bit n of Layout stands for slot n: with binary 101, slots 0 and 2 can be used and slot 1
        // shows its stone. Unusable slots are still created, so the numbering has no gaps.
        const bool exists = PYX::HasBit(record->Layout, slot);
        icon->setExists(exists);
        bonus->setVisible(exists);
        XString text;
        auto* label = NodeUtil::getDeepChildByTag<CTTFLabel>(bonus, 1);
        // getBattleDataString fills the text while it answers, so this must come before SetText. A
        // slot without a bonus hides its label.
        SetShown(label, getBattleDataString(record->Intensify[size_t(slot)], text));
        SetText(label, text);
    }
    // Only after the loop, because arrange moves the units that a grid holds by then. Both grids
    // use the same mapping from slot to column and row.
    FormationPlace::arrange(*slots_);
    FormationPlace::arrange(*bonuses_);
    return true;
}

void FormationUnitLayer::setSpriteTip(int arrows) {
    // The values of Arrows are not bits, as kLeftArrow is 0, so they are compared one by one.
    // kNoArrow matches neither line and hides both.
    leftArrow_->setVisible(arrows == kLeftArrow || arrows == kBothArrows);
    rightArrow_->setVisible(arrows == kRightArrow || arrows == kBothArrows);
}

bool FormationUnitLayer::getBattleDataString(const BattleData& data, XString& text) {
    // A text that the caller uses again must not keep its old lines.
    text = "";
    for (int kind = BattleData_None + 1; kind < BattleData_End; ++kind) {
        const auto [value, bonus] = data.Get(kind);
        if (!value && !bonus) continue;
        XString line;
        // A plain value takes precedence and is written as it is. Otherwise the bonus counts in
        // tenths of a per cent: 150 becomes +15%, and so does 155, as the division drops the rest.
        if (value)
            line.Format("%s %+d", TR(BattleDataTitle(kind)), value);
        else
            line.Format("%s %+d%%", TR(BattleDataTitle(kind)), bonus / 10);
        if (!text.IsEmpty()) text += "\n";
        text += line;
    }
    return !text.IsEmpty();
}

// Units

std::shared_ptr<QVFormationUnit> FormationUnitLayer::formation() const {
    // Looked up on each call, so the page keeps no formation of its own that could become
    // outdated.
    const auto subject = formations();
    return subject ? subject->QueryUnit(id_) : nullptr;
}

std::shared_ptr<QVEquipableUnit> FormationUnitLayer::unitIn(int slot) const {
    const auto own = formation();
    // kNone has to give null here, because OnSingleValueChanged asks with it when nobody has
    // joined.
    return own && slot >= 0 ? own->UnitIn(size_t(slot)) : nullptr;
}

// Compares addresses: another object for the same buddy is not found.
int FormationUnitLayer::slotOf(const QVEquipableUnit& unit) const {
    for (int slot = 0; slot < kSlots; ++slot)
        if (unitIn(slot).get() == &unit) return slot;
    return kNone;
}

/** Slots overlap where the rows stand close: the one whose ring or figure is nearest counts. */
int FormationUnitLayer::slotAt(pane::Vec2 point) const {
    const auto* record = theAtt.Find<FormationIntensifyAttribute>(id_);
    int nearest = kNone;
    float least = 0;
    for (int slot = 0; record && slot < kSlots; ++slot) {
        const FormationPlace* place = cell(slot);
        if (!(record->Layout >> slot & 1) || !Covers(place, point)) continue;
        // Only the height counts. A point 70 above the lower edge of one slot and 10 above that of
        // another is 20 and 40 away from their knees, so the first one wins. If both are equally
        // far, the lower slot number stays.
        const float away = std::abs(place->toLocal(point).y - kKnee);
        if (nearest != kNone && away >= least) continue;
        nearest = slot;
        least = away;
    }
    return nearest;
}

int FormationUnitLayer::slotNear(pane::Vec2 point) const {
    constexpr float kReach = 150; // from the middle of the ring
    const auto* record = theAtt.Find<FormationIntensifyAttribute>(id_);
    // A slot that covers the point wins even if it is occupied; the search below accepts only
    // empty ones.
    int nearest = slotAt(point);
    if (nearest != kNone || !record) return nearest;
    // Starting with kReach makes the limit and the search one comparison: a ring 90 away beats one
    // at 120, and one at exactly 150 is already too far.
    float least = kReach;
    for (int slot = 0; slot < kSlots; ++slot) {
        const FormationPlace* place = cell(slot);
        if (!place || !(record->Layout >> slot & 1) || unitIn(slot)) continue;
        const pane::Vec2 ring{place->contentSize().width / 2, kKnee};
        const float away = (place->toLocal(point) - ring).length();
        if (away >= least) continue;
        nearest = slot;
        least = away;
    }
    return nearest;
}

FormationPlace* FormationUnitLayer::cell(int slot) const {
    return slots_ && slot >= 0 ? dynamic_cast<FormationPlace*>(slots_->getUnit(unsigned(slot)))
                               : nullptr;
}

void FormationUnitLayer::updateBuddyPlace(int slot) {
    // The null of an empty slot is passed on too, so that the icon learns that its unit has left.
    if (FormationPlace* icon = cell(slot)) icon->setBindUnit(unitIn(slot));
}

void FormationUnitLayer::choose(int slot) {
    chosen_ = slot;
    mark(slot);
}

// Changes only what is shown. OnBuddyClicked goes by chosen_, which stays as it was.
void FormationUnitLayer::mark(int slot) {
    marked_ = slot;
    for (int each = 0; each < kSlots; ++each)
        if (FormationPlace* icon = cell(each)) icon->setChoose(each == slot);
}

// A slot whose bit is not set gets its plain colour back, so threaten(0) ends the warning.
void FormationUnitLayer::threaten(uint32_t slots) {
    for (int slot = 0; slot < kSlots; ++slot)
        if (FormationPlace* icon = cell(slot)) icon->setThreatened(PYX::HasBit(slots, slot));
}

// Requests

/** While a dismissal waits for its answer, the indices of the others may change. */
void FormationUnitLayer::place(int slot, int unitIndex) const {
    if (!Purchase::MayBegin()) return;
    // The slot takes the lower 16 bits and the unit the bits above: unit 2 for slot 3 gives 2 *
    // 65536 + 3 = 131075.
    Request::JoinFormation(int32_t(id_), slot | unitIndex << 16);
    SecondTap::rest(); // a second tap would choose the one who has just come
}

void FormationUnitLayer::OnBuddyClicked(int slot, unsigned event) {
    // Two taps on an empty place mean one.
    const bool isTwice = event == BuddyIconCtl::kChosenTwice;
    if (isTwice && unitIn(slot)) return takeOut(slot);
    // Another tap on the slot that waits changes nothing, and it goes on waiting.
    if ((!isTwice && event != BuddyIconCtl::kChosen) || slot == chosen_) return;
    if (chosen_ == kNone) {
        // Set before the event, so that a listener who calls choose() has the last word.
        chosen_ = slot;
        m_SlotChoosed(slot, tag());
        return;
    }
    // Kept because choose(kNone) clears it. If slot 2 waits and slot 5 is tapped, the unit in 2 is
    // sent to 5; if 2 is empty, the unit in 5 is sent to 2.
    const int before = chosen_;
    choose(kNone);
    if (const auto moved = unitIn(before))
        place(slot, moved->RankId);
    else if (const auto comes = unitIn(slot))
        place(before, comes->RankId);
    else
        m_SlotChoosed(slot, tag());
}

void FormationUnitLayer::takeOut(int slot) {
    const auto unit = unitIn(slot);
    if (!unit) return;
    // RankId 0 is the hero, who is refused here without asking the server.
    if (unit->RankId == 0)
        refuse(TR("主角不能下阵"));
    else
        Request::LeaveFormation(int32_t(id_), slot);
}

void FormationUnitLayer::btnChooseCallBack(pane::Object*) {
    // The page stays as it is until Formation_Chosen arrives.
    Request::ChooseFormation(int32_t(id_));
}

void FormationUnitLayer::btnFormationDescCallBack(pane::Object*) {
    CMainGameLayer* display = mainScreen();
    CFormationLayer* dialog = display ? display->getFormationLayer(true) : nullptr;
    if (dialog) dialog->ShowDesc();
}

// Events

static bool isSame(const std::shared_ptr<QVEquipableUnit>& one,
                   const std::shared_ptr<QVEquipableUnit>& other) {
    // Compares identities, so two objects for the same buddy match. An empty slot is the same as
    // nothing, not even as another empty one.
    return one && other && one->GetBuddyIdentify() == other->GetBuddyIdentify();
}

/** A hero who was loaded again reports all slots, also those that are as before. */
void FormationUnitLayer::OnFormationChanged(FormationEvent event, int id, int slot) {
    if (event == Formation_Chosen) {
        // Every page does this, since the one that fought before must lose its seal. It comes
        // before celebrate(), whose larger scale it would otherwise reset to 1.
        showWhetherItFights();
        if (uint32_t(id) == id_) celebrate();
    } else if (event != Formation_Learned && uint32_t(id) == id_) {
        // The icon still holds the former unit, which must be read before updateBuddyPlace binds
        // the new one.
        const FormationPlace* icon = cell(slot);
        const auto before = icon ? icon->unit() : nullptr;
        updateBuddyPlace(slot);
        choose(kNone);
        showWhetherItFights();
        // Written at each change of this formation, so a unit that leaves before the power changes
        // also cancels the flash.
        joined_ = event == Formation_Joined && !isSame(before, unitIn(slot)) ? slot : kNone;
        if (joined_ != kNone) showBonus(slot);
    }
}

/** The fight power does not include it, so it rises from the unit that gets it. */
void FormationUnitLayer::showBonus(int slot) {
    const auto* record = theAtt.Find<FormationIntensifyAttribute>(id_);
    XString bonus;
    if (record && unitIn(slot) && getBattleDataString(record->Intensify[size_t(slot)], bonus))
        playGain(cell(slot), bonus.c_str());
}

/** The unit that has just joined flashes if it strengthens the team. The main screen tells by how
 *  much. The first companions are a great step, which is celebrated, but not when one only comes
 *  back. */
void FormationUnitLayer::OnSingleValueChanged(SingleValueClassify kind, int power, int change,
                                              ValueChangedEvent) {
    if (kind != SingleValue_FormationPower) return;
    constexpr float kFlash = 1.4f, kGreat = 0.2f; // scale; fraction of the power before
    // Taken before the checks, so a change of power that concerns another formation uses it up as
    // well.
    const int joined = std::exchange(joined_, kNone);
    const auto subject = formations();
    if (!subject || !formation() || subject->get_BattleFormation() != formation()) return;
    // Measured from the highest power so far. If that is 1000 and a buddy returns, raising 800 to
    // 1000, the gain is 0 and nothing is celebrated; a rise from 1000 to 1250 is more than a fifth
    // and is.
    const int before = std::max(subject->HighestPower, power - change);
    // Stored even when the power falls, so that the former height is known when it rises again.
    subject->HighestPower = std::max(before, power);
    if (change <= 0) return;
    playFlash(cell(joined), kFlash);
    const auto unit = unitIn(joined);
    if (unit && float(power - before) > float(before) * kGreat)
        Hollowmere::celebrate(
            {.title = TR("并肩作战"), .values = {{TR("战力"), before, power}}, .unit = unit});
}

void FormationUnitLayer::showWhetherItFights() {
    const auto subject = formations();
    const auto own = formation();
    // Without a subject there is no own formation either, so testing own first protects the access
    // to subject.
    const bool fights = own && subject->get_BattleFormation() == own;
    fights_->setVisible(fights);
    fights_->setScale(1);
    if (use_) use_->setEnabled(!fights);
}

/** Shows a seal that falls on the page. */
void FormationUnitLayer::celebrate() {
    constexpr float kSeconds = 1, kFromScale = 3;
    // A seal that is still falling is stopped first, or two motions would change its scale at
    // once.
    fights_->stopAllMotions();
    fights_->setScale(kFromScale);
    fights_->run(pane::Together::create({pane::scaleTo(kSeconds, 1, 1), pane::fadeIn(kSeconds)}));
    playEffect(this, kFormationEffect, picture_->position());
}

} // namespace Hollowmere
