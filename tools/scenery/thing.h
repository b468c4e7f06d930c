#pragma once

#include "tools/painting/canvas.h"
#include "tools/painting/noise.h"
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

/** Light around something that burns. */
void shine(Easel& easel, double x, double y, double radius, const Colour& light);

/** What most things are made of. */
constexpr Colour wood = 0x7d5a3c, stone = 0x9098a0;

/** Makes a thing as its entry wishes it. */
using ThingMaker = Thing (*)(const Entry& wish);
using Things = std::map<std::string, ThingMaker, std::less<>>;

/** All things that can stand on a map. */
const Things& things();

Things buildings();
Things trees();
Things undergrowth();
Things streets();
Things fires();
Things water();
Things country();
Things graves();
Things theatre();
Things chart();

/** The finished picture in the light of a place. */
Canvas paintThing(const Thing& thing, const Light& light, uint32_t seed);
