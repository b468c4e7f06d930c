#pragma once

#include "Classes/rules/formations_rules.h"
#include "server/feature.h"

#include <span>

namespace peers {

/** The formations of a hero and its companions. Each formation contains the hero, and each
 *  companion at most once. */
class Formations : public Feature {
public:
    static constexpr size_t kSlots = Hollowmere::FormationRules::kSlots;
    static constexpr uint32_t kNobody = UINT32_MAX, kHero = 0; // in place of a companion's record

    struct Formation {
        uint32_t id = 0;
        std::array<uint32_t, kSlots> slots; // IDs of the companions' records
        Formation() { slots.fill(kNobody); }
        void SerializeXml(XmlNode& node, int load);
    };

    explicit Formations(World& world);

    /** The formation in use; null when there is none. */
    const Formation* current(const Hero& hero);
    /** In the same order as in the client. */
    const std::vector<Formation>& learned(const Hero& hero) { return of_[hero].learned; }
    /** Returns false when the hero knows it already. */
    bool learn(Hero& hero, const Hollowmere::FormationIntensifyAttribute& formation);
    /** Starts to use the formation, with the hero and as many companions as have room. */
    void lineUp(Hero& hero, const Hollowmere::FormationIntensifyAttribute& formation);
    /** Removes the companion from all formations. */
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
    /** Places those who are not in the formation yet, in this order, as long as there is room. */
    void fill(Hero& hero, const Formation& formation, std::span<const uint32_t> buddies);
    void join(Hero& hero, Hollowmere::NetPacket_IntInt& place);
    void leave(Hero& hero, Hollowmere::NetPacket_IntInt& place);
    Formation* find(const Hero& hero, int32_t id);
    bool order(Hero& hero, std::istream& words);

    OfEachHero<State> of_{*this};
};

} // namespace peers
