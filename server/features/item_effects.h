#pragma once

#include "server/feature.h"
#include "server/features/awards.h"
#include "server/features/bag.h"

namespace Hollowmere {
class Item_AddValue_Effector;
class Item_Compound_Effector;
} // namespace Hollowmere

namespace peers {

/** The effects of using goods. */
class Consuming : public Feature {
public:
    using Feature::Feature;

    /** `unit` eats an elixir; all other goods are used for the whole team. */
    void use(Hero& hero, const Place& place, size_t unit);
    /** The effect of goods that are used as soon as they arrive. Empty for all others, and while
     *  the hero can't use them. */
    Award gainOnArrival(const Hero& hero, const Hollowmere::ItemAttribute& item, int32_t count);
    /** What the goods add if that is only money or stamina; otherwise empty. */
    Award moneyOrStamina(const Hero& hero, const Hollowmere::ItemAttribute& item, int32_t count);

private:
    Award gainOf(const Hero& hero, const Hollowmere::ItemEffector& effect);
    Award valueOf(const Hero& hero, const Hollowmere::Item_AddValue_Effector& effect);
    Award valueOf(const Hero& hero, const Hollowmere::Item_AddValue_Effector& effect,
                  int32_t count);
    bool act(Hero& hero, const Hollowmere::ItemEffector& effect);
    void compose(Hero& hero, const Hollowmere::Item_Compound_Effector& piece);
};

} // namespace peers
