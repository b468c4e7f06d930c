#pragma once

#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/unit/Forward.h"

#include <array>
#include <map>
#include <vector>

namespace Hollowmere {

/** What the hero has at one time. */
class Belongings {
public:
    using Gains = std::vector<GrownThing::Content>;

    explicit Belongings(const QVHeroUnit& hero);
    /** Money and whatever else is told with a picture of its own. */
    int amount(ValueIconShow kind) const { return amounts_[size_t(kind)]; }
    /** What he has got since then. Goods that he has only taken off don't count. */
    Gains gainsSince(const Belongings& before) const;

private:
    using Goods = std::map<uint32_t, int>; // numbers of pieces, by the IDs of their items

    std::array<int, ValueIcon_Last> amounts_{}; // by ValueIconShow
    Goods inBags_, all_;
};

} // namespace Hollowmere
