#pragma once

#include "Classes/subject/subject.h"

#include <array>

namespace Hollowmere {

/** A formation that the hero has learned. */
class QVFormationUnit {
public:
    std::array<std::weak_ptr<QVEquipableUnit>, 10> Units; // in its slots
};

class QVFormationSubject : public QVSubject {
public:
    /** The one that fights; empty until one is learned. */
    virtual std::shared_ptr<QVFormationUnit> get_BattleFormation() const = 0;
};

} // namespace Hollowmere
