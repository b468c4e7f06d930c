#pragma once

#include <cstddef>

namespace Hollowmere {

/** The features that the main screen can open: mainScreen()->openFeature(Feature::Gems). Their
 *  numbers in tables and layouts are in features.inl. */
enum class Feature {
#define FEATURE(name, function, button, callback, opener) name,
#include "Classes/rules/features.inl"
};

struct FeatureNumbers {
    unsigned function; // row in the table that tells when the feature opens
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
