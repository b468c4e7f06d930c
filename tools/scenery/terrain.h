#pragma once

#include "tools/painting/canvas.h"
#include "tools/scenery/lighting.h"

/** The ground of a map: overlapping strips of material, some of which can be walked on. The picture
 *  and the walk mask are made from the same strips, so they always match. */
class Terrain {
public:
    /** Reads the map's `lay` entries; `wild` names the material everywhere else. */
    explicit Terrain(const Entry& map);

    bool walkable(Spot point) const;
    /** The same, but false on the sides of terraces, which cover the ground before them. */
    bool carries(Spot point) const;
    /** Whether water is seen there, and not the wall of a path. */
    bool isWater(Spot point) const;
    /** Adds the base of a thing, which can't be walked on and gets a shadow. */
    void stand(Spot foot, Spot reach) { standing_.push_back({foot, reach}); }
    void light(const Lamp& lamp) { lamps_.push_back(lamp); }

    /** Paints the ground, aligned with the lower edge of the canvas, which has `fine` pixels for
     *  each unit of the map and begins `aside` units left of it. */
    void paint(Canvas& canvas, const Light& light, double fine, double aside) const;

private:
    struct Material;
    struct Strip {
        const Material* material;
        std::vector<Spot> line;
        double width; // half the width, for a strip that runs horizontally
        bool square;  // an axis-aligned rectangle between the two points
        double rise;  // how high it lies above the ground before it; 0 for the usual height
        bool bridge;  // its planks lie across the way of those who walk to the left or right
        /** The distance from a point inside the strip to its edge; negative outside. */
        double depth(Spot point) const;
        /** The same for the edge that is seen: natural ground has an uneven one. */
        double edge(Spot point) const;
        static constexpr double kUneven = 22; // from its innermost to its outermost points
        /** How far above a point outside the strip its edge is seen; `reach` or more if there is
         *  none so near. */
        double above(Spot point, double reach) const;
        /** Whether the stone that covers this point is missing at the side; `grain` is the point of
         *  the pattern. */
        bool lacksStone(Spot point, Spot grain) const;
    };
    /** A point of the ground, without light. */
    struct Ground {
        Colour colour;
        const Material* material;
        double relief = 1;  // brightness of the side that is seen of its hills
        double puddle = -1; // above 0 in a puddle, a little below it at its edge
        bool steep = false; // the side of a terrace, on which nothing lies
    };
    static const Material& material(const Place& place, const std::string& name);
    /** What is seen at a point of the picture. */
    Ground groundAt(Spot seen, double far) const;
    /** The side of a terrace: soil with stones and roots, below grass that hangs over its edge. The
     *  point's y tells how far it is below the edge. */
    static Colour bank(const Material& own, Spot point, double height);
    /** Paints the visible part of the wall below a raised strip, and its shadow at the foot. */
    bool paintFace(Ground& ground, const Strip& strip, Spot point) const;
    /** The posts at the front of piers, with their reflections. */
    void paintPosts(Canvas& canvas, const Light& light, double fine, double aside) const;
    /** The stones of the samsara tower, one for each cell. */
    void paintCells(Ground& ground, const Strip& strip, Spot point) const;
    void paintStrip(Ground& ground, const Strip& strip, Spot point, Spot grain) const;

    bool open_;    // a background is visible behind the ground
    bool fought_;  // fighters stand in its middle: see battleground.h
    bool dry_;     // below a roof, without puddles
    double wet_;   // after rain, with more of them
    double width_; // of the map
    const Material* wild_;
    std::vector<Strip> strips_;
    std::vector<Oval> standing_;
    std::vector<Lamp> lamps_;
};
