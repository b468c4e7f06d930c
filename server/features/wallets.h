#pragma once

#include "server/feature.h"
#include "server/wallet.h"

#include <variant>

namespace peers {

/** Everything that a hero and its companions own. What is changed here is told to the client. */
class Wallets : public Feature {
public:
    explicit Wallets(World& world);

    /** A hero's own wallets, or what the companion with that unit wears; unit 0 is the hero. */
    Wallet* find(const Hero& hero, size_t unit, int wallet);
    Wallet& of(const Hero& hero, Hollowmere::WalletClassify wallet);

    /** What a unit fights with: its own, what it wears and what its level adds. */
    Hollowmere::BattleData statistics(const Hero& hero, size_t unit);

    using ItemChanges = std::vector<std::pair<uint32_t, int32_t>>; // by the IDs of the records

    /** Why the hero can't give the negative ones and get the others; empty when it can. */
    std::string objection(const Hero& hero, const ItemChanges& changes);
    /** All of it, or nothing and false. */
    bool exchange(Hero& hero, const ItemChanges& changes);

    int32_t count(const Hero& hero, const Hollowmere::ItemAttribute& item);
    /** All or nothing: false, and the player is told, when there is no room. */
    bool give(Hero& hero, const Hollowmere::ItemAttribute* item, int32_t count = 1);
    /** The same for goods that are not fresh. */
    bool stow(Hero& hero, const Goods& goods);
    /** All or nothing: false when there are fewer. */
    bool take(Hero& hero, const Hollowmere::ItemAttribute* item, int32_t count = 1);
    /** What lies in the slot from now on; empty goods empty it. `change` pieces are announced. */
    void put(Hero& hero, size_t unit, int wallet, size_t slot, const Goods& goods,
             int32_t change = 0);
    /** All that lies in them, for a client that loads its hero without asking. */
    void sendPages(Hero& hero);
    /** The later slots move up. */
    Goods remove(Hero& hero, Hollowmere::WalletClassify wallet, size_t slot);

private:
    struct State {
        std::array<Wallet, Hollowmere::Wallet_None> wallets;
        void SerializeXml(XmlNode& node, int load);
    };

    using Changed = std::map<Hollowmere::WalletClassify, Wallet>;

    std::variant<Changed, std::string> tryExchange(const Hero& hero, const ItemChanges& changes);
    void born(Hero& hero) override;
    void describe(const Hero& hero, XmlNode& document) override;
    void next(Hero& hero, Hollowmere::NetPacket_WalletSynchClient& place);
    void sendGoods(Hero& hero, const Wallet& wallet, Hollowmere::NetPacket_WalletSynchClient& page);
    bool order(Hero& hero, std::istream& words);

    OfEachHero<State> of_{*this};
};

} // namespace peers
