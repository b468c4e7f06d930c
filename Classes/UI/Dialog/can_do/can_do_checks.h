#pragma once

#include <span>

namespace Hollowmere {

class CMainGameLayer;

/** A reminder: what it shows of the configuration, when it is due, and where it leads. */
struct _CanDoCheck {
    int type;
    bool (*check)();
    void (*open)(CMainGameLayer&);
};

/** A wish, and what fulfils it. */
struct CanDoWish {
    const char* title;
    std::span<const _CanDoCheck> reminders;
};

std::span<const CanDoWish> CanDoWishes();

} // namespace Hollowmere
