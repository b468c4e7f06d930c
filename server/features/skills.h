#pragma once

#include "server/feature.h"
#include "server/skill_effects.h"

namespace peers {

/** The upgrades of its skill that a hero has learned: one for each of eight slots, by their rows in
 *  the table. Scrolls unlock more of them. */
class Skills : public Feature {
public:
    static constexpr uint8_t kNone = 255;

    explicit Skills(World& world);

    /** False when it was, or can't be. */
    bool unlock(const Hero& hero, uint8_t skill);
    /** A stronger ghost fire reads further: the first secret that isn't unlocked, of all kinds in
     *  turn. */
    void unlockNext(Hero& hero);
    /** The hero's own skill, with all that was learned. */
    Skill skillOf(const Hero& hero);

private:
    struct State {
        std::array<uint8_t, 8> learned;
        std::array<uint32_t, 2> unlocked{0x43043, 0x410}; // bits
        State() { learned.fill(kNone); }
        bool isUnlocked(uint32_t skill) const {
            return skill < 64 && (unlocked[skill / 32] >> skill % 32 & 1);
        }
        void SerializeXml(XmlNode& node, int load);
    };

    void write(const Hero& hero, XmlNode& root);
    void change(Hero& hero, Hollowmere::NetPacket_IntInt& request);

    OfEachHero<State> of_{*this};
};

} // namespace peers
