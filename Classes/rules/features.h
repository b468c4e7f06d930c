#pragma once

#include <cstddef>

namespace Hollowmere {

/** What the player can do from the main screen, which opens it:
 * display->openFeature(Feature::Gems). features.inl tells the numbers that tables and layouts have
 * for it. */
enum class Feature {
#define FEATURE(name, function, button, callback, opener) name,
#include "Classes/rules/features.inl"
};

struct FeatureNumbers {
    unsigned function; // row of the table that tells when it opens
    int button;        // tag on the main screen
};

constexpr FeatureNumbers kFeatures[] = {
#define FEATURE(name, function, button, callback, opener) {function, button},
#include "Classes/rules/features.inl"
};

constexpr unsigned functionOf(Feature feature) {
    return kFeatures[size_t(feature)].function;
}
constexpr int buttonOf(Feature feature) {
    return kFeatures[size_t(feature)].button;
}

} // namespace Hollowmere
