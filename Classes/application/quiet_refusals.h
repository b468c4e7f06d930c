#pragma once

#include <utility>

namespace Hollowmere {

/** While this object exists, nothing tells the player that something was refused: he has not asked
 *  for it, or may not have meant the tap for what it hits. */
class QuietRefusals {
public:
    explicit QuietRefusals(bool quiet) : before_(std::exchange(isActive_, quiet)) {}
    ~QuietRefusals() { isActive_ = before_; }
    QuietRefusals(const QuietRefusals&) = delete;
    QuietRefusals& operator=(const QuietRefusals&) = delete;
    static bool isActive() { return isActive_; }

private:
    static inline bool isActive_ = false;
    bool before_;
};

} // namespace Hollowmere
