#pragma once

#include "server/feature.h"

namespace peers {

struct Award;

/** Temporary states that help a hero in dungeons. Some goods give them. */
class HeroStates : public Feature {
public:
    enum Kind { SavesStamina = 0, MoreExperience = 1, KindCount = 8 };

    struct State {
        int32_t value = 0;  // points or battles left; 0: not active
        uint64_t until = 0; // end, in seconds since 1970; 0: no end
    };

    explicit HeroStates(World& world);

    const State& get(const Hero& hero, Kind kind) { return of_[hero].states[kind]; }
    void set(Hero& hero, Kind kind, int32_t value, uint64_t until = 0);

    /** Called when the hero has used one of these goods. */
    void consumed(Hero& hero, const Hollowmere::ItemAttribute& item);
    /** The stamina that a fight costs; `usual` is the price without a state. */
    int32_t staminaPrice(const Hero& hero, int32_t usual);
    void payStamina(Hero& hero, int32_t usual);
    /** Increases the experience of a fight, and counts the battle. */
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
