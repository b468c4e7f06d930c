#include "Classes/netpkt/keep_alive.h"

#include "Classes/application/connections.h"
#include "Classes/netpkt/requests.h"
#include "Classes/netpkt/session_records.h"
#include "engine/clock.h"
#include "engine/loop.h"

#include <algorithm>
#include <deque>
#include <utility>
#include <vector>

namespace Hollowmere {

namespace {

constexpr float kPingSeconds = 60;
constexpr float kPatience = 20; // seconds without an answer

struct Call {
    std::function<void()> then;
    MissedAnswers::Report missed{};
};

class AppPingScheduler : public pane::Object {
public:
    using Calls = std::vector<Call>;

    void ping(float) { send({}); }
    void send(Calls then) {
        pinged.push_back({std::move(then), pane::Clock::milliseconds()});
        Request::Ping();
    }
    /** Counts calls instead of time: after a pause of the program, answers may wait to be read. */
    void listen(float) {
        const float second = 1 / pane::Loop::shared().timers().timeScale(); // a fight runs faster
        silence = pinged.empty() ? 0 : silence + second;
        if (silence > kPatience) GameConnections::shared()->loseGameConnection();
    }

    struct Sent {
        Calls calls; // callbacks that wait for the answer
        int64_t time;
    };
    std::deque<Sent> pinged;
    float silence = 0; // seconds
};

pane::Own<AppPingScheduler> installed;

int64_t serverIsAhead = 0; // milliseconds between the device's clock and that of the server

/** The server has read its clock between the ping and the answer, and tells whole seconds. Within
 *  these limits the known difference stays, so that the time doesn't waver. */
void compareClocks(uint64_t serverTime, int64_t pinged) {
    constexpr uint64_t kFirst = 1'000'000'000, kLast = 9'999'999'999; // the years 2001 to 2286
    if (serverTime < kFirst || serverTime > kLast) {
        serverIsAhead = 0; // some servers don't tell their time
        return;
    }
    const int64_t told = int64_t(serverTime) * 1000;
    const int64_t least = told - pane::Clock::milliseconds(), most = told + 999 - pinged;
    serverIsAhead = std::max(std::min(serverIsAhead, most), least);
}

} // namespace

void InstallPingServerScheduler() {
    if (installed) return;
    installed = pane::Own<AppPingScheduler>::adopt(new AppPingScheduler);
    pane::Loop::shared().timers().schedule(installed.get(), &AppPingScheduler::ping, kPingSeconds,
                                           pane::Timers::kForever, kPingSeconds, false);
    pane::Loop::shared().timers().schedule(installed.get(), &AppPingScheduler::listen, 1,
                                           pane::Timers::kForever, 1, false);
}

void UninstallPingServerScheduler() {
    if (!installed) return;
    pane::Loop::shared().timers().unscheduleAll(installed);
    for (auto& ping : installed->pinged)
        for (Call& call : ping.calls)
            if (call.missed) MissedAnswers::Add(std::move(call.missed));
    installed = nullptr;
}

bool WhenAllIsAnswered(std::function<void()> then, MissedAnswers::Report missed) {
    if (installed) installed->send({{std::move(then), std::move(missed)}});
    return bool(installed);
}

void TellIfMissed(MissedAnswers::Report report) {
    WhenAllIsAnswered([] {}, std::move(report));
}

void NotePartOfAnswer() {
    if (installed) installed->silence = 0;
}

void NotePingAnswer(uint64_t serverTime) {
    NotePartOfAnswer();
    if (!installed || installed->pinged.empty()) return;
    const AppPingScheduler::Sent ping = std::move(installed->pinged.front());
    installed->pinged.pop_front();
    compareClocks(serverTime, ping.time);
    for (const Call& call : ping.calls) call.then();
}

int64_t ServerTime() {
    return (pane::Clock::milliseconds() + serverIsAhead) / 1000;
}

} // namespace Hollowmere
