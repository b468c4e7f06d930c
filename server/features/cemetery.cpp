/*
 * Runs the training of ghost fires, at home or in another hero's cemetery. A training consists of
 * Host in the record of the fire's hero, Guest in the record of another owner, and a timer, and
 * settle and end keep the three in step. Requests arrive in act and world events in tick, timeIsUp
 * and entered, but both use the same steps: settle starts a training, updateSaved works out the
 * gain so far, depart pays it out through learn, and end also clears the host and stops the timer.
 * A training at home sets Host to the hero's own name and leaves Guest alone.
 */
#include "server/features/cemetery.h"

#include "Classes/netpkt/common_records.h"
#include "Classes/rules/cemetery_rules.h"
#include "Classes/rules/timers_kinds.h"
#include "server/chance.h"
#include "server/features/activities.h"
#include "server/features/friends.h"
#include "server/features/home.h"
#include "server/features/skills.h"
#include "server/features/timers.h"
#include "server/features/tips.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

namespace {

constexpr int32_t kMinute = 60;

} // namespace

// As toldMinutes starts at -1 after loading, the first tellHostTime finds a difference and sends
// the time.
void Cemetery::State::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "minutes", minutes);
    keep(node, load, "experience", experience);
    keep(node, load, "phosphor", phosphor);
    keep(node, load, "visit", visit);
}

Cemetery::Cemetery(World& theWorld) : Feature(theWorld) {
    answer(Request::Cemetery, &Cemetery::act);
    order("guest", &Cemetery::orderGuest);
}

HomeCemetery& Cemetery::of(const Hero& hero) const {
    return world.get<Home>().of(hero).Cemetery;
}

int32_t Cemetery::offers(const Hero& owner, HomeFuncClassify function) const {
    return world.get<Home>().of(owner).GetHomeFuncData(function);
}

// Null also stands for a host whom findHero doesn't know. Callers use it to decide whether another
// hero must be told.
Hero* Cemetery::hostOf(const Hero& hero) const {
    const std::string host = of(hero).Host.c_str();
    return host.empty() || host == hero.name ? nullptr : world.findHero(host);
}

void Cemetery::tell(const Hero& hero, HomeFuncEvent event, int32_t value) const {
    hero.send(PacketId::HomeCemeteryInt, NetPacket_IntInt(event, value));
}

bool Cemetery::hasRoom(const Hero& owner) {
    // A guest whom neighbourIn returns counts as room. Whoever relies on that must end his
    // training before calling settle, which overwrites Guest without looking at it.
    return offers(owner, HomeFunc_FireTime) > 0 &&
           (of(owner).Guest.IsEmpty() || neighbourIn(owner));
}

Hero* Cemetery::neighbourIn(const Hero& owner) const {
    Home& home = world.get<Home>();
    Hero* guest = world.findHero(of(owner).Guest.c_str());
    // This line answers for an empty cemetery and for a resident's fire, which can always be
    // displaced. Below it the guest is a player, whose fire gives way only in a resident's
    // cemetery, once he is offline and has no minutes left.
    if (!guest || !home.isLivedIn(*guest)) return guest;
    const bool isLeftBehind = !guest->online() && !of(*guest).MinutesLeft;
    return isLeftBehind && !home.isLivedIn(owner) ? guest : nullptr;
}

void Cemetery::act(Hero& hero, NetPacket_IntString& request) {
    switch (request.value) {
    case Home_FireLives:
        return moveIn(hero, request.text.c_str());
    case Home_FireEnds:
        // Without a host, the player has tapped twice before the answer.
        return of(hero).Host.IsEmpty() ? void() : end(hero, nullptr);
    case Home_ExpelGuest:
        return expelGuest(hero);
    case Home_Phosphor:
    case Home_FireIngots:
        return speedUp(hero, request.value == Home_FireIngots);
    }
}

// Training

void Cemetery::moveIn(Hero& hero, const std::string& name) {
    // A repeated request for the present host must stop here, or settle would pay out the running
    // training and start it again.
    if (of(hero).Host == XString(name)) return;
    if (name == hero.name) {
        // The hero's own fire needs no room, because it doesn't occupy Guest: it can train at home
        // while a friend's fire is there too.
        if (offers(hero, HomeFunc_Skills) && offers(hero, HomeFunc_FireTime))
            return settle(hero, hero);
        return hero.refuse("入住功能尚未开启");
    }
    Society& society = world.get<Society>();
    Hero* owner = world.findHero(name);
    if (!owner || !society.isFriend(hero, *owner) || society.blocks(*owner, hero))
        return hero.refuse("未找到好友信息");
    if (!hasRoom(*owner)) return hero.refuse("好友家已经有住户了");
    // The displaced fire must end first. Its depart clears the owner's Guest, which would
    // otherwise wipe out the name that settle is about to write.
    if (Hero* neighbour = neighbourIn(*owner)) end(*neighbour, nullptr);
    settle(hero, *owner);
}

void Cemetery::settle(Hero& hero, Hero& owner) {
    // The longer of the two training times counts, while the experience starts from the owner's
    // offer alone. With 14400 seconds at home and 28800 at the owner's, the fire trains for 28800
    // seconds, which is stored as 480 minutes.
    const int32_t seconds =
        std::max(offers(hero, HomeFunc_FireTime), offers(owner, HomeFunc_FireTime));
    HomeCemetery& cemetery = of(hero);
    // A fire that moves is paid for its old training before anything is overwritten, since depart
    // still needs the old host, the old duration and the old timer.
    if (!cemetery.Host.IsEmpty()) depart(hero, nullptr);
    of_[hero].minutes = seconds / kMinute;
    of_[hero].experience = offers(owner, HomeFunc_FireExp);
    cemetery.Host = owner.name.c_str();
    cemetery.Saved = 0;
    cemetery.MinutesLeft = uint32_t(seconds / kMinute);
    world.get<Timers>().start(hero, TimePool_GhostFire, seconds);
    hero.send(PacketId::Cemetery, NetPacket_IntString(Home_FireLives, cemetery.Host));
    tell(hero, Home_FireMinutes, int32_t(cemetery.MinutesLeft));
    if (&owner == &hero) return;
    of(owner).Guest = hero.name.c_str();
    of(owner).GuestLevel = cemetery.FireLevel;
    owner.send(PacketId::Cemetery, NetPacket_IntString(Home_GuestCame, of(owner).Guest));
    tell(owner, Home_GuestLevel, int32_t(cemetery.FireLevel));
    // This has to follow the new Host and the started timer, because tellHost finds the owner
    // through the one and the remaining time through the other.
    tellHost(hero);
}

void Cemetery::depart(Hero& hero, const Hero* by) {
    // Saved may be older than the timer, so it is brought up to date before it is paid out.
    updateSaved(hero);
    if (Hero* owner = hostOf(hero)) {
        of(*owner).Guest.Empty();
        of(*owner).GuestLevel = 0;
        tell(*owner, Home_GuestLeft, by == owner);
    }
    // The exchange empties Saved while reading it, so the same experience can't be paid twice.
    learn(hero, int32_t(std::exchange(of(hero).Saved, 0u)));
}

void Cemetery::end(Hero& hero, const Hero* by) {
    // Host may only be cleared after this call. Without it, depart would not find the owner, whose
    // Guest would keep naming a fire that has gone.
    depart(hero, by);
    of(hero).Host.Empty();
    of(hero).MinutesLeft = 0;
    world.get<Timers>().stop(hero, TimePool_GhostFire);
    world.get<Society>().renew(hero); // the client may request to return there at once
    hero.send(PacketId::Cemetery, NetPacket_IntString(Home_FireEnds, by ? by->name.c_str() : ""));
}

void Cemetery::expelGuest(Hero& owner) {
    if (Hero* guest = world.findHero(of(owner).Guest.c_str())) end(*guest, &owner);
    // The pause in visit is measured from this time. moveIn doesn't look at it, so a friend's fire
    // can still come immediately.
    of_[owner].visit = uint64_t(world.now()); // nobody else takes his place at once
}

void Cemetery::learn(Hero& hero, int32_t experience) {
    if (experience <= 0) return;
    HomeCemetery& cemetery = of(hero);
    const uint32_t before = cemetery.FireLevel;
    cemetery.FireExp += uint32_t(experience);
    // FireExp holds only the progress within the present level. If two levels needed 100 and 150,
    // a fire with 80 that gains 200 would reach 280, rise twice and keep 30. A need of zero or
    // less ends the loop, whatever experience is left.
    for (int32_t needed; (needed = FireExperienceNeeded(cemetery.FireLevel)) > 0 &&
                         cemetery.FireExp >= uint32_t(needed);) {
        cemetery.FireExp -= uint32_t(needed);
        ++cemetery.FireLevel;
    }
    tell(hero, Home_FireGained, experience);
    if (const auto levels = int32_t(cemetery.FireLevel - before)) {
        tell(hero, Home_FireLevel, int32_t(cemetery.FireLevel));
        // The secrets first: an open list is filled again when the points arrive.
        for (int32_t level = 0; level < levels; ++level) world.get<Skills>().unlockNext(hero);
        hero.setValue(Value_SkillPoints,
                      hero.value(Value_SkillPoints) + levels * kSkillPointsOfFireLevel);
    }
    tell(hero, Home_FireExp, int32_t(cemetery.FireExp));
    if (world.get<Home>().isLivedIn(hero))
        world.get<Activities>().count(hero, Activity::GatherGhostFire);
}

// Time

/** The paid amount is sometimes doubled. */
void Cemetery::speedUp(Hero& hero, bool ingots) {
    constexpr int32_t kMinutes = 15;
    HomeCemetery& cemetery = of(hero);
    const VipCapability* vip = hero.vip();
    if (const char* reason = FireSpeedUpObjection(cemetery, ingots, vip))
        return hero.refuse(reason);
    // The price is taken before IngotsUsed goes up, so it belongs to the uses made so far. A
    // failed payment leaves the counters and the timer as they were.
    if (ingots && !hero.pay(Money_Ingots, int32_t(FireSpeedUpPrice(cemetery)))) return;
    const int32_t usual = ingots ? 2 * kMinutes : kMinutes;
    // Phosphor saves 15 minutes and ingots save 30; one time in five this becomes 30 or 60.
    const int32_t minutes = std::bernoulli_distribution(0.2)(chance()) ? 2 * usual : usual;
    // The two counts run in opposite directions: ingots report the uses made, phosphor the amount
    // that remains.
    const uint32_t count = ingots ? ++cemetery.IngotsUsed : --cemetery.Phosphor;
    // The low byte contains the minutes that were saved.
    tell(hero, ingots ? Home_FireIngots : Home_Phosphor, int32_t(count << 8 | uint32_t(minutes)));
    shorten(hero, minutes);
}

void Cemetery::shorten(Hero& hero, int32_t minutes) {
    Timers& timers = world.get<Timers>();
    // The division drops a started minute in the hero's favour: with 1000 seconds left, 15 saved
    // minutes leave 16 - 15 = 1 minute.
    const int32_t left = timers.left(hero, TimePool_GhostFire) / kMinute - minutes;
    if (left <= 0) {
        timers.stop(hero, TimePool_GhostFire);
        return finish(hero);
    }
    timers.start(hero, TimePool_GhostFire, left * kMinute);
    of(hero).MinutesLeft = uint32_t(left);
    tell(hero, Home_FireMinutes, left);
    // updateSaved reads the timer, so it has to run after the restart. The skipped minutes then
    // count as trained.
    updateSaved(hero);
    tellHost(hero);
}

void Cemetery::timeIsUp(Hero& hero, int timer) {
    if (timer == TimePool_GhostFire && !of(hero).Host.IsEmpty()) finish(hero);
}

/** A player collects the experience with a button; the fire of a resident starts its next
 *  training. */
void Cemetery::finish(Hero& hero) {
    of(hero).MinutesLeft = 0;
    tell(hero, Home_FireMinutes, 0);
    updateSaved(hero);
    tellHost(hero);
    // For a player, Host and Saved stay as they are and the place remains taken until a request
    // ends the training. A resident's fire is paid at once, which frees it for the next visit.
    if (!world.get<Home>().isLivedIn(hero)) end(hero, nullptr);
}

/** If the cemetery is raised during the training, the fire gains as much as it offers then. */
void Cemetery::updateSaved(Hero& hero) {
    State& training = of_[hero];
    const Hero* host = hostOf(hero);
    // The maximum means that the promised experience can rise during a training but never fall,
    // even if the offer does.
    training.experience =
        std::max(training.experience, offers(host ? *host : hero, HomeFunc_FireExp));
    HomeCemetery& cemetery = of(hero);
    const int64_t whole = int64_t(training.minutes) * kMinute;
    if (whole <= 0) return;
    const int64_t left = world.get<Timers>().left(hero, TimePool_GhostFire);
    // The gain grows evenly with the time. For 1000 experience in 480 minutes, 7200 of 28800
    // seconds left give 1000 * 21600 / 28800 = 750. The 64-bit operands keep the product from
    // overflowing.
    const auto saved = uint32_t(training.experience * std::max<int64_t>(whole - left, 0) / whole);
    // This runs on each tick for a fire with a host, so an unchanged amount must not cause packets
    // or a note of change.
    if (std::exchange(cemetery.Saved, saved) == saved) return;
    tell(hero, Home_FireSaved, int32_t(saved));
    if (host) tell(*host, Home_GuestSaved, int32_t(saved));
    world.noteChange();
}

/** The host's document does not contain the state of the guest's fire, so it is sent. */
void Cemetery::tellHost(Hero& hero) {
    const Hero* owner = hostOf(hero);
    if (!owner) return;
    tell(*owner, Home_GuestSaved, int32_t(of(hero).Saved));
    // No real time equals -1, so the call below sends the minutes even if the host has had the
    // same number before.
    of_[hero].toldMinutes = -1;
    tellHostTime(hero);
}

/** Sends the remaining time once a minute, because the host's dialog starts with the last
 *  number. */
void Cemetery::tellHostTime(Hero& hero) {
    const Hero* owner = hostOf(hero);
    const int32_t left = world.get<Timers>().left(hero, TimePool_GhostFire);
    // Rounds up: 61 seconds count as 2 minutes, 60 as 1, and only 0 as none.
    const int32_t minutes = (left + kMinute - 1) / kMinute;
    if (owner && std::exchange(of_[hero].toldMinutes, minutes) != minutes)
        tell(*owner, Home_GuestMinutes, minutes);
}

void Cemetery::entered(Hero& hero) {
    if (Hero* guest = world.findHero(of(hero).Guest.c_str())) tellHost(*guest);
}

void Cemetery::nextDay(Hero& hero) {
    // Records what today's amount is based on, so that givePhosphor adds only what an upgrade
    // brings beyond it.
    of_[hero].phosphor = offers(hero, HomeFunc_GhostFire);
}

/** After an upgrade of the cemetery, the hero gets the additional amount on the same day. */
void Cemetery::givePhosphor(Hero& hero) {
    const int32_t allowed = offers(hero, HomeFunc_GhostFire);
    // If 3 were recorded and the cemetery now offers 5, the hero gets 2 more. Storing the new
    // allowance keeps the next tick from giving them again.
    const int32_t more = allowed - of_[hero].phosphor;
    if (more <= 0) return;
    of_[hero].phosphor = allowed;
    world.get<Home>().changeAmount(hero, HomeValue_Phosphor, more);
    world.noteChange();
}

void Cemetery::tick() {
    for (const auto& hero : world.heroes()) {
        // A finished training of a player still has its Host but no minutes left, so the host is
        // no longer told the time.
        if (!of(*hero).Host.IsEmpty()) updateSaved(*hero);
        if (of(*hero).MinutesLeft) tellHostTime(*hero);
        if (!world.get<Home>().isLivedIn(*hero)) continue;
        givePhosphor(*hero);
        visit(*hero);
    }
}

// Guests

/** The fire of a resident looks for an empty cemetery. At first a player should only see the own
 *  fire there. */
void Cemetery::visit(Hero& owner) {
    constexpr uint64_t kPause = 3 * 60 * kMinute;
    if (of(owner).FireLevel < 2) return;
    const auto now = uint64_t(world.now());
    uint64_t& last = of_[owner].visit;
    if (!hasRoom(owner) || !of(owner).Guest.IsEmpty() || last + kPause > now) return;
    // The attempt counts even if the chosen resident turns out to be training already; the next
    // one then waits for the whole pause of 10800.
    last = now;
    const std::vector<Hero*> residents = world.get<Home>().residents();
    if (!residents.empty())
        if (Hero& neighbour = *anyOf(residents); of(neighbour).Host.IsEmpty())
            settle(neighbour, owner);
    world.noteChange();
}

/** "guest 柳三更": the fire of that hero comes to train. */
bool Cemetery::orderGuest(Hero& hero, std::istream& words) {
    std::string name;
    words >> name;
    Hero* guest = world.findHero(name);
    if (!guest || guest == &hero) return false;
    // Both old trainings are ended first, so that no other fire keeps this hero as its host and no
    // other owner keeps this guest. The order skips the checks for friendship and room.
    if (Hero* other = world.findHero(of(hero).Guest.c_str())) end(*other, nullptr);
    if (!of(*guest).Host.IsEmpty()) end(*guest, nullptr);
    settle(*guest, hero);
    return true;
}

std::unique_ptr<Feature> make_cemetery(World& world) {
    return std::make_unique<Cemetery>(world);
}

} // namespace peers
