#include "server/fight.h"

#include "Classes/att/attribute_content.h"
#include "Classes/rules/formations_rules.h"
#include "server/fight_places.h"
#include "server/fight_targets.h"

#include <algorithm>
#include <cmath>
#include <random>

using namespace Hollowmere;
using Replay = BattleCodes;

namespace peers {

namespace {

constexpr int kGrid = FormationRules::kGrid;
constexpr int kReadyAction = Replay::kReadyAction, kCastAction = Replay::kCastAction;
constexpr int kMostSteps = 1200;     // of a tenth of a second each
constexpr size_t kMostBytes = 60000; // a record must fit into one packet
constexpr int kWayBack = 4;          // steps in which a fighter withdraws
constexpr int kRunStep = 115;        // distance in a step
constexpr int kLastStep = 170;       // avoids a very short one

constexpr int kSurelyHits = 800, kLeastHits = 300; // per mille
constexpr int kFullAnger = 100, kAngerOfBlow = 20, kAngerOfPain = 12;

using Point = Actor::Point;

/** The places by which distances are computed. The second team is on the right. */
Point placeOf(int side, int slot) {
    constexpr int kRow = kGrid * 5 / 4, kFrontDistance = kGrid * 5 / 4;
    const auto [column, row] = FormationRules::PlaceOf(slot);
    const int distance = kFrontDistance + column * kGrid;
    return {4 * kGrid + (side ? distance : -distance), kGrid / 4 + row * kRow};
}

class Fight {
public:
    Fight(const std::string& map, const Team& first, const Team& second, uint32_t seed)
        : record_(map, bonusOf(first), bonusOf(second)), random_(seed) {
        enter(first, 0);
        enter(second, 1);
        setPace();
        skipWaiting();
        for (const Actor& actor : actors_) define(actor);
        record_.endOfFighters();
    }

    Battle run() {
        constexpr int kStepsOfSecond = 10;
        constexpr int kSkill = 2, kEntranceAndEnd = 5; // seconds in which the steps pause
        int step = 0;
        for (; step < kMostSteps && goesOn(); ++step) {
            giveTurn();
            for (Actor& actor : actors_)
                if (actor.life > 0) goesOn() ? act(actor) : stand(actor);
            record_.add(Replay::kStep);
            fillBars();
        }
        for (Actor& actor : actors_)
            if (actor.life > 0) stand(actor);
        record_.add(Replay::kEnd);
        Battle battle{living(1) == 0,
                      std::move(record_),
                      {},
                      step / kStepsOfSecond + skills_ * kSkill + kEntranceAndEnd};
        int64_t left = 0, whole = 0;
        for (const Actor& actor : actors_) {
            if (actor.side == 1) {
                battle.livesLeft.push_back(actor.life);
                continue;
            }
            battle.fallen += actor.life == 0;
            left += actor.life;
            whole += actor.maximumLife;
        }
        battle.lifeLeft = int(100 * left / std::max<int64_t>(whole, 1));
        return battle;
    }

private:
    static uint32_t bonusOf(const Team& team) { return team.formation ? team.formation->ID : 0; }

    void enter(const Team& team, uint8_t side) {
        hasBonus_[side] = team.formation != nullptr;
        std::vector<FightPlaces::Body> bodies;
        for (const Fighter& fighter : team.fighters)
            bodies.push_back({fighter.slot, isLeader(fighter)});
        places_.enter(side, bodies);
        for (const Fighter& fighter : team.fighters) {
            Actor actor{&fighter, uint8_t(actors_.size()), side};
            actor.skill = fighter.skill.record ? fighter.skill : skillOf(*fighter.record);
            actor.home = actor.at = placeOf(side, fighter.slot);
            actor.life = actor.maximumLife = std::max(actor.get(BattleData_MaxLife), 1);
            if (fighter.life > 0) actor.life = std::min(fighter.life, actor.maximumLife);
            actor.anger = std::min(actor.get(BattleData_OriginAnger), kFullAnger);
            const bool first = odds(actor.get(BattleData_AtkFirst));
            // Players strike first at monsters.
            const int start = team.formation ? kReadyAction / 2 : 0;
            actor.action = first ? kReadyAction : start + between(0, kReadyAction / 4);
            actors_.push_back(std::move(actor));
        }
    }

    void define(const Actor& actor) {
        BattleRecord::Place place;
        place.side = actor.side;
        place.slot = actor.fighter->slot;
        place.x = places_.at(actor.number).x;
        place.y = places_.at(actor.number).y;
        place.action = int16_t(actor.action);
        place.speed = int16_t(actor.speed());
        place.life = actor.life;
        place.maximumLife = actor.maximumLife;
        place.commandRate = uint32_t(actor.pace) * 10; // a crowd waits longer, but casts as fast
        const Fighter& fighter = *actor.fighter;
        const uint32_t id = fighter.record->ID;
        if (fighter.kind == Replay::kPlayer)
            record_.player(id, uint32_t(fighter.level), fighter.name, place);
        else if (fighter.kind == Replay::kBuddy)
            record_.buddy(id, uint32_t(fighter.level), place);
        else
            record_.monster(id, place);
    }

    // Random numbers

    int between(int least, int most) {
        return std::uniform_int_distribution<int>(least, most)(random_);
    }
    bool odds(int perMille) { return between(0, 999) < perMille; }

    // Course of the battle

    int living(int side) const {
        return int(std::ranges::count_if(
            actors_, [side](const Actor& actor) { return actor.side == side && actor.life > 0; }));
    }

    bool goesOn() const { return living(0) && living(1) && record_.bytes().size() < kMostBytes; }

    /** Computes the action bars as the client does. */
    void fillBars() {
        for (Actor& actor : actors_) actor.action += gainOf(actor);
    }

    int gainOf(const Actor& actor) const {
        const auto& factors = hasBonus_[actor.side] ? FormationRules::sm_nPlayerAddtionLives
                                                    : FormationRules::sm_nNpcAddtionLives;
        return factors[size_t(living(actor.side))] * actor.speed() / 20;
    }

    /** The record begins shortly before the first action: the viewer only sees the teams enter. */
    void skipWaiting() {
        constexpr int kEntrance = 9; // steps
        const auto isSoon = [this](const Actor& actor) {
            return actor.action + kEntrance * gainOf(actor) >= kReadyAction;
        };
        while (goesOn() && std::ranges::none_of(actors_, isSoon)) fillBars();
    }

    // Turns: a viewer can only follow one blow after the other.

    /** In a crowd each fighter acts less often. Where many blows would be needed, all hit harder,
     *  so that no fight takes long. */
    void setPace() {
        constexpr int kLively = 135, kCrowded = 40, kTogether = 420;
        for (Actor& actor : actors_)
            actor.pace = std::clamp(kTogether / int(actors_.size()), kCrowded, kLively);
        constexpr double kBlows = 30, kMostForce = 12, kFew = 4, kMostFury = 2.2;
        const double force = std::min(blowsToWin(0), blowsToWin(1)) / kBlows;
        force_ = int(100 * std::clamp(force, 1., kMostForce));
        // All who last long enough shall use their skill.
        fury_ =
            int(10 * std::sqrt(force_) * std::clamp(double(actors_.size()) / kFew, 1., kMostFury));
    }

    /** The blows of both sides until this one would have won, if all live until then. */
    double blowsToWin(int side) const {
        double own = 0, blows = 0;
        for (const Actor& actor : actors_) own += actor.side == side;
        for (const Actor& target : actors_) {
            if (target.side == side) continue;
            double damage = 0;
            for (const Actor& actor : actors_)
                if (actor.side == side) damage += double(damageOf(actor, target, 1000));
            blows += target.life * own / std::max(damage, 1.);
        }
        return blows * double(actors_.size()) / std::max(own, 1.);
    }

    /** The next one begins to run when the last blow lands. Who has waited longest comes first. */
    void giveTurn() {
        constexpr int kRunUp = 4; // steps
        if (untilBlow_ > 0) --untilBlow_;
        if (turn_ || untilBlow_ > kRunUp) return;
        for (Actor& actor : actors_)
            if (isReady(actor) && (!turn_ || actor.action > turn_->action)) turn_ = &actor;
        if (!turn_ && untilBlow_ == 0 && std::ranges::none_of(actors_, &Actor::commands)) hurry();
    }

    static bool isReady(const Actor& actor) {
        if (actor.life <= 0 || actor.busy > 0 || actor.rests) return false;
        return actor.commands ? actor.action >= kCastAction
                              : actor.action >= kReadyAction && !canUseSkill(actor);
    }

    static bool isIdle(const Actor& actor) {
        return actor.at == actor.home && actor.busy == 0 && !actor.rests;
    }

    /** While nobody is ready, the bars fill faster. The viewer is told it of those who stand; the
     *  others tell it when they are back. */
    void hurry() {
        constexpr int kHurry = 3;
        for (Actor& actor : actors_) {
            if (actor.life <= 0) continue;
            actor.action += kHurry * gainOf(actor);
            if (isIdle(actor)) wait(actor);
        }
    }

    void endTurn(int stepsUntilBlow) {
        turn_ = nullptr;
        untilBlow_ = stepsUntilBlow;
    }

    // The actions of a fighter in a step.

    void act(Actor& actor) {
        if (actor.rests) {
            actor.rests = false;
            wait(actor);
        }
        if (actor.awaits > 0) --actor.awaits;
        if (actor.busy > 0) {
            if (--actor.busy <= kWayBack && actor.withdraws) withdraw(actor);
            if (actor.busy == 0 && actor.at == actor.home) wait(actor);
        } else if (actor.awaits > 0)
            stand(actor);
        else if (&actor == turn_)
            actor.commands ? cast(actor) : approachOrStrike(actor);
        else if (actor.at != actor.home)
            goHome(actor);
        else if (actor.runs)
            arrive(actor);
        else if (!actor.commands && canUseSkill(actor))
            begin(actor);
    }

    /** Shots and leaps need a distance, so nobody stays beside a fighter who uses them. */
    void withdraw(Actor& actor) {
        actor.at = actor.home;
        if (actor.busy > 0) showStep(actor, places_.goHome(actor.number, actor.busy));
        actor.withdraws = actor.busy > 0;
    }

    static bool canUseSkill(const Actor& actor) {
        return actor.action >= kReadyAction && actor.skill.record && actor.anger >= kFullAnger;
    }

    void wait(Actor& actor) {
        auto action = uint16_t(std::clamp(actor.action, 0, kCastAction));
        actor.action = action;
        actor.runs = false;
        record_.add(Replay::kWait, actor.number, action);
        if (actor.at == actor.home && places_.turnBack(actor.number))
            record_.add(Replay::kTurnBack, actor.number);
    }

    /** Otherwise it would run on, through its target or away from a blow. */
    void stand(Actor& actor) {
        if (actor.runs) wait(actor);
    }

    void begin(Actor& actor) {
        uint32_t id = actor.skill.record->ID;
        actor.commands = true;
        record_.add(Replay::kCommand, actor.number, varint(id));
    }

    /** Returns the distance before the step. */
    static double runTo(Actor& actor, Point goal) {
        const Point way{goal.x - actor.at.x, goal.y - actor.at.y};
        const double distance = std::hypot(way.x, way.y);
        actor.at = distance <= kLastStep ? goal
                                         : Point{actor.at.x + int(way.x * kRunStep / distance),
                                                 actor.at.y + int(way.y * kRunStep / distance)};
        return distance;
    }

    /** Who has not moved has arrived. */
    void showStep(Actor& actor, bool moved) {
        if (!moved) return stand(actor);
        actor.runs = true;
        auto [x, y] = places_.at(actor.number);
        record_.add(Replay::kMove, actor.number, x, y);
    }

    void goHome(Actor& actor) {
        const double beyond = runTo(actor, actor.home) - kLastStep;
        const int steps = beyond > 0 ? 1 + int(std::ceil(beyond / kRunStep)) : 1;
        showStep(actor, places_.goHome(actor.number, steps + 1));
    }

    /** Every run ends with a short step, because the figure does not stop at once. */
    void arrive(Actor& actor, const Actor* target = nullptr) {
        if (actor.runs)
            showStep(actor, target ? places_.approach(actor.number, target->number, 1)
                                   : places_.goHome(actor.number, 1));
    }

    /** Fighters from the back rows keep a distance, so that they do not stand on each other. */
    static int reachOf(const Actor& actor) {
        return kGrid * 4 / 5 + actor.fighter->slot / 3 * kGrid / 4;
    }
    static Point before(const Actor& target, const Actor& actor) {
        return {target.at.x + (target.side ? -reachOf(actor) : reachOf(actor)),
                target.at.y + (actor.home.y - target.home.y) * 3 / 5};
    }

    void approachOrStrike(Actor& actor) {
        Actor& target = nearestOpponent(actors_, actor);
        const Point goal = before(target, actor);
        const auto distance = [&actor](Point place) {
            return std::hypot(place.x - actor.at.x, place.y - actor.at.y);
        };
        // Otherwise two fighters who run towards each other could pass each other again and again.
        const bool close = distance(goal) < kRunStep || distance(target.at) <= reachOf(actor);
        if (actor.near() && !close) {
            const int steps = std::max(int(runTo(actor, goal) / kRunStep), 1); // then it is close
            showStep(actor, places_.approach(actor.number, target.number, steps + 1));
            return;
        }
        if (untilBlow_ > 0) return arrive(actor, actor.near() ? &target : nullptr);
        constexpr int kBetweenBlows = 7; // steps
        endTurn(kBetweenBlows);
        places_.face(actor.number, target.number);
        record_.add(Replay::kAttack, actor.number, target.number);
        actor.runs = false;
        actor.action = 0;
        const BattleAttribute& record = *actor.fighter->record;
        actor.busy = record.AtkDuration / 100;
        target.awaits = record.AtkStartTime / 100 + 1;
        actor.withdraws = actor.near() && !target.near();
        countTurn(actor);
        // A blow that was stronger than necessary leaves strength for the next one.
        const int before = target.life, damage = strike(actor, target, 1000);
        if (damage > before) actor.action = int(int64_t(kReadyAction) * (damage - before) / damage);
        gainAnger(actor, kAngerOfBlow * fury_ / 100 + actor.get(BattleData_AddAnger));
        endTurnOfStates(actor);
    }

    // Skills

    void cast(Actor& actor) {
        if (untilBlow_ > 0) return;
        constexpr int kAfterSkill = 3; // steps
        endTurn(kAfterSkill);
        const SkillAttribute& skill = *actor.skill.record;
        ++skills_;
        actor.commands = false;
        const std::vector<Actor*> targets = targetsOfSkill(actors_, actor);
        if (!skill.Friendly && skill.FireRange < 2) {
            actor.at = before(*targets[0], actor);
            places_.approach(actor.number, targets[0]->number, 1);
            auto [x, y] = places_.at(actor.number);
            record_.add(Replay::kStepForward, actor.number, x, y);
        }
        places_.face(actor.number, targets[0]->number);
        uint32_t id = skill.ID;
        record_.add(Replay::kSkill, actor.number, targets[0]->number, varint(id));
        actor.runs = false;
        actor.action = 0;
        actor.rests = true;
        countTurn(actor);
        const int hits = release(actor, targets);
        gainState(actor, actor.skill.ownState);
        gainAnger(actor, actor.skill.anger + actor.skill.effects.anger * hits - actor.anger);
        endTurnOfStates(actor);
    }

    /** Returns how many units the skill has hit. */
    int release(Actor& actor, const std::vector<Actor*>& targets) {
        const std::vector<Actor*> beside = besideTargets(actors_, actor, targets);
        SkillEffects weaker = actor.skill.effects;
        weaker.power = weaker.power * actor.skill.spread / 1000;
        int hits = 0;
        for (Actor* target : targets) hits += affect(actor, *target, actor.skill.effects);
        for (Actor* other : beside) hits += affect(actor, *other, weaker);
        return hits;
    }

    /** False if the target has dodged everything: then it also gets no state. */
    bool affect(Actor& actor, Actor& target, const SkillEffects& effects) {
        if (effects.healing > 0)
            hurt(target, -actor.attack() * effects.healing / 1000 * force_ / 100, false);
        if (effects.power > 0) {
            int damage = strike(actor, target, effects.power, effects.thumps);
            if (target.life > 0 && odds(effects.again))
                damage += strike(actor, target, effects.power, effects.thumps);
            if (damage == 0) return false;
            const int drained = damage * effects.drain / 1000;
            if (drained > 0 && actor.life < actor.maximumLife) hurt(actor, -drained, false);
        }
        gainState(target, effects.state);
        return true;
    }

    /** States of the same sign do not add up: the stronger change lasts for the new turns. */
    void gainState(Actor& target, const SkillEffects::State& state) {
        if (target.life <= 0 || !BattleData::Exists(state.kind) || !odds(state.odds)) return;
        const Actor::State gained{BattleDataClassify(state.kind), state.change, state.turns};
        uint8_t sign = gained.sign();
        const auto same = std::ranges::find(target.states, sign, &Actor::State::sign);
        if (same == target.states.end()) {
            target.states.push_back(gained);
            record_.add(Replay::kBufferGain, target.number, sign);
            return;
        }
        const auto stronger = [](int32_t one, int32_t other) {
            return std::abs(one) > std::abs(other) ? one : other;
        };
        same->change = {stronger(same->change.value, state.change.value),
                        stronger(same->change.bonus, state.change.bonus)};
        same->turns = std::max(same->turns, state.turns);
    }

    /** The duration of a state is counted in turns of its fighter. Called before the blow: those
     *  that he gives himself begin with the next turn. */
    static void countTurn(Actor& actor) {
        for (Actor::State& state : actor.states) --state.turns;
    }
    void endTurnOfStates(Actor& actor) {
        std::erase_if(actor.states, [&](const Actor::State& state) {
            if (state.turns > 0) return false;
            uint8_t sign = state.sign();
            record_.add(Replay::kBufferLoss, actor.number, sign);
            return true;
        });
    }

    // Attacks

    static int64_t damageOf(const Actor& actor, const Actor& target, int power) {
        const int64_t attack = int64_t(actor.attack()) * power / 1000;
        return attack * attack / std::max<int64_t>(attack + defenceOf(actor, target), 1);
    }

    static int defenceOf(const Actor& actor, const Actor& target) {
        return target.get(actor.usesMagic() ? BattleData_MagicDefence : BattleData_PhysicDefence);
    }

    /** A thump takes a part of the whole life, per mille, whatever the target wears. Only armour
     *  far beyond the attack softens it much. */
    static int64_t thumpOf(const Actor& actor, const Actor& target, int part) {
        constexpr int kWeight = 8; // of the attack against the armour
        const int64_t attack = int64_t(actor.attack()) * kWeight;
        return int64_t(target.maximumLife) * part / 1000 * attack /
               std::max<int64_t>(attack + defenceOf(actor, target), 1);
    }

    /** Returns the damage. */
    int strike(Actor& actor, Actor& target, int power, bool thumps = false) {
        const int hit = kSurelyHits + actor.get(BattleData_Hit) - target.get(BattleData_Dodge);
        if (!odds(std::max(hit, kLeastHits))) {
            record_.add(Replay::kDodge, target.number);
            return 0;
        }
        int64_t damage =
            thumps ? thumpOf(actor, target, power) * between(900, 1100) / 1000
                   : damageOf(actor, target, power) * between(1200, 1450) / 1000 * force_ / 100;
        const bool critical =
            odds(actor.get(BattleData_Critical) - target.get(BattleData_Toughness));
        if (critical) damage = damage * 3 / 2;
        if (odds(target.get(BattleData_Block) - actor.get(BattleData_Break))) {
            record_.add(Replay::kBlock, target.number);
            damage /= 2;
        }
        const int taken = int(std::clamp<int64_t>(damage, 1, INT32_MAX));
        hurt(target, taken, critical);
        gainAnger(target, kAngerOfPain * fury_ / 100);
        return taken;
    }

    /** A negative amount heals. The record contains the whole damage, also of a last blow. */
    void hurt(Actor& target, int amount, bool critical) {
        const int life =
            int(std::clamp<int64_t>(int64_t(target.life) - amount, 0, target.maximumLife));
        int32_t newLife = life, change = amount > 0 ? amount : target.life - life;
        target.life = life;
        auto unit = uint8_t(target.number | (critical ? Replay::kCriticalHit : 0));
        record_.add(Replay::kHit, unit, zigzag(newLife, change));
        if (life > 0) return;
        target.commands = false;
        places_.fall(target.number);
        record_.add(Replay::kDeath, target.number);
    }

    void gainAnger(Actor& actor, int more) {
        if (actor.life <= 0 || !actor.skill.record) return;
        auto anger = uint8_t(std::clamp(actor.anger + more, 0, kFullAnger));
        if (anger == actor.anger) return;
        actor.anger = anger;
        record_.add(Replay::kAnger, actor.number, anger);
    }

    BattleRecord record_;
    std::mt19937 random_;
    std::vector<Actor> actors_;
    FightPlaces places_;
    bool hasBonus_[2] = {};
    Actor* turn_ = nullptr;        // who runs, strikes or casts
    int untilBlow_ = 0;            // steps until the next blow may begin
    int skills_ = 0;               // that were cast
    int force_ = 100, fury_ = 100; // per cent of the usual damage and anger
};

} // namespace

Skill skillOf(const BattleAttribute& record) {
    return Skill(theAtt.Find<SkillAttribute>(record.SkillId));
}

Battle fight(const std::string& map, const Team& first, const Team& second, uint32_t seed) {
    return Fight(map, first, second, seed).run();
}

void encourage(Team& team, int32_t perMille) {
    constexpr BattleDataClassify kRaised[] = {BattleData_MaxLife, BattleData_PhysicDamage,
                                              BattleData_MagicDamage, BattleData_PhysicDefence,
                                              BattleData_MagicDefence};
    for (Fighter& fighter : team.fighters)
        for (const BattleDataClassify kind : kRaised) fighter.statistics.Add(kind, {0, perMille});
}

void weaken(Team& team, int32_t percent) {
    constexpr int kMost = 90;
    for (Fighter& fighter : team.fighters)
        for (const BattleDataClassify kind : {BattleData_PhysicDamage, BattleData_MagicDamage}) {
            const int value = fighter.statistics.Get(kind).value;
            fighter.statistics.Add(kind, {-value * std::min(percent, kMost) / 100, 0});
        }
}

Team monsters(std::span<const _GUID> slots) {
    Team team;
    for (size_t slot = 0; slot < slots.size() && slot < size_t(FormationRules::kSlots); ++slot) {
        const auto* record = theAtt.Find<BattleNpcAttribute>(slots[slot]);
        if (!record) continue;
        Fighter& fighter = team.fighters.emplace_back();
        fighter.record = record;
        fighter.level = record->Level;
        fighter.statistics = record->BD;
        fighter.slot = uint8_t(slot);
    }
    return team;
}

} // namespace peers
