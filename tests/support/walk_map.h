/*
 * Packs a drawing into one bit per tile and lets WalkTile read the Base64 text of these bits from
 * an XML node.
 */
#pragma once

#include "Classes/map/walk_tile.h"
#include "framework/base64.h"

#include <string>
#include <vector>

/** A walk mask drawn with letters, the upper row first; '#' is blocked. */
inline Hollowmere::WalkTile* WalkMap(const std::vector<std::string>& picture) {
    const size_t rows = picture.size(), columns = rows ? picture[0].size() : 0;
    std::vector<uint32_t> words((columns * rows + 31) / 32);
    /* Tile 0 is at the left of the lowest row: with 3 rows of 4 columns, tile 5 is picture[1][1]. */
    for (size_t tile = 0; tile < columns * rows; ++tile)
        if (picture[rows - 1 - tile / columns][tile % columns] == '#')
            words[tile / 32] |= 1u << tile % 32;
    VBase64Coder coder;
    coder.Encode(words.data(), uint32_t(words.size() * sizeof(uint32_t)));
    pyx_singlebyte::XmlNode node;
    node.AddAttrib("Width") = std::to_string(columns).c_str();
    node.AddAttrib("Height") = std::to_string(rows).c_str();
    node.set_Text(coder.EncodedMessage());
    Hollowmere::WalkTile* mask = Hollowmere::WalkTile::create();
    mask->SerializeXml(node, 1);
    return mask;
}
