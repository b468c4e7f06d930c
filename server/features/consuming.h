/*
 * Declares the feature that carries out the effects of goods: use() is the entry, and the private
 * methods return whether their effect took place.
 */
#pragma once

#include "server/feature.h"
#include "server/features/bag.h"

namespace Hollowmere {
class Item_AddValue_Effector;
class Item_Compound_Effector;
class Item_Drop_Effector;
} // namespace Hollowmere

namespace peers {

/** What using goods does. */
class Consuming : public Feature {
public:
    using Feature::Feature;

    // The place must hold an item, as its effector is read at once.
    void use(Hero& hero, const Place& place);

private:
    // Calls itself for the parts of a combined effect.
    bool apply(Hero& hero, const Hollowmere::ItemEffector& effect);
    bool add(Hero& hero, const Hollowmere::Item_AddValue_Effector& effect);
    bool open(Hero& hero, const Hollowmere::Item_Drop_Effector& box);
    bool compose(Hero& hero, const Hollowmere::Item_Compound_Effector& piece);
};

} // namespace peers
