#include "Classes/netpkt/keep_alive.h"

#include "Classes/application/connections.h"
#include "Classes/netpkt/session_records.h"
#include "engine/loop.h"

namespace Hollowmere {

namespace {

constexpr uint16_t kPing = 10;
constexpr float kPingSeconds = 60;

class AppPingScheduler : public pane::Object {
public:
    void ping(float) { GameConnections::shared()->netSend(kPing, NetPacket_Ping()); }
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

} // namespace Hollowmere
