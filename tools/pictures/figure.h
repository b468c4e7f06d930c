#pragma once

#include "tools/painting/canvas.h"

enum class Surface { hard, hair, cloth };

/** One piece of clothing, hair or armour of a half-length portrait on a field of 400 by 560. */
struct Layer {
    Surface surface;
    Colour colour;
    const char* shape;
    double thickness = 0; // of the stroke; 0 fills the shape
    bool twice = false;   // mirrored at the upright middle line
};

struct Figure {
    const char* name;
    bool female;
    Colour aura, hair, eyes;
    Colour robe, sleeve, trim, sash;
    std::vector<Layer> behind; // weapon and hair behind the body
    std::vector<Layer> armour; // what is worn over the robe
    std::vector<Layer> front;  // hair and jewels over the face
    Colour skin = 0xf3d3bb;
};

/** The professions of the player, male and female. */
const std::vector<Figure>& heroes();
/** Spirits and people of the valley. */
const std::vector<Figure>& companions();

/** Paints the figure in the pen's coordinates. */
void paintFigure(Canvas& canvas, const Figure& figure);
