#pragma once

#include <map>
#include <memory>
#include <string>

namespace peers {

class Feature;
class World;

/** One of each file in features/; the build writes the function. */
std::map<std::string, std::unique_ptr<Feature>> makeFeatures(World& world);

} // namespace peers
