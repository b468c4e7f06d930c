#pragma once

#include "tools/pictures/canvas.h"
#include "tools/pictures/noise.h"
#include "tools/scenery/terrain.h"

#include <map>

/** What a thing is painted on. The origin is the middle of its foot; up is negative. */
struct Easel {
    Canvas body; // takes the colour of the hour
    Canvas glow; // shines by itself
    Chance chance;
};

/** Something that stands on a map. */
struct Thing {
    double width, height; // of the picture above the foot
    double below = 12;    // of the picture under the foot
    Spot reach;           // how far it keeps people away, to each side and to front and back
    std::vector<Lamp> lamps = {};
    std::function<void(Easel&)> paint;
    bool flat = false; // lies on the ground, under everybody's feet

    Thing scaled(double scale) const;
};

/** Makes a thing as its entry wishes it. */
using ThingMaker = Thing (*)(const Entry& wish);
using Things = std::map<std::string, ThingMaker, std::less<>>;

void addBuildings(Things& things);
void addPlants(Things& things);
void addFurniture(Things& things);
void addRelics(Things& things);
void addCountry(Things& things);
const Things& things();

/** The finished picture in the light of a place. */
Canvas paintThing(const Thing& thing, const Light& light, uint32_t seed);
