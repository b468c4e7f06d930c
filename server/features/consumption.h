#pragma once

#include "server/feature.h"
#include "server/features/awards.h"
#include "server/features/bag.h"

namespace Hollowmere {
class Item_AddValue_Effector;
class Item_Compound_Effector;
} // namespace Hollowmere

namespace peers {

/** What using goods does. */
class Consuming : public Feature {
public:
    using Feature::Feature;

    /** The unit is who eats an elixir; everything else is for all. */
    void use(Hero& hero, const Place& place, size_t unit);
    /** What so many pieces bring that are used as soon as they arrive. Empty for all others, and
     *  while the hero can't use them. */
    Award gainOnArrival(const Hero& hero, const Hollowmere::ItemAttribute& item, int32_t count);

private:
    Award gainOf(const Hero& hero, const Hollowmere::ItemEffector& effect);
    Award valueOf(const Hero& hero, const Hollowmere::Item_AddValue_Effector& effect);
    bool act(Hero& hero, const Hollowmere::ItemEffector& effect);
    void compose(Hero& hero, const Hollowmere::Item_Compound_Effector& piece);
};

} // namespace peers
