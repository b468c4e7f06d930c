/*
 * Keeps a grid of blocked tiles as packed bits, reads and writes it as Base64 text in an XML node,
 * and can draw it. setTiles is the one place that changes the grid's size and replaces the words,
 * so loading and cleanup go through it too. Tiles are numbered row by row, so a tile's number
 * depends on the count of columns.
 */
#include "Classes/map/walk_tile.h"

#include "engine/canvas.h"
#include "engine/verify.h"
#include "framework/base64.h"
#include "framework/log.h"
#include "framework/xml_values.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace Hollowmere {

WalkTile* WalkTile::create() {
    return pane::pooled<WalkTile>();
}

uint32_t WalkTile::tilesAlong(float sceneUnits) {
    // A tile is 32 units wide and a partial one isn't counted: 100 units give 3. The limit is
    // applied before the cast, because converting a float that is too large for uint32_t is
    // undefined.
    const float tiles = sceneUnits / 32;
    return std::isfinite(tiles) && tiles > 0 ? uint32_t(std::min(tiles, float(kMostOnASide))) : 0;
}

void WalkTile::setTiles(uint32_t columns, uint32_t rows, bool keep) {
    columns = std::min(columns, kMostOnASide);
    rows = std::min(rows, kMostOnASide);
    // With an unchanged size the old bits stay, even without keep, so SerializeXml passes through
    // 0 x 0 to get an empty mask.
    if (columns == columns_ && rows == rows_) return;
    std::vector<uint32_t> mask((columns * rows + kBits - 1) / kBits);
    for (uint32_t row = 0; keep && row < std::min(rows, rows_); ++row)
        for (uint32_t column = 0; column < std::min(columns, columns_); ++column) {
            // The number changes with the width: from 4 to 6 columns, the tile at column 1, row 1
            // moves from bit 5 to bit 7.
            const uint32_t tile = column + row * columns;
            mask[tile / kBits] |= uint32_t(bit(column + row * columns_)) << tile % kBits;
        }
    mask_.swap(mask);
    columns_ = columns;
    rows_ = rows;
}

bool WalkTile::get_Mask(uint32_t tile) const {
    return !VERIFY(tile < mask_.size() * kBits) || bit(tile);
}

bool WalkTile::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    uint32_t columns = columns_, rows = rows_;
    SerializeXmlAttUInt(load, node, "Width", columns);
    SerializeXmlAttUInt(load, node, "Height", rows);
    VBase64Coder coder;
    if (load) {
        if (std::max(columns, rows) > kMostOnASide)
            PYX::Log("A walk mask of %u x %u tiles is cut off", columns, rows);
        setTiles(0, 0, false);
        setTiles(columns, rows, false);
        const auto& text = node.get_Text();
        coder.Decode(text, uint32_t(text.GetLength()));
        // Text that is too short leaves the remaining tiles open; what exceeds the mask is
        // ignored.
        const size_t bytes =
            std::min<size_t>(coder.DecodedLength(), mask_.size() * sizeof(uint32_t));
        if (bytes > 0) memcpy(mask_.data(), coder.DecodedMessage(), bytes);
    } else if (!mask_.empty()) {
        coder.Encode(mask_.data(), uint32_t(mask_.size() * sizeof(uint32_t)));
        node.set_Text(coder.EncodedMessage());
    }
    return true;
}

void WalkTile::draw() {
    constexpr uint32_t kThickEvery = 3;
    std::vector<float> thin, thick, crosses;
    const auto line = [this](std::vector<float>& lines, float x1, float y1, float x2, float y2) {
        const auto& [width, height] = tileSize_;
        lines.insert(lines.end(), {x1 * width, y1 * height, x2 * width, y2 * height});
    };
    for (uint32_t row = 0; row <= rows_; ++row)
        line(row % kThickEvery ? thin : thick, 0, float(row), float(columns_), float(row));
    for (uint32_t column = 0; column <= columns_; ++column)
        line(column % kThickEvery ? thin : thick, float(column), 0, float(column), float(rows_));
    for (uint32_t tile = 0; tile < columns_ * rows_; ++tile) {
        if (!bit(tile)) continue;
        const float x = float(tile % columns_), y = float(tile / columns_);
        line(crosses, x + 0.25f, y + 0.25f, x + 0.75f, y + 0.75f);
        line(crosses, x + 0.25f, y + 0.75f, x + 0.75f, y + 0.25f);
    }
    const auto show = [](const std::vector<float>& lines, uint32_t color, float pixels) {
        pane::setLineWidth(pixels);
        pane::setDrawColor(color);
        DrawLines(lines.data(), int(lines.size() / 4));
    };
    show(thin, 0xff00ff00, 1);
    show(thick, 0xff00ffff, 3);
    show(crosses, 0xffff0000, 1);
}

void WalkTile::cleanup() {
    Node::cleanup();
    setTiles(0, 0, false);
}

} // namespace Hollowmere
