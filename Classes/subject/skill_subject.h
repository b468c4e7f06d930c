/*
 * An empty subclass of QVSubject that adds no state or behaviour.
 */
#pragma once

#include "Classes/subject/subject.h"

namespace Hollowmere {

class QVSkillSubject : public QVSubject {};

} // namespace Hollowmere
