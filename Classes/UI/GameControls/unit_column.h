#pragma once

#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/unit/Forward.h"

#include <memory>

namespace Hollowmere {

class BuddyIconCtl;
struct TeamMember;
enum BuddyEvent : int32_t;

/** The list of the player's own people from which a dialog takes one: the hero, then those who
 *  stand in the battle formation, then the rest.
 *
 * It follows hiring and firing by itself; the first one is chosen then. Layouts take the template
 * `unit_column`; with `with_hero="0"` it lists buddies only. The dialog listens:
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
    /** Lists all units except the one with this index. */
    void leaveOut(int index);
    /** 0 is the hero, n its n-th buddy. If the unit isn't listed, selects the first one. */
    void choose(int index);
    int chosen() const { return chosen_; }
    /** The selected unit; empty without one. */
    Unit unit() const;
    /** Call it after the formation has changed. */
    void refill();

private:
    void OnBuddyChanged(const std::shared_ptr<QVBuddyUnit>&, BuddyEvent event, int);
    void onIcon(int index, unsigned event);
    BuddyIconCtl* iconAt(unsigned place) const;
    bool showAt(unsigned place, const TeamMember& member);

    bool withHero_ = true;
    int leftOut_ = kNobody;
    int chosen_ = kNobody;
    PYX::Subscription buddies_;
    std::weak_ptr<QVHeroUnit> listed_; // the hero whose units are listed
};

} // namespace Hollowmere
