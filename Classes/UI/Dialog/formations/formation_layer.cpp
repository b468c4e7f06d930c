/*
 * Lets the player arrange units in the learned formations, by taps or by dragging. Both ways end
 * in place() or takeOut() of the shown page, and the lists follow later, when the hero or the
 * formations report a change. The handlers share selected_ (the chosen buddy), carried_ (the
 * dragged unit) and shownPage_ (the page that they act on). After the buddy list is rebuilt,
 * onFormationPageChanged() has to run, because it sets the marks for the shown page and has
 * judgePlaces() renew the advice.
 */
#include "Classes/UI/Dialog/formations/formation_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/dungeons/remedy.h"
#include "Classes/UI/Dialog/formations/formation_desc_layer.h"
#include "Classes/UI/Dialog/formations/formation_unit_layer.h"
#include "Classes/UI/Dialog/formations/leaders_trick.h"
#include "Classes/UI/GameControls/buddy_icon_ctl.h"
#include "Classes/UI/GameControls/growing_number.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/role_attributes.h"
#include "Classes/map/action_shape.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/unit/fight_power.h"
#include "Classes/unit/hero_unit.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Hollowmere {

using pane::Vec2;

const LayoutNeeds CFormationLayer::kNeeds =
    NeedsOf<CFormationLayer>("ui/config/ui_config_formation.xml")
        .part(11505, &CFormationLayer::pages_)
        .part(11510, &CFormationLayer::buddies_)
        .part(11511, &CFormationLayer::power_)
        .part(11515, &CFormationLayer::ofPlaces_)
        .part(11512, &CFormationLayer::trick_)
        .part(11513, &CFormationLayer::foesPlace_)
        .part(11514, &CFormationLayer::foes_)
        .part(11517, &CFormationLayer::rule_)
        .callback("LeftScroll", &CFormationLayer::btnTurn<-1>)
        .callback("RightScroll", &CFormationLayer::btnTurn<1>);

namespace {

constexpr const char* kBuddyIcon = "common_buddy_icon";

std::shared_ptr<QVHeroUnit> theHero() {
    return leadHero();
}

std::shared_ptr<QVFormationSubject> formationsOf(const std::shared_ptr<QVHeroUnit>& hero) {
    return hero ? hero->get_Formation() : nullptr;
}

} // namespace

bool CFormationLayer::initAfterCreate() {
    const auto hero = theHero();
    // The dialog cannot work without its two scrolling lists. The other parts are optional and are
    // tested where they are used.
    if (!pages_ || !buddies_) return false;
    addTouchFlags(kTouchSlide | kTouchSlideEnd | kTouchLeave);
    // Subscribed before the grids are filled, so a page change raised while filling them is
    // already heard.
    subscriptions_.push_back(
        pages_->m_pageEvent.subscribe({this, &CFormationLayer::onFormationPageChanged}));
    // The buddies are listed before the pages, since a page change marks their cells.
    updateBuddyGrid();
    if (hero) {
        subscriptions_.push_back(
            hero->BuddyChanged.subscribe({this, &CFormationLayer::OnBuddyChanged}));
        subscriptions_.push_back(
            hero->SingleValueChanged.subscribe({this, &CFormationLayer::OnSingleValueChanged}));
    }
    if (const auto formations = formationsOf(hero))
        subscriptions_.push_back(
            formations->FormationChanged.subscribe({this, &CFormationLayer::OnFormationChanged}));
    updateFormationGrid();
    return true;
}

void CFormationLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    const auto hero = theHero();
    const auto formations = formationsOf(hero);
    if (!visible || !pages_ || !formations) return;
    SetText(power_, int(hero->GetFormationFightPower()));
    const auto& learned = formations->get_Formations();
    // The position in the learned list is also the page number: the third formation is page 2. If
    // the one used in fights is not in the list, page 0 is shown.
    const auto fights = std::ranges::find(learned, formations->get_BattleFormation());
    pages_->placePages(true, false, fights == learned.end() ? 0 : int(fights - learned.begin()));
}

void CFormationLayer::ShowDesc() {
    // The window is made on first use and held weakly, so it is made again if it has been
    // destroyed.
    if (!description_) description_ = makeFromLayout<CFormationDescLayer>(this);
    if (description_) description_->setVisible(true);
}

// The pages

FormationUnitLayer* CFormationLayer::pageAt(int page) const {
    // The sign is tested before the conversion, because -1 would become a huge unsigned index.
    // Callers can therefore pass one page too few or too many and get null.
    return pages_ && page >= 0 ? dynamic_cast<FormationUnitLayer*>(pages_->getPage(unsigned(page)))
                               : nullptr;
}

void CFormationLayer::updateFormationGrid() {
    const auto formations = formationsOf(theHero());
    if (!formations) return pages_->clear();
    const int count = int(formations->get_Formations().size());
    for (int i = 0; i < count; ++i) {
        // Existing pages are kept and only missing ones are made, so each page is subscribed to
        // once. Page numbers must have no gap, hence the loop ends at the first failure.
        FormationUnitLayer* page = pageAt(i);
        if (!page) {
            page = makeFromLayout<FormationUnitLayer>(nullptr);
            if (!page || !pages_->addPage(page, unsigned(i), i, false)) break;
            page->setFormationUnitIndex(i);
            ofPages_.push_back(page->m_SlotChoosed.subscribe(
                {this, &CFormationLayer::OnFormationUnitSlotChoosed}));
        }
        // Set for old pages too, because a new formation changes its neighbour: when two become
        // three, page 1 was the last and now needs both arrows.
        page->setSpriteTip(count == 1       ? FormationUnitLayer::kNoArrow
                           : i == 0         ? FormationUnitLayer::kRightArrow
                           : i == count - 1 ? FormationUnitLayer::kLeftArrow
                                            : FormationUnitLayer::kBothArrows);
    }
    pages_->placePages(true, false, CommonPageScroll::kKeepPlace);
}

/** The arrows are painted on the pages, but their buttons stay where they are, so that several taps
 *  turn several pages. */
template <int pages>
void CFormationLayer::btnTurn(pane::Object*) {
    // At either end pageAt() gives null and the tap does nothing.
    if (pageAt(shownPage_ + pages))
        pages_->setChoosedPageIndex(unsigned(shownPage_ + pages), true, true);
}

/** Marks the buddies that are in the formation of that page. */
void CFormationLayer::onFormationPageChanged(unsigned index) {
    // A slot that was waiting for a buddy on the page being left must not stay chosen there.
    if (auto* left = pageAt(shownPage_)) left->choose(FormationUnitLayer::kNone);
    shownPage_ = int(index);
    const FormationUnitLayer* page = pageAt(shownPage_);
    const auto hero = theHero();
    if (!page || !hero) return;
    for (const auto& buddy : hero->get_Buddies()) {
        BuddyIconCtl* cell = cellOf(buddy->RankId - 1);
        if (!cell) continue;
        const bool stands = page->slotOf(*buddy) != kNone;
        cell->setUpLine(stands);
        // A buddy who already stands on this page cannot be placed on it again from the list, so
        // he loses the selection.
        if (stands && selected_ == buddy->RankId - 1) select(kNone);
    }
    judgePlaces();
}

/** Tells what the places are worth. Before a foe whose skill depends on them, the page also
 *  tells whom it would hit, and marks their rings. So the player can try places without losing a
 *  fight. */
void CFormationLayer::judgePlaces() {
    // Without a page or a formation, everything below falls back to empty values, which clears the
    // former advice.
    FormationUnitLayer* page = pageAt(shownPage_);
    const auto formation = page ? page->formation() : nullptr;
    const int gain = formation ? PowerOfPlaces(*formation) : 0;
    SetText(ofPlaces_, gain > 0 ? PYX::FormatTranslated("+ 站位 %d", gain) : XString());
    const LeadersTrick trick = formation ? LeadersTrick::on(*formation) : LeadersTrick{};
    if (page) page->threaten(trick.struck);
    // Who wears the best needs no advice.
    const bool isEquipped = !trick.needy.empty() &&
                            !FindForgeRemedy(trick.need == LeadersTrick::Blades, trick.needy).text;
    // When the needy units are equipped as well as can be, the text tells the foe's habit instead
    // of a forecast. An empty list of needy units does not count as equipped.
    SetText(trick_, isEquipped ? trick.habit : trick.forecast);
    SetShown(trick_, trick.foe);
    for (const auto& part : {foes_, rule_}) SetShown(part.get(), !trick.foe);
    // A trick that is not mild is always shown as bad. A mild one gets the middle colour while
    // equipment could still help, and the good one otherwise.
    if (trick_)
        trick_->setColor(!trick.isMild               ? text_colors::kBad
                         : trick.need && !isEquipped ? text_colors::kChosen
                                                     : text_colors::kGood);
    // The exchange comes first, so shownFoe_ is updated even if there is no place for the figure.
    // While the foe stays the same, its figure is left alone and its animation does not restart.
    if (trick.foe == std::exchange(shownFoe_, trick.foe) || !foesPlace_) return;
    constexpr float kScale = 1.2f;
    foe_.leave();
    if (trick.foe) foe_.show(*foesPlace_, trick.foe->Action, ActionShape::kIdle, {}, kScale, true);
}

void CFormationLayer::OnFormationUnitSlotChoosed(int slot, int index) {
    FormationUnitLayer* page = pageAt(index);
    if (!page || !formationsOf(theHero())) return;
    // This is null without a selection and also when the selected buddy has no cell any more. Both
    // cases mean that the slot was tapped first.
    if (!cellOf(selected_)) {
        select(kNone);
        page->mark(slot); // waits for a buddy
        return;
    }
    const auto there = page->unitIn(slot);
    // RankId 0 is the hero. He can move within the formation, but no buddy may take his slot.
    if (there && there->RankId == 0)
        refuse(TR("不能将主角替换下阵"));
    else
        page->place(slot, selected_ + 1);
    page->choose(FormationUnitLayer::kNone); // also needed when the server refuses
}

// Dragging

/** Slides reach the dialog before its pages: a slide that begins on a unit drags it. */
unsigned CFormationLayer::qkOnNativeTouchEvent(Vec2 point, unsigned event, pane::Touch* touch) {
    if (!(event & (kTouchSlide | kTouchSlideEnd | kTouchLeave)) || !touch)
        return CommonFullScreenFuncLayer::qkOnNativeTouchEvent(point, event, touch);
    const Vec2 finger = touch->location();
    // The first slide event only picks the unit up. The icon stays hidden until a later event
    // tells whether this is a drag or a turn of the buddy list.
    if (event == kTouchSlide && !carried_.icon && !turnsBuddies_) return pickUp(finger) ? event : 0;
    const Vec2 way = finger - touch->previousLocation();
    // This choice is open only until the icon appears, and only for a buddy from a list with
    // several pages. A move of (8, 3) turns the list, one of (3, 8) drags the buddy.
    if (carried_.icon && !carried_.icon->visible() && carried_.slot == kNone &&
        buddies_->getPageCounts() > 1 && std::fabs(way.x) > std::fabs(way.y)) {
        turnsBuddies_ = true;
        letGo();
    }
    if (turnsBuddies_) {
        // The flag falls with the event that ends the slide, but the list still receives that
        // event and can finish its own movement.
        turnsBuddies_ = event == kTouchSlide;
        buddies_->qkOnNativeTouchEvent(buddies_->toLocal(finger), event, touch);
    } else if (event == kTouchSlide) {
        // The icon exists here: a slide without one has either returned above or is turning the
        // list.
        carryTo(finger);
    } else if (carried_.icon) {
        // When the touch leaves, the unit is let go without being put down, so the formation stays
        // as it was.
        if (event == kTouchSlideEnd) putDown(finger);
        letGo();
    }
    return event;
}

bool CFormationLayer::pickUp(Vec2 point) {
    const FormationUnitLayer* page = pageAt(shownPage_);
    if (!page) return false;
    int slot = page->slotAt(point);
    auto unit = page->unitIn(slot);
    if (!unit) slot = kNone;
    const auto hero = theHero();
    // A unit on the page takes precedence over the list. In the list, only buddies outside this
    // formation can be picked up, and the list itself must cover the point, so that a cell beyond
    // its edge is not caught.
    for (const auto& buddy : hero->get_Buddies())
        if (!unit && page->slotOf(*buddy) == kNone && Covers(buddies_, point) &&
            Covers(cellOf(buddy->RankId - 1), point))
            unit = buddy;
    if (!unit) return false;
    carried_ = {
        UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<BuddyIconCtl>(kBuddyIcon, this),
        slot};
    if (!carried_.icon) return false;
    constexpr int kAboveAll = 1000;
    carried_.icon->setBindUnit(unit);
    carried_.icon->setAnchor({0.5f, 0.3f}); // keeps the face visible beside the finger
    carried_.icon->setVisible(false);       // hidden until the finger moves
    reorderChild(carried_.icon, kAboveAll);
    return true;
}

void CFormationLayer::carryTo(Vec2 point) {
    carried_.icon->setVisible(true);
    carried_.icon->setPosition(toLocal(point));
    // The marked slot comes from targetAt(), as in putDown(), so the player sees where the unit
    // will land.
    if (FormationUnitLayer* page = pageAt(shownPage_)) page->mark(targetAt(point));
}

/** The slot that a unit would take when it is dropped there. */
int CFormationLayer::targetAt(Vec2 point) const {
    const FormationUnitLayer* page = pageAt(shownPage_);
    // Over the buddy list there is no target, even if a slot is near. That makes a drop there mean
    // removal.
    return page && !Covers(buddies_, point) ? page->slotNear(point) : kNone;
}

void CFormationLayer::putDown(Vec2 point) {
    FormationUnitLayer* page = pageAt(shownPage_);
    if (!page) return;
    const int slot = targetAt(point), unit = carried_.icon->unit()->RankId;
    // A buddy from the list takes the same path as two taps, which includes the refusal to replace
    // the hero. A unit from the page goes straight to place(). A drop on its own slot, or away
    // from both slots and list, changes nothing.
    if (carried_.slot == kNone && slot != kNone) {
        select(unit - 1);
        OnFormationUnitSlotChoosed(slot, shownPage_);
        select(kNone); // also if he was refused: the next tap is for somebody else
    } else if (slot != kNone && slot != carried_.slot) {
        page->place(slot, unit);
    } else if (slot == kNone && Covers(buddies_, point)) {
        page->takeOut(page->slotOf(*carried_.icon->unit())); // it may have moved meanwhile
    }
}

// Ends a drag in every case, whether the unit was dropped, the touch left or the list took over.
// Resetting carried_ also forgets the former slot, which would otherwise affect the next drag.
void CFormationLayer::letGo() {
    if (FormationUnitLayer* page = pageAt(shownPage_)) page->choose(FormationUnitLayer::kNone);
    if (carried_.icon) carried_.icon->removeFromParent();
    carried_ = {};
}

// The buddies

BuddyIconCtl* CFormationLayer::cellOf(int buddy) const {
    // Buddies are counted from 0 here, but the tags hold their RankId: buddy 2 has tag 3. kNone
    // gives null, so callers need not test for it first.
    return buddies_ && buddy >= 0 ? dynamic_cast<BuddyIconCtl*>(buddies_->getUnitByTag(buddy + 1))
                                  : nullptr;
}

BuddyIconCtl* CFormationLayer::addBuddy(const std::shared_ptr<QVEquipableUnit>& unit,
                                        bool inFormation) {
    auto* cell =
        UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<BuddyIconCtl>(kBuddyIcon, nullptr);
    if (!cell || !buddies_->addUnit(cell, CommonPageScroll::kAppend, false, false)) {
        PYX::Log("CFormationLayer::updateBuddyGrid() failed: cannot create pItemCtl from[%s]",
                 kBuddyIcon);
        return nullptr;
    }
    cell->setBindUnit(unit);
    cell->setUpLine(inFormation);
    cell->setTag(unit->RankId);
    cell->setClickOnRelease(true); // the press may begin a drag
    cell->setTouchFlags(kTakesClicks);
    // The subscription lives in ofBuddies_, which is emptied whenever the cells are replaced.
    ofBuddies_.push_back(cell->m_BuddyEvent.subscribe({this, &CFormationLayer::OnBuddyClicked}));
    return cell;
}

/** The buddies in the formation come first, in the order of their slots. */
void CFormationLayer::updateBuddyGrid() {
    ofBuddies_.clear();
    buddies_->clear();
    const auto hero = theHero();
    const auto formations = formationsOf(hero);
    if (!formations) return;
    if (const auto& fights = formations->get_BattleFormation())
        for (size_t slot = 0; slot < QVFormationUnit::kSlots; ++slot) {
            const auto unit = fights->UnitIn(slot);
            // The hero has no cell, since he can be neither chosen from the list nor taken out.
            if (unit && unit->RankId != 0) addBuddy(unit, true);
        }
    // Whoever got a cell in the first loop is passed over, so nobody is listed twice. If a cell
    // cannot be made, the rest is given up.
    for (const auto& buddy : hero->get_RankedBuddies())
        if (!cellOf(buddy->RankId - 1) && !addBuddy(buddy, false)) break;
    buddies_->placePages(true, false, 0);
}

void CFormationLayer::rebuildBuddies() {
    updateBuddyGrid();
    // The new cells are marked for the formation used in fights, but the shown page may be another
    // one. This call marks them for that page and may drop the selection, so the chosen cell is
    // lit only afterwards.
    onFormationPageChanged(unsigned(shownPage_));
    if (BuddyIconCtl* cell = cellOf(selected_)) cell->setChoose(true);
}

void CFormationLayer::select(int buddy) {
    if (BuddyIconCtl* before = cellOf(selected_)) before->setChoose(false);
    selected_ = buddy;
    if (BuddyIconCtl* now = cellOf(buddy)) now->setChoose(true);
}

void CFormationLayer::OnBuddyClicked(int unitIndex, unsigned event) {
    if (event != BuddyIconCtl::kChosen) return;
    FormationUnitLayer* page = pageAt(shownPage_);
    // unitIndex is a RankId, which is one more than the index kept in selected_.
    const auto buddy = theHero()->get_EquipableUnit(unsigned(unitIndex));
    if (const int slot = page && buddy ? page->slotOf(*buddy) : kNone; slot != kNone) {
        select(kNone);
        return page->OnBuddyClicked(slot, event); // as if his figure had been tapped
    }
    select(unitIndex - 1);
    // Without a waiting slot the buddy just stays selected. An empty slot takes him at once, and
    // an occupied one only if the formation is full.
    if (!page || page->marked() == kNone) return;
    // Nobody has to leave while there is room: then the next tap chooses his place.
    if (!page->unitIn(page->marked()) || !page->formation()->HasRoom())
        page->place(page->marked(), unitIndex);
    page->choose(FormationUnitLayer::kNone); // also needed when the server refuses
}

// Events

void CFormationLayer::OnBuddyChanged(const std::shared_ptr<QVBuddyUnit>&, BuddyEvent event,
                                     int value) {
    if (event == Buddy_Modified) return;
    // selected_ is changed directly instead of through select(), because the cells still have the
    // old numbering and are rebuilt below.
    if (event == Buddy_Fired) {
        // The buddies after it have moved up.
        if (selected_ == value) selected_ = kNone;
        // If buddy 2 is fired, a selected buddy 4 becomes 3. After the line above has set kNone,
        // this test is false, as -1 is below any index.
        if (selected_ > value) --selected_;
    }
    rebuildBuddies();
}

void CFormationLayer::OnFormationChanged(FormationEvent event, int, int) {
    if (event == Formation_Learned) return updateFormationGrid();
    // The list begins with the units of the formation used in fights, so choosing another one
    // changes its order and not just its marks.
    if (event == Formation_Chosen) return rebuildBuddies();
    // Any other change is taken as the end of the player's move: the selection is dropped and the
    // shown page judged anew.
    select(kNone);
    onFormationPageChanged(unsigned(shownPage_));
}

void CFormationLayer::OnSingleValueChanged(SingleValueClassify kind, int value, int change,
                                           ValueChangedEvent) {
    // The event brings the new value and the difference. With 500 and a change of 20, the number
    // counts up from 480.
    if (kind == SingleValue_FormationPower) growNumber(power_, value - change, value);
}

} // namespace Hollowmere
