#pragma once

#include "engine/sprite.h"
#include "framework/xml_values.h"

namespace Hollowmere {

/** An endless movement of a picture about its place: it swings, drifts or fades, and returns. */
struct Sway {
    pane::Vec2 way;      // to either side of its place
    float turn = 0;      // degrees to either side
    float fade = 0;      // the part of it that vanishes, up to 1
    float seconds = 0;   // for there and back; 0 for a picture that stands still
    float phase = 0;     // the part of the round in which it begins
    bool passes = false; // it only moves one way, and fades at both ends

    void SerializeXml(pyx_singlebyte::XmlNode& node, int load);
    void runOn(pane::Sprite& sprite) const;
};

} // namespace Hollowmere
