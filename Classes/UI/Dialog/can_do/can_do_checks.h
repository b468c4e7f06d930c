#pragma once

#include <optional>
#include <span>

namespace Hollowmere {

class CMainGameLayer;

/** A reminder: its configuration entry, the condition, and the action that it leads to. */
struct _CanDoCheck {
    int type;
    bool (*check)();
    void (*open)(CMainGameLayer&);
    /** How often it can be done today. Null where nobody counts; empty when nothing is known. */
    std::optional<int> (*left)() = nullptr;
};

/** A wish of the player, and the reminders that help with it. */
struct CanDoWish {
    const char* title;
    const char* icon;
    std::span<const _CanDoCheck> reminders;
};

std::span<const CanDoWish> CanDoWishes();

} // namespace Hollowmere
