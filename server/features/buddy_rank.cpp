#include "Classes/rules/buddy_rank_rules.h"
#include "server/feature.h"

namespace peers {

namespace {

/** The rank of a hero as a leader of companions. */
class BuddyRank : public Feature {
public:
    using Feature::Feature;

private:
    void strengthen(const Hero& hero, size_t, Hollowmere::BattleData& sum) override {
        sum += Hollowmere::BuddyRankStatistics(hero.value(Value_BuddyRank));
    }
};

} // namespace

std::unique_ptr<Feature> make_buddy_rank(World& world) {
    return std::make_unique<BuddyRank>(world);
}

} // namespace peers
