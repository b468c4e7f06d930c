#pragma once

#include "Classes/rules/hell_road_rules.h"
#include "server/feature.h"

namespace peers {

/** The hell road: roads of eight hells each. */
class HellRoad : public Feature {
public:
    explicit HellRoad(World& world);

    /** Whether the hero has won a fight on that road; the first road is 1. */
    bool hasWonOn(const Hero& hero, uint32_t road) {
        const Hollowmere::HellroadState& state = of_[hero];
        return state.Road + 1 > road || (state.Road + 1 == road && state.Hell > 0);
    }

private:
    void write(const Hero& hero, XmlNode& root) { of_[hero].SerializeXml(root, 0); }
    void tell(Hero& hero);
    void fightOn(Hero& hero, Hollowmere::NetPacket_Null&);
    void buy(Hero& hero, Hollowmere::NetPacket_IntInt& wish);
    bool set(Hero& hero, std::istream& words);

    OfEachHero<Hollowmere::HellroadState> of_{*this};
};

} // namespace peers
