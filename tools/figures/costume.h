#pragma once

#include "tools/figures/cloth.h"
#include "tools/figures/moves.h"
#include "tools/painting/canvas.h"

/** The pieces that a figure is painted from, from the farthest to the nearest. */
class Costume {
public:
    /** The parts are the lines of the wardrobe that the figure wears. */
    Costume(const Rig& rig, const Settings& figure, const std::vector<const Entry*>& parts);

    std::vector<Strand>& strands() { return hanging; }

    struct Moment {
        const Posture& posture;
        const std::vector<Posture>& past; // the newest first
        const std::string& face;
        double trail;
    };
    void paint(Canvas& canvas, const Moment& moment) const;

private:
    struct Piece {
        enum Kind { shape, tube, strand, skirt, light, trail } kind;
        double depth;
        size_t joint;
        int cord = -1; // hangs at the end of this strand instead of on a joint
        Path path;
        Colour colour = 0, end = 0;
        std::vector<double> widths;
        Spot from, to;
        double line, shade, round, opacity;
        double glow; // how far a strand shines
        bool flat;
        bool flash;         // seen only while the figure strikes
        size_t hanging = 0; // the first of its strands
        std::string faces;
    };
    cairo_matrix_t place(const Piece& piece, const Moment& moment) const;
    void add(const Entry& line);
    void paint(Canvas& canvas, const Piece& piece, const Moment& moment) const;
    void paintSkirt(Canvas& canvas, const Piece& piece, const Moment& moment) const;
    void paintLight(Canvas& canvas, const Piece& piece, const Moment& moment) const;
    void paintTrail(Canvas& canvas, const Piece& piece, const Moment& moment) const;

    const Rig& rig;
    const Settings& figure;
    std::vector<Piece> pieces;
    std::vector<Strand> hanging;
    std::map<std::string, int> cords; // strands with a name
    Colour aura;
    double contour;
};
