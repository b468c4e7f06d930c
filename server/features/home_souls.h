#pragma once

#include "Classes/rules/home_souls_rules.h"
#include "server/features/home.h"

#include <optional>

namespace peers {

/** The soul house at home: points of sky souls, levels of earth souls, and the reels that win life
 *  souls. */
class SoulHouse : public Feature, public HomeActivity {
public:
    explicit SoulHouse(World& world);

private:
    Home& home() const { return world.get<Home>(); }
    /** If the function is closed, tells the player. */
    bool isOpen(Hero& hero, Hollowmere::HomeFuncClassify function);
    bool actAtHome(Hero& hero, Hollowmere::HomeFuncEvent what, int32_t how) override;
    void strengthen(const Hero& hero, size_t unit, Hollowmere::BattleData& sum) override;
    void born(Hero& hero) override;
    void nextDay(Hero& hero) override;

    void openSkyPoint(Hero& hero);
    void buyEarthSouls(Hero& hero, int32_t offer);
    void raiseEarthLevel(Hero& hero);

    /** No value for an invalid unit. */
    std::optional<_GUID> identify(const Hero& hero, size_t unit) const;
    void raiseLifeLevel(Hero& hero, size_t unit);
    void setFreePulls(Hero& hero, int32_t count);
    /** Pays for the pulls and returns their number; 0 when that is impossible. */
    int32_t pay(Hero& hero, bool ingots, int32_t pulls);
    void pull(Hero& hero, uint32_t how);
    /** The last turn raises one of the seven souls of the unit. */
    void teach(Hero& hero, size_t unit, Hollowmere::LifeSoulPull turn, int32_t pulls);
    Hollowmere::LifeSoulPull turn();

    bool orderSouls(Hero& hero, std::istream& words);
    bool orderReels(Hero& hero, std::istream& words);

    int ordered_ = -1; // the result of all turns that a journey has ordered
};

} // namespace peers
