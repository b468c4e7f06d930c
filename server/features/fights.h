#pragma once

#include "Classes/netpkt/battle_records.h"
#include "server/feature.h"
#include "server/fight.h"

namespace peers {

/** Battles of heroes. */
class Fights : public Feature {
public:
    explicit Fights(World& world);

    /** The hero with the companions of its formation. */
    Team teamOf(const Hero& hero);
    /** Fights and shows it to the player; the map is a file below scene/. `prize` is what a victory
     *  brings, and stays to be given. Answers whether the hero won. */
    bool start(Hero& hero, const std::string& map, const Team& opponents,
               Hollowmere::NetPacket_BattleAward prize);

private:
    bool order(Hero& hero, std::istream& words);
};

} // namespace peers
