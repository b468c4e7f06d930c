#pragma once

#include "tools/figures/cloth.h"
#include "tools/figures/moves.h"
#include "tools/painting/canvas.h"

/** The pieces that a figure is painted from, from the farthest to the nearest. */
class Costume {
public:
    /** The figure wears the parts, which may put further parts of the wardrobe on themselves. */
    Costume(const Rig& rig, const Settings& figure, const std::vector<Entry>& wardrobe,
            const std::vector<const Entry*>& parts);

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
    /** Where a part is put on. */
    struct Mount {
        cairo_matrix_t place;    // on the joint or strand
        std::string on;          // empty for a part that is worn as it stands in the wardrobe
        double depth, thickness; // how far apart its pieces lie, 1 as in the wardrobe
        Entry owner;             // names the colours
    };
    cairo_matrix_t place(const Piece& piece, const Moment& moment) const;
    void addPart(const Entry& part, const Mount& mount);
    void put(const Entry& line, const Mount& mount);
    void add(const Entry& line, const Mount& mount);
    void paint(Canvas& canvas, const Piece& piece, const Moment& moment) const;
    void paintSkirt(Canvas& canvas, const Piece& piece, const Moment& moment) const;
    void paintLight(Canvas& canvas, const Piece& piece, const Moment& moment) const;
    void paintTrail(Canvas& canvas, const Piece& piece, const Moment& moment) const;

    const Rig& rig;
    const Settings& figure;
    const std::vector<Entry>& wardrobe;
    std::vector<Piece> pieces;
    std::vector<Strand> hanging;
    std::map<std::string, int> cords; // strands with a name, of the part that is being added
    Colour aura;
    double contour;
};
