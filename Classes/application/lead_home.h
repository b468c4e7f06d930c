#pragma once

#include <utility>

namespace Hollowmere {

/** Says what a building of the hero's home is missing for, and offers to go there. A text with a
 *  title stays until the player has read it, even if there is no home yet. Returns false, as
 *  refuse() does. */
bool leadHome(const char* why, const char* title = nullptr);

/** While this object exists, the player only looks at something: leadHome says what is missing, but
 *  asks nothing. */
class JustLooking {
public:
    JustLooking() : before_(std::exchange(isActive_, true)) {}
    ~JustLooking() { isActive_ = before_; }
    JustLooking(const JustLooking&) = delete;
    JustLooking& operator=(const JustLooking&) = delete;
    static bool isActive() { return isActive_; }

private:
    static inline bool isActive_ = false;
    bool before_;
};

} // namespace Hollowmere
