#pragma once

#include "server/feature.h"

namespace peers {

/** What lasts for a while and helps a hero in dungeons. */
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

private:
    struct All {
        std::array<State, KindCount> states;
        void SerializeXml(XmlNode& node, int load);
    };

    void write(const Hero& hero, XmlNode& root);

    OfEachHero<All> of_{*this};
};

} // namespace peers
