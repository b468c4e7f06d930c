#include "Classes/UI/Controller/loaders.h"

namespace Hollowmere {

void registerGameLoaders(UIXMLMgr& manager) {}

} // namespace Hollowmere
