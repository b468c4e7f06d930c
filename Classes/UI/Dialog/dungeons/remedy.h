#pragma once

#include "Classes/UI/Forward.h"
#include "Classes/unit/Forward.h"

#include <functional>
#include <memory>
#include <vector>

namespace Hollowmere {

/** What would make a team that is too weak for a fight stronger at once: the text of a button, and
 *  the page that it opens. */
struct Remedy {
    const char* text = nullptr; // null when nothing would help
    std::function<void(CMainGameLayer&)> open;
};

/** The same that the page after a defeat would advise first. */
Remedy FindRemedy(QVHeroUnit& hero);
/** The forge, at the first of these fighters whose weapon, or else whose clothes, are still far
 *  below his level. */
Remedy FindForgeRemedy(bool forWeapons,
                       const std::vector<std::shared_ptr<QVEquipableUnit>>& fighters);

} // namespace Hollowmere
