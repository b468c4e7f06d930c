#pragma once

#include "server/feature.h"
#include "server/features/wallets.h"

#include <optional>

namespace peers {

/** The slot of a hero or a companion that a request names. */
struct Place {
    size_t unit; // 0 for wallets that the team shares
    int wallet;
    size_t slot;
    Goods goods;
};

/** Actions of players with their goods: wear, throw away, sell, buy back, sort... */
class Bag : public Feature {
public:
    explicit Bag(World& world);

    /** No value for an empty or invalid slot. */
    std::optional<Place> find(const Hero& hero, size_t unit, int wallet, size_t slot);
    void put(Hero& hero, const Place& place, const Goods& goods);

    /** The level of the hero or the companion; 0 for an invalid unit. */
    int32_t level(const Hero& hero, size_t unit);
    Hollowmere::ProfessionClassify profession(const Hero& hero, size_t unit);
    /** Whether the level and the profession of the unit allow it to wear or use the item. */
    bool mayUse(const Hero& hero, size_t unit, const Hollowmere::ItemAttribute& item);

private:
    using GoodsRequest = Hollowmere::NetPacket_WalletUseGoods;

    void treat(Hero& hero, GoodsRequest& request);
    void sort(Hero& hero, Hollowmere::NetPacket_Int& wallet);
    void enlarge(Hero& hero, Hollowmere::NetPacket_Int& slots);

    void wear(Hero& hero, const Place& place, uint8_t unit, uint8_t soulGroup);
    void takeOff(Hero& hero, const Place& place);
    void throwAway(Hero& hero, const Place& place);
    void sell(Hero& hero, const Place& place);
    void buyBack(Hero& hero, const Place& place);
    std::optional<size_t> findSoulSlot(const Hero& hero, size_t unit, uint8_t group);
};

} // namespace peers
