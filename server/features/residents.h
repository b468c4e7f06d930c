#pragma once

#include "server/feature.h"

namespace peers {

/** The other heroes of the world, by db/residents.xml. They are heroes like all others who are
 * never online: whoever wants them takes `world.heroes()`. */
class Residents : public Feature {
public:
    explicit Residents(World& theWorld) : Feature(theWorld) {
        Feature::order("dressed", &Residents::order);
    }

    /** Everything for that profession, forged so many times. */
    void dress(Hero& hero, size_t unit, int32_t profession, uint32_t forged);

private:
    void begin() override;
    void settle(XmlNode& row);
    bool order(Hero& hero, std::istream& words);

    std::map<int32_t, std::vector<_GUID>> outfits_; // by profession
};

} // namespace peers
