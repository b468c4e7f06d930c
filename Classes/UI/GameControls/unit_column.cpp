/*
 * Fills a scrolling list with the icons of the hero's team and holds the selected unit by a weak
 * reference. refill adapts the icons to the current order of the team and reuses those that exist;
 * choose marks one of them and tells the listeners. Taps and changes of the buddies lead back to
 * these two methods. Each icon has its unit's RankId as its tag, so a unit can be found whatever
 * its place.
 */
#include "Classes/UI/GameControls/unit_column.h"

#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/buddy_icon_ctl.h"
#include "Classes/application/lead_hero.h"
#include "Classes/subject/team_order.h"

namespace Hollowmere {

void UnitColumn::leaveOut(const Unit& unit) {
    // This selects no replacement and does not call UnitChosen, even if the unit left out was the
    // selected one; a caller that needs a selection has to call choose.
    leftOut_ = unit;
    if (chosen_.lock() == unit) chosen_.reset();
    refill();
}

BuddyIconCtl* UnitColumn::iconAt(unsigned place) const {
    return dynamic_cast<BuddyIconCtl*>(getUnit(place));
}

void UnitColumn::refill() {
    const auto hero = leadHero();
    // The subscriptions belong to one hero and are renewed only when another one leads. Without a
    // hero both are empty, and the loop at the end removes all icons.
    if (listed_.lock() != hero) {
        listed_ = hero;
        buddies_.reset();
        clothes_.reset();
        if (hero) buddies_ = hero->BuddyChanged.subscribe({this, &UnitColumn::OnBuddyChanged});
        if (const auto worn = hero ? hero->get_Wallet(Wallet_Worn) : nullptr)
            clothes_ = worn->WalletChanged.subscribe(
                [this](QVWallet*, WalletEvent event, int, ValueChangedEvent) {
                    // Tag 0 is the hero's icon; there is none when the hero is left out.
                    auto* icon = dynamic_cast<BuddyIconCtl*>(getUnitByTag(0));
                    if (icon && event == Wallet_SlotChanged) icon->updateIconShow();
                });
    }
    unsigned count = 0;
    if (hero)
        for (const TeamMember& member : TeamInOrder(hero, hero->get_Buddies())) {
            // Skipped members do not raise the count, so the places have no gaps.
            if (member.unit == leftOut_.lock() || (member.unit->RankId == 0 && !withHero_))
                continue;
            // After a failure the count still equals the icons that are up to date, and the rest
            // are removed from the end. With 5 old icons and a count of 3, places 4 and 3 go.
            if (!showAt(count, member)) break;
            ++count;
        }
    while (getUnitCounts() > count) removeUnit(getUnitCounts() - 1);
    placePages(true, true, kKeepPlace);
}

/** Returns false when the icon can't be created. */
bool UnitColumn::showAt(unsigned place, const TeamMember& member) {
    BuddyIconCtl* icon = iconAt(place);
    if (!icon) {
        icon = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<BuddyIconCtl>(
            "common_buddy_icon", nullptr);
        if (!icon) return false;
        icon->setClickOnRelease(true);     // the press may begin a slide
        icon->setTouchFlags(kTakesClicks); // two quick ones select the unit, too
        icon->m_BuddyEvent += {this, &UnitColumn::onIcon};
        addUnit(icon, place, false, false);
    }
    icon->setTag(int(member.unit->RankId));
    icon->setBindUnit(member.unit);
    icon->updateIconShow(); // the hero may wear other clothes
    icon->setUpLine(member.fights);
    icon->setChoose(member.unit == chosen_.lock());
    return true;
}

void UnitColumn::choose(int index) {
    if (listed_.lock() != leadHero() || getUnitCounts() == 0) refill();
    // An index without an icon, such as kNobody, becomes that of the first icon. In an empty list
    // it is kNobody, and the listeners receive an empty unit.
    if (!getUnitByTag(index)) index = getUnitCounts() ? getUnit(0)->tag() : kNobody;
    chosen_.reset();
    for (unsigned place = 0; place < getUnitCounts(); ++place)
        if (BuddyIconCtl* icon = iconAt(place)) {
            icon->setChoose(icon->tag() == index);
            if (icon->tag() == index) chosen_ = icon->unit();
        }
    if (const pane::Node* icon = getUnitByTag(index)) bringIntoView(*icon);
    UnitChosen(unit());
}

void UnitColumn::bringIntoView(const pane::Node& icon) {
    const pane::Vec2 offset = contentOffset();
    const pane::Rect box = icon.boundingBox();
    // The icon's lower edge, measured from the bottom of the view. In a view 300 high, an icon 80
    // high with its foot at 250 sticks out by 30, so the offset falls by 30; a foot at -20 raises
    // it by 20.
    const float foot = offset.y + icon.parent()->boundingBox().origin.y + box.origin.y;
    const float above = foot + box.size.height - viewSize().height;
    if (foot < 0 || above > 0)
        setContentOffset(clamped(offset - pane::Vec2{0, foot < 0 ? foot : above}), true);
}

UnitColumn::Unit UnitColumn::unit() const {
    const Unit unit = chosen_.lock();
    // The weak reference can outlive the unit's place in the list, so the unit counts as selected
    // only while an icon shows it.
    for (unsigned place = 0; unit && place < getUnitCounts(); ++place)
        if (const BuddyIconCtl* icon = iconAt(place); icon && icon->unit() == unit) return unit;
    return nullptr;
}

int UnitColumn::chosen() const {
    const Unit chosen = unit();
    return chosen ? int(chosen->RankId) : kNobody;
}

void UnitColumn::onIcon(int index, unsigned event) {
    if (event == BuddyIconCtl::kChosen && index != chosen()) choose(index);
}

void UnitColumn::OnBuddyChanged(const std::shared_ptr<QVBuddyUnit>&, BuddyEvent event, int) {
    if (event == Buddy_Modified) return;
    refill();
    // Runs only if refill has left no listed selection. A unit that is still listed stays
    // selected, and the listeners are not called.
    if (!unit()) choose(kNobody);
}

} // namespace Hollowmere
