#pragma once

#include "server/feature.h"

#include <array>

namespace peers {

struct Goods;
struct Place;

/** Improves worn goods: ordinary equipment by steps, magic equipment by stars and ranks. Also opens
 *  slots for ghost souls. */
class Forging : public Feature {
public:
    using SoulSlotLevels = std::array<uint32_t, 3>;

    explicit Forging(World& world);

    /** Forges `steps` steps, or as many as are possible, for the price that the client shows. */
    void forge(Hero& hero, const Place& place, unsigned steps);
    /** A piece that is put on instead of a worn one may take over what was forged and set into it.
     *  Returns whether it did. */
    static bool handOver(Goods& worn, Goods& next);
    /** The levels of the three groups; null for an invalid unit. */
    SoulSlotLevels* soulSlotLevels(const Hero& hero, size_t unit);
    /** The item that is consumed to open soul slots. */
    static const Hollowmere::ItemAttribute* soulSlotMaterial();

private:
    struct State {
        SoulSlotLevels soulSlots{};
        void SerializeXml(XmlNode& node, int load);
    };

    void describe(const Hero& hero, XmlNode& document) override;
    void equip(Hero& hero, Hollowmere::NetPacket_IntInt& place);
    bool payStones(Hero& hero, int32_t stones);
    bool orderStones(Hero& hero, std::istream& words);
    void raiseMagic(Hero& hero, Hollowmere::NetPacket_ForgeMagicEquip& request);
    bool payRank(Hero& hero, const Place& place, uint32_t forged);
    bool payStar(Hero& hero, const Place& place, uint32_t forged, bool ingots);
    void raiseSoulSlots(Hero& hero, Hollowmere::NetPacket_IntInt& request);
    std::string tryRaising(Hero& hero, const Hollowmere::NetPacket_IntInt& request);

    OfEachHero<State> of_{*this};
};

} // namespace peers
