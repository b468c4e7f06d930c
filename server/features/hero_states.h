#pragma once

#include "server/feature.h"

namespace peers {

struct Award;

/** What lasts for a while and helps a hero in dungeons. Some goods bring it. */
class HeroStates : public Feature {
public:
    enum Kind { SavesStamina = 0, MoreExperience = 1, KindCount = 8 };

    struct State {
        int32_t value = 0;  // points or battles left; 0: not there
        uint64_t until = 0; // seconds since 1970; 0: no end
    };

    explicit HeroStates(World& world);

    const State& get(const Hero& hero, Kind kind) { return of_[hero].states[kind]; }
    void set(Hero& hero, Kind kind, int32_t value, uint64_t until = 0);

    /** The hero has used up one of these goods. */
    void consumed(Hero& hero, const Hollowmere::ItemAttribute& item);
    /** What a fight takes from the hero whose usual price is that. */
    int32_t staminaPrice(const Hero& hero, int32_t usual);
    void payStamina(Hero& hero, int32_t usual);
    /** Adds to what a fight has taught, and counts it. */
    void teachMore(Hero& hero, Award& victory);

private:
    struct All {
        std::array<State, KindCount> states;
        void SerializeXml(XmlNode& node, int load);
    };

    void tick() override;
    void write(const Hero& hero, XmlNode& root);

    OfEachHero<All> of_{*this};
};

} // namespace peers
