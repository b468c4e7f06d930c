#pragma once

#include "framework/guid.h"

// Interfaces to the hero's features that store materials for improving goods. Such a feature
// implements one of them; QuerySubject finds it by the feature's name.

namespace Hollowmere {

/** Implemented by the feature "Home": the stones for forging. */
class ForgeStoneStore {
public:
    virtual int GetForgeStoneAmount() const = 0;

protected:
    ~ForgeStoneStore() = default;
};

/** Implemented by the feature "GhostSoul": the item that opens further soul slots. */
class SoulSlotMaterial {
public:
    virtual const _GUID& get_NeedItemGUID() const = 0;

protected:
    ~SoulSlotMaterial() = default;
};

} // namespace Hollowmere
