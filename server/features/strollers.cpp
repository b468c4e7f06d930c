#include "server/features/home.h"
#include "server/features/walking.h"
#include "server/map_file.h"

#include <algorithm>
#include <cstdlib>
#include <random>

using namespace Hollowmere;

namespace peers {

namespace {

constexpr int32_t kLeastLevel = 10; // newcomers have the first town for themselves

/** Residents walk through the towns in which there are players: from one character to the next,
 *  where they stay for a while. */
class Strollers : public Feature {
public:
    explicit Strollers(World& theWorld) : Feature(theWorld) {
        order("strollers", &Strollers::setMany);
    }

private:
    using Place = std::pair<int32_t, int32_t>;
    struct Stroller {
        Hero* hero;
        Place place;
        size_t rests; // seconds
    };
    struct Town {
        std::vector<Place> places;
        std::vector<Place> players; // where they stand
        std::vector<Stroller> strollers;
    };

    void begin() override { chance_.seed(uint32_t(world.now())); }

    void tick() override {
        for (auto& [scene, town] : towns_) town.players.clear();
        std::map<std::string, int32_t> visited; // the highest level of the players in each town
        for (const auto& hero : world.heroes()) {
            const MapFile* map = hero->inWorld() ? world.findMap(hero->scene) : nullptr;
            if (!map || !map->isTown || hero->level() < kLeastLevel) continue;
            visited[hero->scene] = std::max(visited[hero->scene], hero->level());
            if (!towns_.contains(hero->scene))
                towns_[hero->scene].places = map->placesBesideUnits();
            towns_[hero->scene].players.emplace_back(hero->x, hero->y);
        }
        for (auto& [scene, town] : towns_) {
            const auto level = visited.find(scene);
            if (level == visited.end())
                empty(town);
            else if (town.strollers.empty())
                fill(scene, town, level->second);
            else
                walk(town);
        }
    }

    void empty(Town& town) {
        for (const Stroller& stroller : town.strollers) world.get<Walking>().vanish(*stroller.hero);
        town.strollers.clear();
    }

    /** Different residents of similar level come each time. */
    void fill(const std::string& scene, Town& town, int32_t level) {
        constexpr size_t kAlike = 15;
        std::vector<Hero*> others = world.get<Home>().residents();
        std::erase_if(others,
                      [this](const Hero* one) { return world.get<Walking>().isSeen(*one); });
        std::ranges::stable_sort(
            others, {}, [level](const Hero* other) { return std::abs(other->level() - level); });
        others.resize(std::min(others.size(), kAlike));
        std::ranges::shuffle(others, chance_);
        for (Hero* other : others) {
            const Place* place = town.strollers.size() < many_ ? freePlace(town) : nullptr;
            if (!place) return;
            town.strollers.push_back({other, *place, rest()});
            world.get<Walking>().appear(*other, scene, place->first, place->second);
        }
    }

    void walk(Town& town) {
        for (Stroller& stroller : town.strollers) {
            // He makes room at once for a player, whom he would cover.
            if (!isNearPlayer(town, stroller.place) && stroller.rests-- > 0) continue;
            stroller.rests = rest();
            const Place* place = freePlace(town);
            if (!place) continue;
            stroller.place = *place;
            world.get<Walking>().stroll(*stroller.hero, place->first, place->second);
        }
    }

    /** "strollers 0": nobody comes any more. */
    bool setMany(Hero&, std::istream& words) {
        if (!(words >> many_)) return false;
        for (auto& [scene, town] : towns_) empty(town);
        return true;
    }

    static bool isNearPlayer(const Town& town, const Place& place) {
        constexpr int32_t kApart = 120;
        return std::ranges::any_of(town.players, [&](const Place& player) {
            return std::abs(player.first - place.first) < kApart;
        });
    }

    /** Nobody walks into a player, whose name would be unreadable. */
    const Place* freePlace(const Town& town) {
        std::vector<const Place*> free;
        for (const Place& place : town.places)
            if (std::ranges::find(town.strollers, place, &Stroller::place) ==
                    town.strollers.end() &&
                !isNearPlayer(town, place))
                free.push_back(&place);
        return free.empty() ? nullptr : free[draw(free.size())];
    }

    size_t rest() {
        constexpr size_t kLeast = 12, kMost = 45;
        return kLeast + draw(kMost - kLeast);
    }
    size_t draw(size_t end) { return std::uniform_int_distribution<size_t>(0, end - 1)(chance_); }

    size_t many_ = 5;                   // in each town
    std::map<std::string, Town> towns_; // by scene
    std::minstd_rand chance_;           // not the common one: strollers must not decide fights
};

} // namespace

std::unique_ptr<Feature> make_strollers(World& world) {
    return std::make_unique<Strollers>(world);
}

} // namespace peers
