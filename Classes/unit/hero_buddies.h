#pragma once

#include "Classes/unit/buddy_unit.h"
#include "framework/delegate.h"

#include <vector>

namespace Hollowmere {

enum BuddyEvent : int32_t {
    Buddy_Added = 0,    // value: its index
    Buddy_Fired = 1,    // value: its former index
    Buddy_Modified = 2, // value: its index
};

/** The part of the hero that leads its buddies.
 *
 *  The server decides about hiring. `Buddy_TestX` tells the player why a request is not possible;
 *  functions without such a check apply messages of the server. A dismissed buddy keeps its goods
 *  and progress until it is hired again. */
class HeroBuddies {
public:
    static constexpr size_t kMostBuddies = 8;

    using Buddies = std::vector<std::shared_ptr<QVBuddyUnit>>;

    PYX::MultDelegate<void(const std::shared_ptr<QVBuddyUnit>&, BuddyEvent, int value)>
        BuddyChanged;

    /** Sorted by RankId, which starts at 1. */
    const Buddies& get_Buddies() const { return hired_; }
    const Buddies& get_FiredBuddies() const { return fired_; }
    /** 0 is the hero, n its n-th buddy; empty for other numbers. */
    std::shared_ptr<QVEquipableUnit> get_EquipableUnit(unsigned rankId) const;
    /** Zero is the hero; other GUIDs are records of hired buddies. */
    std::shared_ptr<QVEquipableUnit> get_EquipableUnit(const _GUID& guid) const;
    bool IsBuddyEmployed(const _GUID& guid) const;
    std::shared_ptr<QVBuddyUnit> Buddy_FindFiredBuddy(const _GUID& guid) const;
    /** The hired buddies, sorted by the ID of their records. */
    Buddies get_RankedBuddies() const;
    /** The buddy's position in that list, from 1; 0 if it is missing. */
    unsigned Buddy_GetRankIdByBuddyId(unsigned rankId) const;
    /** Whether the activity bag offers a buddy for hire. */
    bool Buddy_TestActBagHasHire(bool) const { return false; }

    // Requests
    bool Buddy_TestHire(const BuddyAttribute* record) const;
    bool DoEmployBuddy(const _GUID& guid);
    /** Refuses while a scroll in the backpack calls the buddy for free: it can't be sold, and would
     *  be worthless after the payment. */
    bool Buddy_TestPay(const BuddyAttribute& buddy) const;
    /** Tells the player that the buddy has arrived; silent if the server has refused. */
    void TellHired(const BuddyAttribute& buddy) const;
    bool Buddy_TestFire(unsigned rankId) const;
    /** Dismisses the buddy after a question, because its return costs the whole price again. */
    void Buddy_AskToFire(unsigned rankId) const;
    /** A buddy takes over the progress of another; a perfect inheritance costs ingots. */
    bool Buddy_TestInherit(const std::shared_ptr<QVEquipableUnit>& receiver,
                           const std::shared_ptr<QVEquipableUnit>& giver, bool perfect,
                           bool checkMoney) const;
    bool Buddy_Inherit(const std::shared_ptr<QVEquipableUnit>& receiver,
                       const std::shared_ptr<QVEquipableUnit>& giver, bool perfect);
    static int get_InheritPrice(const QVEquipableUnit& receiver, const QVEquipableUnit& giver);

    // Messages of the server
    /** Restores a dismissed buddy, or creates a new one. A companion's scroll also calls it, before
     *  the server has heard of it. */
    bool Buddy_Hire(BuddyAttribute* record);
    bool Buddy_Add__(const std::shared_ptr<QVBuddyUnit>& buddy, bool fired);
    bool Buddy_Fire(unsigned rankId);
    /** Forgets the hired buddies after that number of them: the server doesn't know them. */
    void Buddy_KeepFirst(size_t count);
    /** Replaces a buddy by another one. */
    bool Buddy_Replace(unsigned rankId, const std::shared_ptr<QVBuddyUnit>& buddy);
    bool Buddy_Modify(unsigned rankId);
    void Buddy_Inherited(const std::shared_ptr<QVEquipableUnit>& receiver,
                         const std::shared_ptr<QVEquipableUnit>& giver);

protected:
    HeroBuddies() = default;
    ~HeroBuddies() = default;
    void dropBuddies();

private:
    const QVHeroUnit& hero() const; // the hero that contains this part
    QVHeroUnit& hero();
    void renumber();

    Buddies hired_;
    Buddies fired_;
};

} // namespace Hollowmere
