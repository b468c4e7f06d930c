#pragma once

#include "framework/guid.h"

// What improving goods needs to know of the hero's features. A feature that holds such materials
// has the matching base; QuerySubject finds it by the feature's name.

namespace Hollowmere {

/** The feature "Home" holds the stones for forging. */
class ForgeStoneStore {
public:
    virtual int GetForgeStoneAmount() const = 0;

protected:
    ~ForgeStoneStore() = default;
};

/** The feature "GhostSoul" knows the item that opens further soul slots. */
class SoulSlotMaterial {
public:
    virtual const _GUID& get_NeedItemGUID() const = 0;

protected:
    ~SoulSlotMaterial() = default;
};

} // namespace Hollowmere
