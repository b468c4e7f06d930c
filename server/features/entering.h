#pragma once

#include "server/feature.h"

namespace peers {

/** Creates heroes, and sends them to their clients: first the hero itself, then the pages that the
 *  client requests: companions, wallets and subjects. */
class Entering : public Feature {
public:
    explicit Entering(World& world);

    /** Null when that is impossible; then the player was told why. */
    Hero* create(GameSession& session, const Hollowmere::NetPacket_NewHero& wish);
    /** A hero in its initial state. Null when the name is taken, or the tables lack such heroes. */
    Hero* create(const std::string& name, int profession, int sex);
    /** Sends the hero to its client. With `atOnce`, after a lost connection, all pages follow
     *  without requests. */
    void load(GameSession& session, Hero& hero, bool atOnce = false);
    /** Sends the document of one subject again, after changes that no packet contains. */
    void sendSubject(Hero& hero, const std::string& name);

private:
    pyx_singlebyte::XString writeSubject(const Hero& hero, const std::string& name);
    void sendPages(Hero& hero);
    void nextSubject(Hero& hero, Hollowmere::NetPacket_Int& page);
    void finish(GameSession& session, Hollowmere::NetPacket_Null&);
    bool setLevel(Hero& hero, std::istream& words);
    bool addMoney(Hero& hero, std::istream& words);
    bool setValue(Hero& hero, std::istream& words);
};

} // namespace peers
