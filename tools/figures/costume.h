#pragma once

#include "tools/figures/cloth.h"
#include "tools/figures/moves.h"
#include "tools/figures/relief.h"
#include "tools/painting/canvas.h"

/** The pieces of a figure, from the rearmost to the foremost. */
class Costume {
public:
    /** Adds the parts that the figure wears; these can add further parts. */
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
        int cord = -1; // attached to the end of this strand, not to a joint
        Path path;
        Colour colour = 0, end = 0;
        std::vector<double> widths;
        Spot from, to;
        double line, shade, round, opacity;
        double glow; // radius of the light around a strand
        int pearls;  // on a strand that is a string of them; 0 for a solid one
        bool flat;
        bool flash;         // only visible during a blow
        size_t hanging = 0; // index of its first strand
        std::string faces;
        Matter matter;
        Relief::Frame frame; // of a shape
    };
    /** The mount of a part. */
    struct Mount {
        cairo_matrix_t place;    // relative to the joint or strand
        std::string on;          // empty for a part that is not moved
        double depth, thickness; // distance between its pieces; 1 is the default
        Entry owner;             // names the colours
    };
    cairo_matrix_t place(const Piece& piece, const Moment& moment) const;
    void addPart(const Entry& part, const Mount& mount);
    void put(const Entry& line, const Mount& mount);
    void add(const Entry& line, const Mount& mount);
    void paint(Relief& relief, const Piece& piece, const Moment& moment) const;
    static Path pearlsOn(const std::vector<Spot>& line, const Piece& piece);
    void drawCreases(Canvas& canvas, const Piece& piece, const std::vector<Spot>& line) const;
    void drawLocks(Canvas& canvas, const Piece& piece, const std::vector<Spot>& line) const;
    void paintSkirt(Relief& relief, const Piece& piece, const Moment& moment) const;
    void paintLight(Canvas& canvas, const Piece& piece, const Moment& moment) const;
    void paintTrail(Canvas& canvas, const Piece& piece, const Moment& moment) const;

    const Rig& rig;
    const Settings& figure;
    const std::vector<Entry>& wardrobe;
    std::vector<Piece> pieces;
    std::vector<Strand> hanging;
    std::map<std::string, int> cords; // the named strands of the part that is being added
    Colour aura;
    double contour;
};
