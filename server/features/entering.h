#pragma once

#include "server/feature.h"

namespace peers {

/** New heroes, and the way of a hero into its client: the hero itself, then what the client asks
 * for page by page: companions, wallets and subjects. */
class Entering : public Feature {
public:
    explicit Entering(World& world);

    /** Null when the wish can't be granted; the player has been told. */
    Hero* create(GameSession& session, const Hollowmere::NetPacket_NewHero& wish);
    /** As it begins. Null when the name is taken, or nobody is like that. */
    Hero* create(const std::string& name, int profession, int sex);
    /** After a login, and after a lost connection: then the pages come without being asked for. */
    void load(GameSession& session, Hero& hero, bool atOnce = false);
    /** The document of one subject anew, after changes that no packet tells. */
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
