#pragma once

#include "engine/node.h"
#include "framework/xml_document.h"

#include <cstdint>
#include <vector>

namespace Hollowmere {

/** The walk mask of a map: one bit for each square tile, set where it is blocked. Rows count
 *  upward. Removing the node with clean-up clears the mask. The node is normally hidden; made
 *  visible, it draws the grid with crosses on the blocked tiles. */
class WalkTile : public pane::Node {
public:
    /** Limits the size that a file may request: the navigation needs some 40 bytes for a tile. */
    static constexpr uint32_t kMostOnASide = 1024;

    static WalkTile* create();
    /** The number of tiles of the usual size along a side of a scene; 0 without a size. */
    static uint32_t tilesAlong(float sceneUnits);

    uint32_t columns() const { return columns_; }
    uint32_t rows() const { return rows_; }
    /** Resizes the mask. All tiles become open; with `keep`, those of the old mask are copied. */
    void setTiles(uint32_t columns, uint32_t rows, bool keep);
    pane::Size tileSize() const { return tileSize_; } // in the layer's units
    void setTileSize(pane::Size size) { tileSize_ = size; }
    /** Whether tile `column + row * columns()` is blocked. */
    bool get_Mask(uint32_t tile) const;

    bool SerializeXml(pyx_singlebyte::XmlNode& node, int load);
    void cleanup() override;
    void draw() override;

private:
    static constexpr uint32_t kBits = 32; // bits of a word; the lowest bit is the first tile

    bool bit(uint32_t tile) const { return mask_[tile / kBits] >> tile % kBits & 1; }

    pane::Size tileSize_;
    uint32_t columns_ = 0, rows_ = 0;
    std::vector<uint32_t> mask_;
};

} // namespace Hollowmere
