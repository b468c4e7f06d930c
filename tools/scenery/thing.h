#pragma once

#include "tools/painting/canvas.h"
#include "tools/painting/noise.h"
#include "tools/scenery/terrain.h"

#include <map>

/** The canvases for a thing. The origin is the middle of its foot; up is negative. */
struct Easel {
    Canvas body; // gets the light of the place
    Canvas glow; // shines by itself
    Chance chance;
};

/** Something that stands on a map. */
struct Thing {
    double width, height; // of the picture, above the foot
    double below = 12;    // of the picture, below the foot
    Spot reach = {};      // blocked area around the foot: half its width and depth
    std::vector<Lamp> lamps = {};
    std::function<void(Easel&)> paint = {};
    bool flat = false;    // flat on the ground, below all figures
    bool written = false; // always has signs, which are not mirrored

    Thing scaled(double scale) const;
};

/** The glow around a flame. */
void shine(Easel& easel, double x, double y, double radius, const Colour& light);

/** The usual materials. */
constexpr Colour wood = 0x7d5a3c, stone = 0x9098a0;

/** Creates a thing by the settings of its entry. */
using ThingMaker = Thing (*)(const Entry& wish);
using Things = std::map<std::string, ThingMaker, std::less<>>;

/** All kinds of things on maps, by name. */
const Things& things();

Things buildings();
Things trees();
Things undergrowth();
Things streets();
Things fires();
Things boats();
Things water();
Things country();
Things graves();
Things theatre();
Things chart();
Things ledges();
Things apparitions();

/** The finished picture, in the light of a place. */
Canvas paintThing(const Thing& thing, const Light& light, uint32_t seed);
