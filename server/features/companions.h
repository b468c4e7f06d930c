#pragma once

#include "server/feature.h"
#include "server/wallet.h"

#include <optional>

namespace peers {

/** A servant that a hero has hired. A dismissed companion keeps its goods and progress. */
struct Companion {
    uint32_t buddyId = 0;
    int32_t level = 1;
    int32_t experience = 0;
    std::array<uint32_t, 3> soulSlotLevels{};
    Wallet worn;

    const Hollowmere::BuddyAttribute* record() const;
    void SerializeXml(XmlNode& node, int load);
};

class Companions : public Feature {
public:
    static constexpr size_t kMostHired = 8;

    explicit Companions(World& world);

    /** Unit n is the n-th companion in this list. */
    std::vector<Companion>& hired(const Hero& hero) { return of_[hero].hired; }
    /** Null for an invalid unit. */
    Companion* find(const Hero& hero, size_t unit);
    /** The unit of the companion with that record; 0 when the hero hasn't hired it. */
    size_t find(const Hero& hero, const _GUID& record);
    /** The record that identifies the unit in documents; zero for the hero. */
    std::optional<_GUID> identify(const Hero& hero, size_t unit);
    /** Whether the hero can hire that companion for the first time. */
    bool wouldCome(const Hero& hero, const Hollowmere::BuddyAttribute& buddy);
    /** A dismissed companion returns with its goods and progress. False when the hero has this
     *  companion already, or the highest number of companions. */
    bool hire(Hero& hero, const Hollowmere::BuddyAttribute& buddy);
    bool sendAway(Hero& hero, size_t unit);
    /** Sends all companions, without waiting for the client's requests. */
    void sendPages(Hero& hero);
    /** Raises the level when the experience is sufficient. */
    void addExperience(Hero& hero, size_t unit, int32_t experience);
    /** Sends levels that were changed in another way. */
    void tellGrowth(Hero& hero, size_t unit);

private:
    struct State {
        std::vector<Companion> hired, away;
        void SerializeXml(XmlNode& node, int load);
    };

    void next(Hero& hero, Hollowmere::NetPacket_Int& place);
    /** Returns false after the last companion. */
    bool sendPage(Hero& hero, size_t place, uint8_t mode);
    /** The reason why the hero can't hire the companion; empty when it can. */
    std::string objection(const Hero& hero, const Hollowmere::BuddyAttribute& buddy);
    void hireAsked(Hero& hero, Hollowmere::NetPacket_Guid& buddy);
    void fireAsked(Hero& hero, Hollowmere::NetPacket_Guid& buddy);
    bool order(Hero& hero, std::istream& words);

    OfEachHero<State> of_{*this};
};

} // namespace peers
