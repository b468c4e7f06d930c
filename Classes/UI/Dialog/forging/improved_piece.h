#pragma once

#include "framework/xstring.h"

#include <cstdint>
#include <memory>

namespace Hollowmere {

class CTTFLabel;
class ItemIconCtl;
class QVEquipableUnit;
class QVGoods;

/** The name and the amount of the first statistic. */
pyx_singlebyte::XString MainStatistic(const QVGoods& goods);

/** The selected piece in a dialog that improves equipment. After each step it shines, and its
 *  statistic counts up. When it has become another item or has gained a star, it is celebrated. */
class ImprovedPiece {
public:
    /** The icon shows the piece already. The controls may be null. */
    void show(const QVEquipableUnit* wearer, int slot, const std::shared_ptr<QVGoods>& goods,
              ItemIconCtl* icon, CTTFLabel* statistic);

private:
    struct Shown {
        const void* wearer = nullptr;
        int slot = 0;
        uint32_t item = 0, level = 0;
        int value = 0, holes = 0;
    };

    void celebrate(const std::shared_ptr<QVGoods>& goods, const Shown& before) const;

    Shown shown_;
};

} // namespace Hollowmere
