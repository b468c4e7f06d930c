/*
 * Runs the countdowns of each hero and notices when a new day begins for him. tick() looks for
 * timers whose time has passed and hands them to end(), which removes them and tells all features
 * through timeIsUp(). A timer that is sped up for ingots takes the same way. After the timers,
 * tick() compares the hero's saved day with the present one and calls nextDay() on the features if
 * they differ.
 */
#include "server/features/timers.h"

#include "Classes/netpkt/common_records.h"
#include "Classes/rules/timers_rules.h"
#include "framework/local_time.h"

using namespace Hollowmere;

namespace peers {

namespace {

// This countdown to midnight is not started like the others: beginDay() and write() work it out
// from the clock.
constexpr int kDaily = 0;
constexpr int kLastListed = 4; // queues up to this number stay in the player's list
constexpr int32_t kDay = 24 * 60 * 60;

} // namespace

// The end is saved as a point in time, not as seconds left, so time spent offline counts as well.
void Timers::Timer::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "number", number);
    keep(node, load, "duration", duration);
    keep(node, load, "end", end);
}

void Timers::State::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "day", day);
    keepEach(node, load, "timer", timers);
    keep(node, load, "listed", listed);
}

Timers::Timers(World& theWorld) : Feature(theWorld) {
    answer(Request::SpeedUpTimer, &Timers::speedUp);
    subject("TimePool", &Timers::write);
}

int64_t Timers::today() const {
    return PYX::LocalDay(world.now());
}

// Counts up to the start of the next local day: at 22:00 on an ordinary day this is 7200.
int32_t Timers::restOfDay() const {
    return int32_t(PYX::LocalTime(today() + 1) - world.now());
}

void Timers::born(Hero& hero) {
    // Without this the first tick could take a newly made hero's day for an old one and call
    // nextDay().
    of_[hero].day = today();
}

void Timers::start(Hero& hero, int timer, int32_t seconds) {
    auto& timers = of_[hero].timers;
    // A timer started again replaces the running one, so a number occurs once at most.
    std::erase_if(timers, [timer](const Timer& other) { return other.number == timer; });
    timers.push_back({timer, seconds, world.now() + seconds});
    // Timer 3 sets bit 2, which is 4. stop() leaves the bit set, so the queue stays listed after
    // its end.
    if (timer >= 1 && timer <= kLastListed) of_[hero].listed |= 1 << (timer - 1);
    hero.send(PacketId::TimerSecsChg, NetPacket_IntInt(timer, seconds));
}

void Timers::stop(Hero& hero, int timer) {
    const auto isIt = [timer](const Timer& other) { return other.number == timer; };
    if (std::erase_if(of_[hero].timers, isIt))
        hero.send(PacketId::TimerSecsChg, NetPacket_IntInt(timer, 0));
}

// Gives 0 both for a timer that isn't running and for one that is over but still waits for tick().
int32_t Timers::left(const Hero& hero, int timer) {
    for (const Timer& running : of_[hero].timers)
        if (running.number == timer)
            return int32_t(std::max<int64_t>(running.end - world.now(), 0));
    return 0;
}

void Timers::end(Hero& hero, int timer) {
    // Removed before the features hear of it, so that one of them can start the same timer again
    // in timeIsUp().
    stop(hero, timer);
    world.noteChange();
    for (const auto& [name, feature] : world.features()) feature->timeIsUp(hero, timer);
}

void Timers::tick() {
    for (const auto& hero : world.heroes()) {
        // A client that is still loading would miss the messages, so this waits until it is ready.
        if (hero->online() && !hero->inWorld()) continue;
        State& state = of_[*hero];
        // The numbers are collected first, because end() changes the list that is being read here.
        std::vector<int> over;
        for (const Timer& timer : state.timers)
            if (timer.end <= world.now()) over.push_back(timer.number);
        for (const int timer : over) end(*hero, timer);

        beginDay(*hero);
    }
}

void Timers::beginDay(Hero& hero) {
    // The new day is stored before the features are called. A hero who has missed several days
    // gets one nextDay() for all of them.
    if (std::exchange(of_[hero].day, today()) == today()) return;
    world.noteChange();
    for (const auto& [name, feature] : world.features()) feature->nextDay(hero);
    // A client keeps its daily timer until it is told that the timer has ended.
    hero.send(PacketId::TimerSecsChg, NetPacket_IntInt(kDaily, 0));
    hero.send(PacketId::TimerSecsChg, NetPacket_IntInt(kDaily, restOfDay()));
}

/** Costs an ingot for each minute begun. Other timers have their own prices, or can't be ended. */
void Timers::speedUp(Hero& hero, NetPacket_Int& timer) {
    if (timer.value < 1 || timer.value > kLastListed) return;
    const VipCapability* vip = hero.vip();
    if (!vip || !vip->QueueSpeedUp) return hero.refuse("你的VIP等级不足");
    const int32_t seconds = left(hero, timer.value);
    if (seconds == 0) return hero.refuse("你不需要加速");
    if (!hero.pay(Money_Ingots, QueueSpeedUpPrice(seconds))) return;
    end(hero, timer.value);
}

void Timers::write(const Hero& hero, XmlNode& root) {
    std::vector<Timer> timers = of_[hero].timers;
    // Added to a copy, so the daily timer never enters the saved state.
    timers.push_back({kDaily, kDay, world.now() + restOfDay()});
    for (Timer& timer : timers) {
        XmlNode& node = *root.AddNode("t");
        auto left = uint64_t(std::max<int64_t>(timer.end - world.now(), 0));
        keep(node, 0, "e", timer.number);
        // The whole length, whereas "time" is the rest: 600 and 400 for a timer of 600 seconds
        // begun 200 seconds ago.
        keep(node, 0, "LastSecs", timer.duration);
        keep(node, 0, "time", left);
    }
    keep(root, 0, "bitClient", of_[hero].listed);
}

std::unique_ptr<Feature> make_timers(World& world) {
    return std::make_unique<Timers>(world);
}

} // namespace peers
