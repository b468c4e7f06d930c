#include "Classes/netpkt/purchase.h"

#include "Classes/application/messages.h"
#include "engine/clock.h"
#include "framework/translation.h"

namespace Hollowmere {

/** A clock that was set back ends the waiting, too. */
bool Purchase::Begins() {
    constexpr int64_t kPatience = 10'000;
    const int64_t now = pane::Clock::milliseconds();
    if (begun_ != kNone && now >= begun_ && now < begun_ + kPatience)
        return refuse(TR("操作请求中，请稍后..."));
    begun_ = now;
    return true;
}

} // namespace Hollowmere
