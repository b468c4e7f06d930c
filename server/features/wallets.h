#pragma once

#include "server/feature.h"
#include "server/wallet.h"

#include <variant>

namespace peers {

/** All goods of a hero and its companions. Changes made here are sent to the client. */
class Wallets : public Feature {
public:
    explicit Wallets(World& world);

    /** A hero's wallet, or the worn goods of a companion; unit 0 is the hero. */
    Wallet* find(const Hero& hero, size_t unit, int wallet);
    Wallet& of(const Hero& hero, Hollowmere::WalletClassify wallet);

    /** The statistics of a unit in a fight: those of its record, goods and level. */
    Hollowmere::BattleData statistics(const Hero& hero, size_t unit);

    using ItemChanges = std::vector<std::pair<uint32_t, int32_t>>; // by the IDs of the records

    /** The reason why the changes are impossible: an item is missing, or there is no room. Else
     *  empty. */
    std::string objection(const Hero& hero, const ItemChanges& changes);
    /** Applies all changes, or none and returns false. */
    bool exchange(Hero& hero, const ItemChanges& changes);

    int32_t count(const Hero& hero, const Hollowmere::ItemAttribute& item);
    /** Gives all pieces or none: if there is no room, tells the player and returns false. */
    bool give(Hero& hero, const Hollowmere::ItemAttribute* item, int32_t count = 1);
    /** The same for goods with improvements. */
    bool stow(Hero& hero, const Goods& goods);
    /** Takes all pieces or none: returns false when there are fewer. */
    bool take(Hero& hero, const Hollowmere::ItemAttribute* item, int32_t count = 1);
    /** Replaces the contents of a slot. The client shows a gain of `change` pieces. */
    void put(Hero& hero, size_t unit, int wallet, size_t slot, const Goods& goods,
             int32_t change = 0);
    /** Sends all goods, without waiting for the client's requests. */
    void sendPages(Hero& hero);
    /** The following slots move up. */
    Goods remove(Hero& hero, Hollowmere::WalletClassify wallet, size_t slot);

private:
    struct State {
        std::array<Wallet, Hollowmere::Wallet_None> wallets;
        void SerializeXml(XmlNode& node, int load);
    };

    using Changed = std::map<Hollowmere::WalletClassify, Wallet>;

    std::variant<Changed, std::string> tryExchange(const Hero& hero, const ItemChanges& changes);
    void begin() override;
    void born(Hero& hero) override;
    void describe(const Hero& hero, XmlNode& document) override;
    void next(Hero& hero, Hollowmere::NetPacket_WalletSynchClient& place);
    void sendGoods(Hero& hero, const Wallet& wallet, Hollowmere::NetPacket_WalletSynchClient& page);
    bool order(Hero& hero, std::istream& words);

    OfEachHero<State> of_{*this};
};

} // namespace peers
