/*
 * Keeps a queue of the pings that the server hasn't answered yet and measures how long it has been
 * silent. Sending appends an entry and requests a ping; an answer removes the oldest entry,
 * compares the clocks and runs its callback. Entries and answers are matched by position alone, so
 * each ping request needs its entry in the queue. Uninstalling passes on the reports still waiting
 * and drops the callbacks.
 */
#include "Classes/netpkt/keep_alive.h"

#include "Classes/application/connections.h"
#include "Classes/netpkt/requests.h"
#include "Classes/netpkt/server_time.h"
#include "Classes/netpkt/session_records.h"
#include "engine/clock.h"
#include "engine/loop.h"

#include <deque>
#include <utility>

namespace Hollowmere {

namespace {

constexpr float kPingSeconds = 60;
constexpr float kPatience = 20; // seconds without an answer

struct SentPing {
    int64_t time;
    std::function<void()> then{}; // may be null
    MissedAnswers::Report missed{};
};

class AppPingScheduler : public pane::Object {
public:
    void ping(float) { send({pane::Clock::milliseconds()}); }
    void send(SentPing ping) {
        pinged.push_back(std::move(ping));
        Request::Ping();
    }
    /** Counts calls instead of time: after a pause of the program, answers may wait to be read. */
    void listen(float) {
        // At a time scale of 2 this runs twice in a real second, so each call counts as half a
        // second.
        const float second = 1 / pane::Loop::shared().timers().timeScale(); // a fight runs faster
        // Silence counts only while a ping is open. At normal speed the 21st call in a row exceeds
        // the limit of 20.
        silence = pinged.empty() ? 0 : silence + second;
        if (silence > kPatience) GameConnections::shared()->loseGameConnection();
    }

    std::deque<SentPing> pinged;
    float silence = 0; // seconds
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
    // Added in the order of sending, because the telling starts with the latest report.
    for (SentPing& ping : installed->pinged)
        if (ping.missed) MissedAnswers::Add(std::move(ping.missed));
    installed = nullptr;
}

bool WhenAllIsAnswered(std::function<void()> then, MissedAnswers::Report missed) {
    if (installed)
        installed->send({pane::Clock::milliseconds(), std::move(then), std::move(missed)});
    return bool(installed);
}

void TellIfMissed(MissedAnswers::Report report) {
    WhenAllIsAnswered(nullptr, std::move(report));
}

void NotePartOfAnswer() {
    if (installed) installed->silence = 0;
}

void NotePingAnswer(uint64_t serverTime) {
    NotePartOfAnswer();
    if (!installed || installed->pinged.empty()) return;
    // Taken out of the queue before the callback runs, since that may send another ping or
    // uninstall the scheduler.
    const SentPing ping = std::move(installed->pinged.front());
    installed->pinged.pop_front();
    CompareClocks(serverTime, ping.time);
    if (ping.then) ping.then();
}

} // namespace Hollowmere
