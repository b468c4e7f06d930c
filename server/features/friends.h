#pragma once

#include "Classes/rules/friends_entry.h"
#include "server/feature.h"

namespace peers {

/** The friends and the black list of each hero. Adding somebody to either list needs no consent. */
class Society : public Feature {
public:
    explicit Society(World& world);

    bool isFriend(const Hero& hero, const Hero& other) { return has(hero, other, true); }
    bool blocks(const Hero& hero, const Hero& other) { return has(hero, other, false); }
    /** Sends all changes of the players on the hero's lists. */
    void renew(const Hero& hero);

private:
    struct Known {
        std::string name;
        bool isFriend = false;
        Hollowmere::SocietyAttribute told; // the state that the client has

        void SerializeXml(XmlNode& node, int load) {
            keep(node, load, "name", name);
            keep(node, load, "friend", isFriend);
        }
    };
    struct State {
        std::vector<Known> known;
        void SerializeXml(XmlNode& node, int load) { keepEach(node, load, "known", known); }
    };

    void arriving(Hero& hero) override;
    void tick() override;
    void write(const Hero& hero, XmlNode& root);

    void befriend(Hero& hero, Hollowmere::NetPacket_String& name) { add(hero, name, true); }
    void block(Hero& hero, Hollowmere::NetPacket_String& name) { add(hero, name, false); }
    void add(Hero& hero, const Hollowmere::NetPacket_String& name, bool asFriend);
    void remove(Hero& hero, Hollowmere::NetPacket_String& name);
    bool has(const Hero& hero, const Hero& other, bool asFriend);
    Hollowmere::SocietyAttribute look(const Known& known) const;
    void tell(const Hero& hero, Known& known);

    OfEachHero<State> of_{*this};
};

} // namespace peers
