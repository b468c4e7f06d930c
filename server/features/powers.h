#pragma once

#include "server/feature.h"

namespace peers {

/** How strong a hero and those who fight beside it are, in one number. The client shows it, and each
 *  change of it. */
class Powers : public Feature {
public:
    using Feature::Feature;

    /** Of anybody, as it is now. */
    int32_t of(const Hero& hero);
    /** Tells the player if it has changed. */
    void update(Hero& hero);

private:
    void tick() override;
};

} // namespace peers
