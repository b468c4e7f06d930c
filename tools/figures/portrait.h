#pragma once

#include "tools/figures/rig.h"
#include "tools/painting/canvas.h"

/** Paints half-length portraits, and the heads that lists show. A figure is painted if its clothes
 *  in `portrait_parts.txt` include a head; `portraits.txt` adds what is special about a person. */
class Studio {
public:
    /** Reads the text files in the folder. */
    explicit Studio(const std::string& folder);

    static constexpr int width = 400, height = 560; // units of a portrait
    static constexpr double density = 1.2;          // pixels of a unit in its file

    bool knows(const Entry& figure) const;
    /** The names of the moods that the person has besides the usual one, which has no name. */
    std::vector<std::string> moods(const Entry& figure) const;
    /** The person without a background, enlarged by kFine. */
    Canvas portray(const Entry& figure, const std::string& mood = {}) const;
    /** The point between the eyes, and how many units around it a picture of the head shows. */
    struct Face {
        Spot at;
        double reach;
    };
    Face face(const Entry& figure) const;

private:
    struct Sitter;
    struct Piece;

    const Entry* find(const std::vector<Entry>& all, const std::string& name) const;
    Entry describe(const Entry& figure, const std::string& mood) const;
    void add(const Entry& part, const cairo_matrix_t& place, double depth, const Entry& owner,
             std::vector<Piece>& pieces) const;

    std::vector<Entry> wardrobe, people;
};

/** Saves the picture of a head on the ground that all heads have. */
void saveHead(const Entry& figure, const Canvas& head, const std::string& assets);

/** Saves the portraits of a figure and the picture of its head; false if it has no portrait. */
bool savePortraits(const Studio& studio, const Entry& figure, const std::string& assets);

/** Saves a picture of the portraits and heads of these figures, for manual review. */
void saveGallery(const Studio& studio, const std::vector<const Entry*>& figures,
                 const std::string& file);
