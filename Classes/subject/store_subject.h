#pragma once

#include "Classes/subject/subject.h"

namespace Hollowmere {

class QVStoreSubject : public QVSubject {};

} // namespace Hollowmere
