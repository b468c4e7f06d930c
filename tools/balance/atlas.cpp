/*
 * Reads a scene of the package and lists the characters, monsters and chests placed on it. SpotsOf
 * loads the file, Collect walks down its nodes and fills the list, which is then sorted by unit; a
 * scene that can't be loaded gives an empty list.
 */
#include "tools/balance/atlas.h"

#include "framework/data_file.h"

#include <algorithm>

using pyx_singlebyte::XmlNode;

namespace {

constexpr uint32_t kPlacedByFile = 0x80000000;

int Number(const XmlNode& node, const char* name) {
    return atoi(node.FindAttribValue(name));
}

void Collect(const std::string& scene, const XmlNode& node, std::vector<Spot>& spots) {
    for (const REF<XmlNode>& child : node.get_Children()) {
        if (!child->FindAttrib("Populace")) {
            Collect(scene, *child, spots);
            continue;
        }
        // The number in the file gets the high bit added: BID 12 becomes 0x8000000C.
        Spot spot{scene, kPlacedByFile | uint32_t(Number(*child, "BID")),
                  _String2Guid(child->FindAttribValue("Populace"))};
        sscanf(child->FindAttribValue("Location"), "%d;%d", &spot.x, &spot.y);
        spot.stamina = Number(*child, "ExpendStamina");
        spot.most = uint32_t(Number(*child, "MaxChallenge"));
        if (const XmlNode* function = child->FindFirstNode("Effector")) {
            spot.experience = Number(*function, "Exp");
            // An Effector without a Formation brings no foes, so it counts as a chest.
            spot.isChest = !function->FindAttrib("Formation");
        }
        spots.push_back(spot);
    }
}

} // namespace

std::vector<Spot> SpotsOf(const std::string& scene) {
    std::vector<Spot> spots;
    pyx_singlebyte::XmlParse map;
    if (Hollowmere::LoadXmlFromFile(map, ("scene/" + scene).c_str(), true, true))
        Collect(scene, map, spots);
    std::ranges::sort(spots, {}, &Spot::unit);
    return spots;
}
