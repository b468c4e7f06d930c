#include "Classes/netpkt/keep_alive.h"

#include "Classes/application/connections.h"
#include "Classes/netpkt/requests.h"
#include "Classes/netpkt/session_records.h"
#include "engine/loop.h"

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
        pinged.push_back(std::move(then));
        Request::Ping();
    }
    /** Counts calls instead of time: after a pause of the program, answers may wait to be read. */
    void listen(float) {
        const float second = 1 / pane::Loop::shared().timers().timeScale(); // a fight runs faster
        silence = pinged.empty() ? 0 : silence + second;
        if (silence > kPatience) GameConnections::shared()->loseGameConnection();
    }

    std::deque<Calls> pinged; // callbacks that wait for the answer to each ping
    float silence = 0;        // seconds
};

pane::Own<AppPingScheduler> installed;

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
    for (auto& calls : installed->pinged)
        for (Call& call : calls)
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

void NotePingAnswer() {
    NotePartOfAnswer();
    if (!installed || installed->pinged.empty()) return;
    const AppPingScheduler::Calls calls = std::move(installed->pinged.front());
    installed->pinged.pop_front();
    for (const Call& call : calls) call.then();
}

} // namespace Hollowmere
