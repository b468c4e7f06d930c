#pragma once

#include <map>
#include <memory>
#include <string>

namespace peers {

class Feature;
class World;

/** Creates one object for each file in features/; the build generates this function. */
std::map<std::string, std::unique_ptr<Feature>> makeFeatures(World& world);

} // namespace peers
