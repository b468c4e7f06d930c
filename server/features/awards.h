#pragma once

#include "Classes/att/item_sets.h"
#include "server/award.h"
#include "server/feature.h"

namespace peers {

class Consuming;

/** Gives heroes what they win, buy or exchange. */
class Awards : public Feature {
public:
    explicit Awards(World& world) : Feature(world) {}

    /** The reason why the award is impossible now, as a text for the player; else empty. */
    std::string objection(const Hero& hero, const Award& award);
    /** Applies the whole award, including its price, or nothing; then tells the player why. For
     *  awards that the player can request again. */
    bool give(Hero& hero, const Award& award);
    /** The reason why the item is of no use to the hero, or "". Nobody sells it then. */
    std::string objectionToScroll(const Hero& hero, const Hollowmere::ItemAttribute& item);
    /** Sells a row of a shop. If that is impossible, tells the player why. */
    bool sell(Hero& hero, const Hollowmere::ItemSaleAttribute& line);
    /** For earned awards without a price: items without room wait until the player collects them
     *  with a button on the main screen. Returns what the hero got now. */
    Award grant(Hero& hero, const Award& award);
    const Award& waiting(const Hero& hero) { return waiting_[hero]; }
    /** The award with the contents of the packs that open as soon as they arrive. */
    Award unpack(const Hero& hero, const Award& award);
    /** The award with the money and stamina that its goods add, in place of these goods. Dialogs
     *  show the gifts for levels and ranks like this, so players get them like this. */
    Award asShown(const Hero& hero, const Award& award);

private:
    using Gain = Award (Consuming::*)(const Hero&, const Hollowmere::ItemAttribute&, int32_t count);
    Award replace(const Hero& hero, const Award& award, Gain gain);
    int32_t amount(const Hero& hero, int kind);
    void begin() override;
    void tipFollowed(Hero& hero, const std::string& kind) override;
    void apply(Hero& hero, const Award& award);

    OfEachHero<Award> waiting_{*this};
};

} // namespace peers
