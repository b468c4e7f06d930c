#pragma once

#include "server/feature.h"

namespace peers {

struct Place;

/** The shop in which every hero has its own offers, for a limited time. */
class TreasureShop : public Feature {
public:
    explicit TreasureShop(World& world);

    void buy(Hero& hero, const Place& place);

private:
    struct State {
        uint64_t renewal = 0; // time of the next offers
        void SerializeXml(XmlNode& node, int load);
    };

    void describe(const Hero& hero, XmlNode& document) override;
    void query(Hero& hero, Hollowmere::NetPacket_Int&);
    void renewForGold(Hero& hero, Hollowmere::NetPacket_Null&);
    void renew(Hero& hero);
    uint32_t secondsLeft(const Hero& hero);

    OfEachHero<State> of_{*this};
};

} // namespace peers
