#pragma once

#include <utility>

namespace Hollowmere {

/** For a tap that the player may not have meant for what it hits: while this object exists, nothing
 *  tells him that it was refused. */
class UnmeantTap {
public:
    explicit UnmeantTap(bool unmeant) : before_(std::exchange(isActive_, unmeant)) {}
    ~UnmeantTap() { isActive_ = before_; }
    UnmeantTap(const UnmeantTap&) = delete;
    UnmeantTap& operator=(const UnmeantTap&) = delete;
    static bool isActive() { return isActive_; }

private:
    static inline bool isActive_ = false;
    bool before_;
};

} // namespace Hollowmere
