#pragma once

#include "Classes/unit/buddy_unit.h"
#include "framework/delegate.h"

#include <vector>

namespace Hollowmere {

enum BuddyEvent : int32_t {
    Buddy_Added = 0,    // value: its place in the list
    Buddy_Fired = 1,    // the place that it had
    Buddy_Modified = 2, // its place
};

/** The part of the hero that leads its buddies.
 *
 * The server decides who is hired: `Buddy_TestX` tells the player why something can't be asked for,
 * and what has no such question applies what the server says. A buddy that was sent away keeps all
 * it has, and comes back with it. */
class HeroBuddies {
public:
    static constexpr size_t kMostBuddies = 8;

    using Buddies = std::vector<std::shared_ptr<QVBuddyUnit>>;

    PYX::MultDelegate<void(const std::shared_ptr<QVBuddyUnit>&, BuddyEvent, int value)>
        BuddyChanged;

    /** In the order of their RankId, which begins with 1. */
    const Buddies& get_Buddies() const { return hired_; }
    const Buddies& get_FiredBuddies() const { return fired_; }
    /** 0 is the hero, n its n-th buddy; else empty. */
    std::shared_ptr<QVEquipableUnit> get_EquipableUnit(unsigned rankId) const;
    /** Zero is the hero, else the record of a hired buddy. */
    std::shared_ptr<QVEquipableUnit> get_EquipableUnit(const _GUID& guid) const;
    bool IsBuddyEmployed(const _GUID& guid) const;
    std::shared_ptr<QVBuddyUnit> Buddy_FindFiredBuddy(const _GUID& guid) const;
    /** The hired ones by the ID of their records. */
    Buddies get_RankedBuddies() const;
    /** The buddy's place among those, from 1; 0 for none. */
    unsigned Buddy_GetRankIdByBuddyId(unsigned rankId) const;
    /** Whether the activity bag has a buddy that could be hired. */
    bool Buddy_TestActBagHasHire(bool) const { return false; }

    // Requests
    bool Buddy_TestHire(const BuddyAttribute* record) const;
    bool DoEmployBuddy(const _GUID& guid);
    bool Buddy_TestFire(unsigned rankId) const;
    /** One buddy takes over what another has become; a perfect inheritance costs ingots. */
    bool Buddy_TestInherit(const std::shared_ptr<QVEquipableUnit>& receiver,
                           const std::shared_ptr<QVEquipableUnit>& giver, bool perfect,
                           bool checkMoney) const;
    bool Buddy_Inherit(const std::shared_ptr<QVEquipableUnit>& receiver,
                       const std::shared_ptr<QVEquipableUnit>& giver, bool perfect);
    static int get_InheritPrice(const QVEquipableUnit& receiver, const QVEquipableUnit& giver);

    // What the server says
    /** Brings back the buddy that was sent away, or makes a new one. */
    bool Buddy_Hire(BuddyAttribute* record);
    bool Buddy_Add__(const std::shared_ptr<QVBuddyUnit>& buddy, bool fired);
    bool Buddy_Fire(unsigned rankId);
    /** Another buddy takes the place of one. */
    bool Buddy_Replace(unsigned rankId, const std::shared_ptr<QVBuddyUnit>& buddy);
    bool Buddy_Modify(unsigned rankId);
    void Buddy_Inherited(const std::shared_ptr<QVEquipableUnit>& receiver,
                         const std::shared_ptr<QVEquipableUnit>& giver);

protected:
    HeroBuddies() = default;
    ~HeroBuddies() = default;
    void dropBuddies();

private:
    const QVHeroUnit& hero() const; // of which this is a part
    QVHeroUnit& hero();
    void renumber();

    Buddies hired_;
    Buddies fired_;
};

} // namespace Hollowmere
