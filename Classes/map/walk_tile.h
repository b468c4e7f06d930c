#pragma once

#include "engine/node.h"
#include "framework/xml_document.h"

#include <cstdint>
#include <vector>

namespace Hollowmere {

/** Where one may walk on a map: a bit for each square tile, set where it is blocked. Rows count
 *  upward. Whoever cleans the node up empties it. Maps hide it; made visible, it shows the grid
 * with crosses on the blocked tiles. */
class WalkTile : public pane::Node {
public:
    /** Files may ask for more, but get no more: the navigation needs some 40 bytes for a tile. */
    static constexpr uint32_t kMostOnASide = 1024;

    static WalkTile* create();
    /** How many tiles of a scene's usual size fit along a side; none along one without a size. */
    static uint32_t tilesAlong(float sceneUnits);

    uint32_t columns() const { return columns_; }
    uint32_t rows() const { return rows_; }
    /** A mask of another size is open everywhere, or where the old one doesn't tell otherwise. */
    void setTiles(uint32_t columns, uint32_t rows, bool keep);
    pane::Size tileSize() const { return tileSize_; } // in units of the layer
    void setTileSize(pane::Size size) { tileSize_ = size; }
    /** Whether tile `column + row * columns()` is blocked. */
    bool get_Mask(uint32_t tile) const;

    bool SerializeXml(pyx_singlebyte::XmlNode& node, int load);
    void cleanup() override;
    void draw() override;

private:
    static constexpr uint32_t kBits = 32; // of a word; its lowest bit is the first tile

    bool bit(uint32_t tile) const { return mask_[tile / kBits] >> tile % kBits & 1; }

    pane::Size tileSize_;
    uint32_t columns_ = 0, rows_ = 0;
    std::vector<uint32_t> mask_;
};

} // namespace Hollowmere
