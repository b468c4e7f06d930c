#pragma once

#include "server/feature.h"
#include "server/skill_effects.h"

namespace peers {

/** The upgrades of its skill that a hero has learned: one for each of eight slots, as rows of the
 *  table. Scrolls unlock more of them. */
class Skills : public Feature {
public:
    static constexpr uint8_t kNone = 255;

    explicit Skills(World& world);

    /** Returns false when it is already unlocked, or can't be. */
    bool unlock(const Hero& hero, uint8_t skill);
    bool isUnlocked(const Hero& hero, uint8_t skill) { return of_[hero].isUnlocked(skill); }
    /** Called when the ghost fire has a new level. Unlocks the next skill; the kinds take turns. */
    void unlockNext(Hero& hero);
    /** The hero's skill with all learned upgrades. */
    Skill skillOf(const Hero& hero);

private:
    struct State {
        std::array<uint8_t, 8> learned;
        std::array<uint32_t, 2> unlocked{}; // one bit for each skill
        State();
        bool isUnlocked(uint32_t skill) const {
            return skill < 64 && (unlocked[skill / 32] >> skill % 32 & 1);
        }
        bool unlock(uint32_t skill);
        void SerializeXml(XmlNode& node, int load);
    };

    void write(const Hero& hero, XmlNode& root);
    void change(Hero& hero, Hollowmere::NetPacket_IntInt& request);

    OfEachHero<State> of_{*this};
};

} // namespace peers
