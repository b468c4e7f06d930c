/*
 * An empty subclass of QVSubject, with no members of its own.
 */
#pragma once

#include "Classes/subject/subject.h"

namespace Hollowmere {

class QVSocietySubject : public QVSubject {};

} // namespace Hollowmere
