#pragma once

#include "engine/sprite.h"
#include "framework/xml_document.h"

#include <array>

namespace Hollowmere {

/** The pictures of the game's title on the login screen. Their animation is played once in a run of
 *  the program; later they are simply shown. A missing picture is left out. */
class TitleParts {
public:
    enum Part {
        Fuzzy,
        Clearly,
        Flower,
        LogoLarge,
        LogoSmall,
        LogoCloud,
        CloudFilter,
        Smoke01,
        Smoke02,
        LineLeft,
        LineRight,
        Count
    };

    /** Reads their description and adds them to the layer. */
    void build(pane::Node& layer);
    void play();
    void showFinal();

private:
    pane::Sprite* make(const pyx_singlebyte::XmlNode& description, pane::Size screen);
    void turnFlower();

    std::array<pane::Sprite*, Count> parts_{}; // children of the layer
};

} // namespace Hollowmere
