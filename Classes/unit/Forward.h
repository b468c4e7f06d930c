#pragma once

namespace Hollowmere {
class QVGoods;
class QVHeroUnit;
class QVPopulaceUnit;
class QVUnit;
} // namespace Hollowmere
