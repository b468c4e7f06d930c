#pragma once

#include "server/feature.h"

namespace peers {

/** The fight power of a hero and its formation as one number. The client shows it and its
 *  changes. */
class Powers : public Feature {
public:
    using Feature::Feature;

    /** The present power of any hero. */
    int32_t of(const Hero& hero);
    /** If the power has changed, tells the player. */
    void update(Hero& hero);

private:
    void tick() override;
    void arriving(Hero& hero) override { update(hero); }
};

} // namespace peers
