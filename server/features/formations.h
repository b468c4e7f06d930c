#pragma once

#include "Classes/rules/formations_rules.h"
#include "server/feature.h"

namespace peers {

/** How a hero and its companions stand in a battle. The hero is in every formation, each companion
 * at most once. */
class Formations : public Feature {
public:
    static constexpr size_t kSlots = Hollowmere::FormationRules::kSlots;
    static constexpr uint32_t kNobody = UINT32_MAX, kHero = 0; // in place of a companion's record

    struct Formation {
        uint32_t id = 0;
        std::array<uint32_t, kSlots> slots; // the ID of the companion's record
        Formation() { slots.fill(kNobody); }
        void SerializeXml(XmlNode& node, int load);
    };

    explicit Formations(World& world);

    /** The one that is used; null without any. */
    const Formation* current(const Hero& hero);
    /** In the order in which the client has them. */
    const std::vector<Formation>& learned(const Hero& hero) { return of_[hero].learned; }
    /** False when it is known already. */
    bool learn(Hero& hero, const Hollowmere::FormationIntensifyAttribute& formation);
    /** Uses the formation from now on, with the hero and as many companions as have room. */
    void lineUp(Hero& hero, const Hollowmere::FormationIntensifyAttribute& formation);
    /** That companion stands in none of them any more. */
    void leaveAll(Hero& hero, uint32_t buddyId);

private:
    struct State {
        uint32_t current = 0;
        std::vector<Formation> learned;
        void SerializeXml(XmlNode& node, int load);
    };

    void born(Hero& hero) override;
    void write(const Hero& hero, XmlNode& root);
    void choose(Hero& hero, Hollowmere::NetPacket_Int& formation);
    void join(Hero& hero, Hollowmere::NetPacket_IntInt& place);
    void leave(Hero& hero, Hollowmere::NetPacket_IntInt& place);
    Formation* find(const Hero& hero, int32_t id);
    bool order(Hero& hero, std::istream& words);

    OfEachHero<State> of_{*this};
};

} // namespace peers
