#pragma once

#include "server/feature.h"

namespace peers {

/** The heroes without a player, from db/residents.xml. They are normal heroes who are never online:
 *  features find them in `world.heroes()`. */
class Residents : public Feature {
public:
    explicit Residents(World& theWorld) : Feature(theWorld) {
        Feature::order("dressed", &Residents::order);
    }

    /** Gives the unit all equipment of that profession, forged `forged` times. */
    void dress(Hero& hero, size_t unit, int32_t profession, uint32_t forged);

private:
    void begin() override;
    void settle(XmlNode& row);
    bool order(Hero& hero, std::istream& words);

    std::map<int32_t, std::vector<_GUID>> outfits_; // by profession
};

} // namespace peers
