#pragma once

#include "tools/painting/canvas.h"

#include <string>
#include <vector>

/** What a piece is made of decides how light falls on it. */
enum class Matter { cloth, skin, hair, metal, fur, scales, wood };

/** The matter that the name of a colour stands for. */
Matter matterOf(const std::string& colour);

/** The ink around a piece: a deep tone of its own colour. */
Colour inkOf(const Colour& colour);

/** A figure while it is painted from its rearmost to its foremost piece. Light comes from above
 *  left: it rounds the pieces, and each piece throws its shadow on those behind it. */
class Relief {
public:
    /** The pen of the relief has the same coordinates as that of the canvas. */
    explicit Relief(const Canvas& canvas);

    /** The colours without light. What is painted here directly is lit like the piece below. */
    Canvas& colours() { return paint; }

    /** The middle of a piece and half its size, in its own coordinates. */
    struct Frame {
        double x = 0, y = 0, width = 1, height = 1;
    };
    struct Form {
        Matter matter = Matter::cloth;
        double edge = 2.6; // how soft the piece is rounded, in units; 0 keeps it without light
        /** Leads from the piece's own coordinates to those of the pen, so that its pattern moves
         *  with it. Without it, the piece has no pattern. */
        const cairo_matrix_t* place = nullptr;
        Frame frame = {};
    };
    /** Paints a piece with its ink line, its light and its shadow. */
    void lay(const Path& path, const Paint& colours, const Colour& colour, const Form& form);

    /** A lantern, a spell or a glowing eye near the figure; in the coordinates of the pen. */
    struct Lamp {
        double x, y, reach;
        Colour colour;
        double strength;
    };
    /** The colours in the light. The relief is used up. */
    Canvas& lit(const std::vector<Lamp>& lamps);

private:
    /** The light on a pixel, and where its surface is turned: to the right, and down. */
    struct Light {
        float dark = 0, bright = 0, right = 0, down = 0, solid = 0;
    };
    void shine(const Path& path, const Form& form);

    Canvas paint;
    std::vector<std::vector<Light>> lights; // rows; those without a piece are empty
    double scale;
};
