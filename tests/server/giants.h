#pragma once

#include "server/feature.h"

namespace peers {

// Makes every player so strong that luck decides no battle.
struct Giants : Feature {
    using Feature::Feature;
    void strengthen(const Hero&, size_t, Hollowmere::BattleData& sum) override {
        using namespace Hollowmere;
        for (const auto kind : {BattleData_MaxLife, BattleData_PhysicDamage, BattleData_MagicDamage,
                                BattleData_PhysicDefence, BattleData_MagicDefence})
            sum.Add(kind, {1'000'000});
    }
};

/** The same for a single hero. */
struct Favourite : Giants {
    using Giants::Giants;
    void strengthen(const Hero& hero, size_t unit, Hollowmere::BattleData& sum) override {
        if (hero.name == "甲") Giants::strengthen(hero, unit, sum);
    }
};

} // namespace peers
