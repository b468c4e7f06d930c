#pragma once

namespace Hollowmere {
class MissionEffector;
class QVStore;
class QVSubject;
} // namespace Hollowmere
