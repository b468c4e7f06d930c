#pragma once

#include "Classes/att/item_sets.h"
#include "server/award.h"
#include "server/feature.h"

namespace peers {

/** Hands over whatever heroes win, buy or exchange. */
class Awards : public Feature {
public:
    explicit Awards(World& world) : Feature(world) {}

    /** Why it can't be given now, in words for the player; empty when nothing is against it. */
    std::string objection(const Hero& hero, const Award& award);
    /** All of it, its price included, or nothing: then the player is told why. For what can be
     *  asked for again. */
    bool give(Hero& hero, const Award& award);
    /** One line of a shop, for its price; the player is told why not. */
    bool sell(Hero& hero, const Hollowmere::ItemSaleAttribute& line);
    /** For what has been earned, and has no price: what finds no room waits until the player
     *  collects it, by a button on the main screen. */
    void grant(Hero& hero, const Award& award);
    const Award& waiting(const Hero& hero) { return waiting_[hero]; }

private:
    int32_t amount(const Hero& hero, int kind);
    Award unpack(const Hero& hero, const Award& award);
    void tipFollowed(Hero& hero, const std::string& kind) override;
    void apply(Hero& hero, const Award& award);

    OfEachHero<Award> waiting_{*this};
};

} // namespace peers
