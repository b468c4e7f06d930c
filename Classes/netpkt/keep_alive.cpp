#include "Classes/netpkt/keep_alive.h"

#include "Classes/netpkt/requests.h"
#include "Classes/netpkt/session_records.h"
#include "engine/loop.h"

#include <utility>
#include <vector>

namespace Hollowmere {

namespace {

constexpr float kPingSeconds = 60;

class AppPingScheduler : public pane::Object {
public:
    using Calls = std::vector<std::function<void()>>;

    void ping(float) {
        for (auto& call : std::exchange(unread, {})) pinged.push_back(std::move(call));
        Request::Ping();
    }

    Calls unread; // until the next ping
    Calls pinged; // until its answer
};

pane::Own<AppPingScheduler> installed;

} // namespace

void InstallPingServerScheduler() {
    if (installed) return;
    installed = pane::Own<AppPingScheduler>::adopt(new AppPingScheduler);
    pane::Loop::shared().timers().schedule(installed.get(), &AppPingScheduler::ping, kPingSeconds,
                                           pane::Timers::kForever, kPingSeconds, false);
}

void UninstallPingServerScheduler() {
    if (!installed) return;
    pane::Loop::shared().timers().unscheduleAll(installed);
    installed = nullptr;
}

void WhenAllIsRead(std::function<void()> then) {
    if (installed) installed->unread.push_back(std::move(then));
}

void NotePingAnswer() {
    if (!installed) return;
    for (const auto& call : std::exchange(installed->pinged, {})) call();
}

} // namespace Hollowmere
