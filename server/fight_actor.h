#pragma once

#include "server/fight.h"

#include <vector>

namespace peers {

/** A fighter while the battle is computed. */
struct Actor {
    struct Point {
        int x = 0, y = 0;
        bool operator==(const Point&) const = default;
    };
    /** A change of a statistic for some turns. */
    struct State {
        Hollowmere::BattleDataClassify kind;
        Hollowmere::BattleData::Pair change;
        int turns;
        /** As the record tells it. */
        uint8_t sign() const;
    };

    const Fighter* fighter;
    uint8_t number; // number in the record
    uint8_t side;
    Point home{}, at{};
    int maximumLife = 0, life = 0;
    int action = 0, anger = 0;
    Skill skill{};
    bool commands = false;  // the skill is being cast
    bool rests = false;     // after a skill
    int busy = 0;           // steps until its attack ends
    bool withdraws = false; // after its blow: it has struck somebody who fights from afar
    int awaits = 0;         // steps until a blow against it has landed; it does not run away
    bool runs = false;      // the viewer sees it run on until its next action
    int pace = 100;         // per cent
    std::vector<State> states{};

    /** A statistic with all that changes it now. */
    int get(Hollowmere::BattleDataClassify kind) const;
    bool usesMagic() const;
    int attack() const;
    bool near() const { return get(Hollowmere::BattleData_FireRange) < 2; }
    int speed() const;
};

bool isLeader(const Fighter& fighter);

} // namespace peers
