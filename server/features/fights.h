#pragma once

#include "Classes/netpkt/battle_records.h"
#include "server/feature.h"
#include "server/fight.h"
#include "server/map_file.h"

namespace peers {

/** Battles of heroes, and what they bring. */
class Fights : public Feature {
public:
    explicit Fights(World& world);

    /** The hero with the companions of its formation. */
    Team teamOf(const Hero& hero);
    /** Whom that unit of the map calls to a battle; nobody when it is no monster. */
    static Team opponentsAt(const std::string& scene, uint32_t unitId);
    /** Fights and shows it to the player; the map is a file below scene/. `prize` is what a victory
     *  brings, and stays to be given. Answers whether the hero won. */
    bool start(Hero& hero, const std::string& map, const Team& opponents,
               Hollowmere::NetPacket_BattleAward prize);

private:
    struct Place {
        uint8_t slot;
        size_t unit; // 0 is the hero, n the n-th companion
    };
    /** Where the hero and its companions stand in a battle. */
    std::vector<Place> placesOf(const Hero& hero);
    /** Why the hero can't fight that unit, or open that chest; empty when nothing is against it. */
    std::string objection(const Hero& hero, const std::string& scene, uint32_t unitId,
                          const PlacedUnit& unit);
    void request(Hero& hero, Hollowmere::NetPacket_IntString& place);
    void sweep(Hero& hero, Hollowmere::NetPacket_IntIntString& place);
    /** Everybody who fought learns as much. */
    void reward(Hero& hero, const Hollowmere::NetPacket_BattleAward& prize);
    bool order(Hero& hero, std::istream& words);
};

} // namespace peers
