#include "Classes/UI/Controller/loaders.h"

namespace Hollowmere {

void registerControlLoaders(UIXMLMgr& manager) {}

} // namespace Hollowmere
