/*
 * Sums the combat values of the units in a hero's formation and, on arrival and at each tick,
 * stores a changed result in Value_Power for heroes in the world.
 */
#include "server/features/powers.h"

#include "Classes/rules/combat_value.h"
#include "server/features/companions.h"
#include "server/features/fights.h"
#include "server/features/wallets.h"

using namespace Hollowmere;

namespace peers {

int32_t Powers::of(const Hero& hero) {
    int32_t power = 0;
    for (const auto& [slot, unit] : world.get<Fights>().placesOf(hero)) {
        const Companion* companion = world.get<Companions>().find(hero, unit);
        // A unit for which no companion is found counts with the hero's own profession.
        const int32_t profession =
            companion ? companion->record()->Profession : int32_t(hero.profession);
        power += CombatValue_SelfValue(profession == Profession_GhostFlame,
                                       world.get<Wallets>().statistics(hero, unit));
    }
    return power;
}

void Powers::update(Hero& hero) {
    const int32_t power = of(hero);
    // Each tick comes here, so an unchanged power is not set again.
    if (power != hero.value(Value_Power)) hero.setValue(Value_Power, power);
}

void Powers::tick() {
    for (const auto& hero : world.heroes())
        if (hero->inWorld()) update(*hero);
}

std::unique_ptr<Feature> make_powers(World& world) {
    return std::make_unique<Powers>(world);
}

} // namespace peers
