#pragma once

#include "Classes/subject/subject.h"

namespace Hollowmere {

class QVFoodsSubject : public QVSubject {
public:
    /** Whether the unit may take the elixir of that kind and row; tells the player why not. */
    virtual bool Test_EatFoods(const std::shared_ptr<QVEquipableUnit>& unit, int kind,
                               uint32_t row) const = 0;
};

} // namespace Hollowmere
