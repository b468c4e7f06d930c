#pragma once

#include "Classes/subject/subject.h"
#include "framework/delegate.h"

#include <array>

namespace Hollowmere {

/** A formation that the hero has learned. */
class QVFormationUnit {
public:
    std::array<std::weak_ptr<QVEquipableUnit>, 10> Units; // in its slots
};

enum FormationEvent : int32_t { Formation_Learned = 3 /* its place in the list */ };

class QVFormationSubject : public QVSubject {
public:
    PYX::MultDelegate<void(FormationEvent, int, int)> FormationChanged;

    /** Of a learned one; empty where there is none. */
    virtual XString GetFormationName(int place) const { return {}; }
    /** The one that fights; empty until one is learned. */
    virtual std::shared_ptr<QVFormationUnit> get_BattleFormation() const = 0;
};

} // namespace Hollowmere
