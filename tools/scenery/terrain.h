#pragma once

#include "tools/pictures/canvas.h"
#include "tools/scenery/description.h"

/** A light that stands or hangs over the ground. */
struct Lamp {
    Spot foot;
    double reach;
    Colour colour;
};

/** The ground of a map: strips of material laid over each other, of which people can walk on some.
 *  Painting and walk mask follow from the same strips, so one sees where one can walk. */
class Terrain {
public:
    /** Takes the map's `lay` entries; `wild` names what lies everywhere else. */
    explicit Terrain(const Entry& map);

    bool walkable(Spot point) const;
    /** What stands on the ground: no way leads through. */
    void block(Spot foot, Spot reach);
    void light(const Lamp& lamp) { lamps_.push_back(lamp); }
    void shade(Spot foot, Spot reach) { shadows_.push_back({foot, reach}); }

    /** Paints the ground from the canvas's lower edge up to `top`. */
    void paint(Canvas& canvas, const Light& light, uint32_t seed) const;

private:
    struct Material;
    struct Strip {
        const Material* material;
        std::vector<Spot> line;
        double width; // half of it, measured across a way that leads to the right
        bool square;  // a level rectangle from the first point to the second
        /** How far inside the strip a point lies; negative outside. */
        double depth(Spot point) const;
    };
    struct Oval {
        Spot foot, reach;
    };
    static const Material& material(const Place& place, const std::string& name);

    bool open_; // there is something behind it
    const Material* wild_;
    std::vector<Strip> strips_;
    std::vector<Oval> blocked_, shadows_;
    std::vector<Lamp> lamps_;
};
