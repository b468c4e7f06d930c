#pragma once

#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/unit/Forward.h"

#include <memory>

namespace Hollowmere {

class BuddyIconCtl;
struct TeamMember;
enum BuddyEvent : int32_t;

/** A list in which the player selects a unit: the hero, the buddies in the battle formation, then
 *  the other buddies.
 *
 * When a buddy is hired or dismissed, perhaps long after the player's tap, the list is updated. The
 * selected unit stays selected; if it has left, the first one is. Layouts use the template
 * `unit_column`; `with_hero="0"` leaves out the hero. A dialog uses it like this:
 *
 *     units_->UnitChosen += {this, &FoodsLayer::showUnit};
 *     units_->choose(0); */
class UnitColumn : public CommonPageScroll {
public:
    using Unit = std::shared_ptr<QVEquipableUnit>;
    static constexpr int kNobody = -1;

    /** Called when a unit was selected, by a tap or by `choose`; empty when the list is empty. */
    PYX::MultDelegate<void(const Unit&)> UnitChosen;

    void setWithHero(bool with) { withHero_ = with; }
    /** Lists all units except this one. */
    void leaveOut(const Unit& unit);
    /** 0 is the hero, n its n-th buddy. If the unit isn't listed, selects the first one. */
    void choose(int index);
    /** Its index, or kNobody. */
    int chosen() const;
    /** The selected unit; empty without one. */
    Unit unit() const;
    /** Call it after the formation has changed. */
    void refill();

private:
    void OnBuddyChanged(const std::shared_ptr<QVBuddyUnit>&, BuddyEvent event, int);
    void onIcon(int index, unsigned event);
    BuddyIconCtl* iconAt(unsigned place) const;
    bool showAt(unsigned place, const TeamMember& member);
    void bringIntoView(const pane::Node& icon);

    bool withHero_ = true;
    std::weak_ptr<QVEquipableUnit> leftOut_, chosen_;
    PYX::Subscription buddies_, clothes_;
    std::weak_ptr<QVHeroUnit> listed_; // the hero whose units are listed
};

} // namespace Hollowmere
