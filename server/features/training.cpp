/*
 * Runs at most one ceremony per hero, recorded in the hero's home, where a `Buddy` other than 0
 * means that one is running. `begin` checks the wish, takes the payment, fills the record and
 * starts the timer. The ceremony ends through `timeIsUp` or by the player's wish in `actAtHome`;
 * both lead to `end`, which grants experience for the time passed.
 */
#include "Classes/att/role_attributes.h"
#include "Classes/netpkt/home_records.h"
#include "Classes/rules/timers_kinds.h"
#include "Classes/rules/training_rules.h"
#include "server/features/companions.h"
#include "server/features/home.h"
#include "server/features/timers.h"
#include "server/features/tips.h"

#include <cstdlib>

using namespace Hollowmere;

namespace peers {

namespace {

/** Ceremonies in the hall: the hero trains a companion for some hours. */
class Training : public Feature, public HomeActivity {
public:
    explicit Training(World& theWorld) : Feature(theWorld) {
        answer(Request::TrainBuddy, &Training::begin);
    }

private:
    using Feature::begin;

    // A reference into the home's own record, so assigning to it changes the stored ceremony.
    HomeTraining& of(const Hero& hero) const { return world.get<Home>().of(hero).Training; }

    bool actAtHome(Hero& hero, HomeFuncEvent what, int32_t) override {
        if (what != Home_TrainingEnded) return false;
        if (of(hero).Buddy)
            end(hero);
        else
            hero.refuse("没有正在进行的供奉仪式");
        return true;
    }

    void begin(Hero& hero, NetPacket_BuddyTrain& wish) {
        const VipCapability* vip = hero.vip();
        Companions& companions = world.get<Companions>();
        // The inner call turns the client's id into a unit, the outer one finds its companion.
        // Without a companion, level 0 goes to the rules below.
        const Companion* buddy = companions.find(hero, companions.find(hero, wish.buddy));
        if (!world.get<Home>().of(hero).GetHomeFuncData(HomeFunc_Training))
            return hero.refuse("功能尚未开放");
        if (of(hero).Buddy) return hero.refuse("请先结束当前的供奉仪式");
        // The rows come from the client, so they are judged before they select a price and a table
        // entry.
        if (const char* reason = TrainingObjection(wish.costRow, wish.timeRow, vip))
            return hero.refuse(reason);
        if (const char* reason = TraineeObjection(buddy ? buddy->level : 0, hero.level()))
            return hero.refuse(reason);
        const int64_t price = TrainingPrice(wish.costRow, wish.timeRow);
        // The sign of the price selects the money: -30 costs 30 ingots, 30 costs 30 paper. Paying
        // comes after all objections, so a refused wish costs nothing.
        if (!hero.pay(price < 0 ? Money_Ingots : Money_Paper, int32_t(std::abs(price)))) return;
        const int32_t seconds = theAtt.Buddy_Train_Data[wish.timeRow].Seconds;
        of(hero) = {wish.buddy, wish.timeRow, wish.costRow, uint32_t(seconds / 60)};
        world.get<Timers>().start(hero, TimePool_BuddyTrain, seconds);
        hero.send(PacketId::TrainBuddy, wish);
        world.get<Tips>().remove(hero, "BuddyTrain");
    }

    void timeIsUp(Hero& hero, int timer) override {
        if (timer != TimePool_BuddyTrain || !of(hero).Buddy) return;
        end(hero);
        world.get<Tips>().add(hero, "BuddyTrain", "供奉结束", "鬼仆学完了，去奈何厅看看它。");
    }

    /** If a ceremony is stopped early, the companion gets the experience for the time so far. */
    void end(Hero& hero) {
        // Empties the record first, so that the home is told below when no ceremony is running any
        // more.
        const HomeTraining training = std::exchange(of(hero), {});
        Timers& timers = world.get<Timers>();
        // The timer must be read before it is stopped: a stopped timer has 0 left, which would
        // count as the full duration. Of 120 minutes with 1800 seconds left, 5400 have passed.
        const int64_t passed =
            int64_t(training.Minutes) * 60 - timers.left(hero, TimePool_BuddyTrain);
        timers.stop(hero, TimePool_BuddyTrain);
        // The rate is per hour, at the hero's level now: 1200 for 5400 seconds gives 1800.
        // Fractions are dropped.
        const int64_t learned = TrainingExperience(training.CostRow, hero.level()) * passed / 3600;
        Companions& companions = world.get<Companions>();
        // The unit is 0 if the companion is gone; the ceremony then ends without experience.
        if (const size_t unit = companions.find(hero, training.Buddy); unit && learned > 0)
            companions.addExperience(hero, unit, int32_t(learned));
        world.get<Home>().tell(hero, Home_TrainingEnded, 0);
    }
};

} // namespace

std::unique_ptr<Feature> make_training(World& world) {
    return std::make_unique<Training>(world);
}

} // namespace peers
