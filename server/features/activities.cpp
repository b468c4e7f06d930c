/*
 * Keeps one daily count for each hero and activity, and passes each counted action on to the
 * world's features.
 */
#include "server/features/activities.h"

namespace peers {

void Activities::count(Hero& hero, Activity activity, int32_t times, const _GUID& what) {
    if (times <= 0) return;
    int32_t& today = of_[hero].times[size_t(activity)];
    // Stops at INT32_MAX instead of overflowing: with 2 left, 5 more add just 2.
    today += std::min(times, INT32_MAX - today);
    world.noteChange();
    for (const auto& [name, feature] : world.features()) feature->did(hero, activity, times, what);
}

int32_t Activities::today(const Hero& hero, Activity activity) {
    return of_[hero].times[size_t(activity)];
}

std::unique_ptr<Feature> make_activities(World& world) {
    return std::make_unique<Activities>(world);
}

} // namespace peers
