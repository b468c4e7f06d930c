#pragma once

#include "tools/painting/canvas.h"
#include "tools/scenery/lighting.h"

/** The ground of a map: strips of material laid over each other, of which people can walk on some.
 *  Painting and walk mask follow from the same strips, so one sees where one can walk. */
class Terrain {
public:
    /** Takes the map's `lay` entries; `wild` names what lies everywhere else. */
    explicit Terrain(const Entry& map);

    bool walkable(Spot point) const;
    /** What stands on the ground: no way leads through, and it throws a shadow. */
    void stand(Spot foot, Spot reach) { standing_.push_back({foot, reach}); }
    void light(const Lamp& lamp) { lamps_.push_back(lamp); }

    /** Paints the ground, whose lower edge is the canvas's. */
    void paint(Canvas& canvas, const Light& light) const;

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
    /** One spot of the ground before light falls on it. */
    struct Ground {
        Colour colour;
        const Material* material;
    };
    static const Material& material(const Place& place, const std::string& name);
    Ground groundAt(Spot point, double far) const;
    /** The wall that carries a raised strip, as far as it shows there. */
    bool paintFace(Ground& ground, const Strip& strip, Spot point) const;
    void paintStrip(Ground& ground, const Strip& strip, Spot point, double depth) const;

    bool open_; // there is something behind it
    const Material* wild_;
    std::vector<Strip> strips_;
    std::vector<Oval> standing_;
    std::vector<Lamp> lamps_;
};
