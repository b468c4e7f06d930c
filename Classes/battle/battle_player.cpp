/*
 * Plays back a fight from a record received as a packet. Initialize copies the record and reads
 * the fighters into both formations; after that each PlayOneAction call reads one code and runs
 * its handler, which updates the fighter's state and reports through the On... methods. Attacks
 * are gathered in attack_ instead: hits, dodges, blocks and gained buffers join it until a later
 * step forward, attack or skill presents it. Reads must match the record byte for byte, since one
 * field too many or too few shifts all that follow.
 */
#include "Classes/battle/battle_player.h"

#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/wire.h"
#include "Classes/unit/buddy_unit.h"
#include "Classes/unit/player_unit.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

constexpr int kFarthest = 1'000'000; // limit of values on the bar
constexpr int kQuickSpeed = 500;     // speed of a command that takes no time

std::shared_ptr<QVBattleUnit> makeUnit(uint8_t kind) {
    switch (kind) {
    case QVBattlePlayer::kMonster:
        return std::make_shared<QVBattleNpc>();
    case QVBattlePlayer::kPlayer:
        return std::make_shared<QVPlayerUnit>();
    case QVBattlePlayer::kBuddy:
        return std::make_shared<QVBuddyUnit>();
    default:
        return nullptr;
    }
}

// Only the sign of CmdSpeed matters here. A base speed of 120 at a command rate of 1500 gives 120
// * 1000 / 1500 = 80. The product is formed in 64 bits, and the floor of 1 keeps a quotient that
// rounds to 0 from stopping the fighter.
int commandSpeed(const QVFormationState& state) {
    if (!state.skill) return state.baseSpeed;
    if (state.skill->CmdSpeed <= 0) return kQuickSpeed;
    return int(std::max<int64_t>(int64_t(state.baseSpeed) * 1000 / state.commandRate, 1));
}

} // namespace

template <class... Fields>
bool QVBattlePlayer::read(Fields&&... fields) {
    Wire<NetReadStream>{*reader_}(fields...);
    return !reader_->failed();
}

// The fighters

bool QVBattlePlayer::Initialize(NetReadStream packet) {
    const std::string_view body = packet.ReadRest();
    // The reader works on this buffer, so record_ must not change while reader_ is in use. The
    // body goes behind room for a NetHeader.
    record_.resize(sizeof(Iocp::NetHeader));
    record_.insert(record_.end(), body.begin(), body.end());
    reader_.emplace(record_.data(), uint32_t(record_.size()));
    states_.clear();

    uint32_t bonuses[2];
    if (!read(sceneName_) || !InitScene() || !read(varint(bonuses[0], bonuses[1]))) return false;
    for (int side = 0; side < 2; ++side) {
        *sides_[side] = {};
        sides_[side]->bonus = REF<FormationIntensifyAttribute>::share(
            theAtt.Find<FormationIntensifyAttribute>(bonuses[side]));
    }
    if (!readDefines()) return false;
    for (const auto& side : sides_) side->UpdateStates();
    // Nobody has died yet; this reports the lives at the start.
    reportLives({});
    return true;
}

bool QVBattlePlayer::readDefines() {
    while (true) {
        // Remembers the place before the code, because kEnd belongs to the actions and must be
        // read again by PlayOneAction.
        const NetReadStream before = *reader_;
        uint8_t kind;
        if (!read(kind)) return false;
        if (kind == kNoDefine) return true;
        if (kind == kEnd) {
            reader_ = before; // a record without any action
            return true;
        }
        if (!readDefine(kind)) return false;
    }
}

bool QVBattlePlayer::readDefine(uint8_t kind) {
    const Unit unit = makeUnit(kind);
    if (!unit || !unit->ReadBattleUnitDefine(*reader_)) return false;
    uint8_t place;
    int16_t x, y, action, speed;
    int32_t maximumLife, life, commandRate;
    if (!read(place, x, y, action, speed, zigzag(maximumLife, life), varint(commandRate)))
        return false;
    // The high four bits are the side and the low four the slot: 0x13 is side 1, slot 3. A slot
    // can be filled only once.
    const int side = place >> 4, slot = place & 15;
    if (side > 1 || slot >= QVFormation::kSlots || sides_[side]->slots[size_t(slot)].unit)
        return false;

    // Points into the formation's slot instead of copying it, so what the actions write is seen
    // there too.
    const State state(sides_[side], &sides_[side]->slots[size_t(slot)]);
    state->unit = unit;
    state->x = x;
    state->y = y;
    state->action = action;
    state->speed = state->baseSpeed = speed;
    state->maximumLife = maximumLife;
    state->life = state->shownLife = life;
    // 0 stands for a rate of 1000, which leaves the speed unchanged and keeps commandSpeed from
    // dividing by zero.
    state->commandRate = commandRate ? commandRate : 1000;
    state->side = side;
    // Actions name a fighter by this position in states_, so the order of the definitions matters.
    state->index = int(states_.size());
    states_.push_back(state);
    return true;
}

// The actions

const QVBattlePlayer::Operation QVBattlePlayer::kOperations[kEnd] = {
    nullptr, // a step of time
    nullptr,
    nullptr,
    nullptr,
    &QVBattlePlayer::wait,
    &QVBattlePlayer::command,
    &QVBattlePlayer::anger,
    &QVBattlePlayer::move,
    &QVBattlePlayer::stepForward,
    &QVBattlePlayer::attack,
    &QVBattlePlayer::skill,
    nullptr, // a hit has a flag in its unit byte and is read elsewhere
    &QVBattlePlayer::dodge,
    &QVBattlePlayer::block,
    &QVBattlePlayer::pair,
    &QVBattlePlayer::death,
    &QVBattlePlayer::bufferGain,
    &QVBattlePlayer::bufferLoss,
    &QVBattlePlayer::turnBack,
};

// Returns 1 after a step of time, 0 after another action and -1 at the end, which a damaged record
// or a missing reader also reaches.
int QVBattlePlayer::PlayOneAction() {
    uint8_t code = kEnd;
    if (reader_ && read(code) && code == kStep) {
        playStep();
        return 1;
    }
    if (playAction(code)) return 0;
    if (reader_) reader_->Fail(); // further calls then return the same result
    OnPlayFinished();
    return -1;
}

bool QVBattlePlayer::playAction(uint8_t code) {
    if (code == kHit) return hit();
    const Operation operation = code < kEnd ? kOperations[code] : nullptr;
    if (!operation) return false;
    // The operations in the table share a leading unit byte, read here, so the handlers read just
    // what follows it.
    const State state = readState();
    return state && (this->*operation)(state);
}

QVBattlePlayer::State QVBattlePlayer::findState(size_t index) const {
    return index < states_.size() ? states_[index] : nullptr;
}

QVBattlePlayer::State QVBattlePlayer::readState() {
    uint8_t index;
    return read(index) ? findState(index) : nullptr;
}

void QVBattlePlayer::playStep() {
    for (const State& state : states_) {
        // With a stepFactor of 1 and a speed of 200 the bar moves by 200 / 20 = 10.
        const int64_t action = int64_t(state->action) + state->stepFactor * state->speed / 20;
        state->action = int(std::clamp<int64_t>(action, -kFarthest, kFarthest));
        // While a skill is pending, its caster's bar keeps showing kCastAction and its target's
        // new value waits in attack_.
        if (attack_.skill && state == attack_.attackerState) continue;
        if (attack_.skill && state->unit == attack_.target) {
            attack_.deferredAction = state->action;
            attack_.deferredState = state;
        } else {
            OnPlayActionChanged(state, state->action, false);
        }
    }
}

void QVBattlePlayer::presentAttack() {
    if (attack_.attacker) OnPlayAttack(attack_);
}

void QVBattlePlayer::reportLives(const State& dead) {
    OnPlayDead(dead, sides_[0]->get_ShownLives(), sides_[1]->get_ShownLives());
}

// Puts the fighter at a given place on the bar and back to its base speed, which a command may
// have changed.
bool QVBattlePlayer::wait(const State& state) {
    uint16_t action;
    if (!read(action)) return false;
    state->mode = QVFormationState::kWaiting;
    state->action = action;
    state->speed = state->baseSpeed;
    if (attack_.skill && state->unit == attack_.target) {
        attack_.deferredAction = action;
        attack_.deferredState = state;
    } else {
        OnPlayActionChanged(state, action, true);
    }
    OnWait(state);
    return true;
}

bool QVBattlePlayer::command(const State& state) {
    uint32_t skillId;
    if (!read(varint(skillId))) return false;
    state->mode = QVFormationState::kCommanding;
    state->skill = REF<SkillAttribute>::share(theAtt.Find<SkillAttribute>(skillId));
    // commandSpeed looks at state->skill, so the skill is set first.
    state->speed = commandSpeed(*state);
    OnPlayActionChanged(state, state->action, false);
    OnplayInCmd(state);
    return true;
}

bool QVBattlePlayer::anger(const State& state) {
    uint8_t anger;
    if (!read(anger)) return false;
    state->anger = anger;
    OnPlayAngerChanged(state, anger);
    return true;
}

bool QVBattlePlayer::move(const State& state) {
    int16_t x, y;
    if (!read(x, y)) return false;
    state->mode = QVFormationState::kMoving;
    state->x = x;
    state->y = y;
    OnPlayMove(state->unit, x, y, false);
    return true;
}

// Unlike move, this does not show the step at once: the place goes into attack_ for the attack
// that follows. The earlier attack is presented before its attacker is overwritten.
bool QVBattlePlayer::stepForward(const State& state) {
    int16_t x, y;
    if (!read(x, y)) return false;
    state->mode = QVFormationState::kMoving;
    state->x = x;
    state->y = y;
    presentAttack();
    attack_.attacker = state->unit;
    attack_.moveX = x;
    attack_.moveY = y;
    return true;
}

bool QVBattlePlayer::attack(const State& state) {
    // Read before anything changes, so a bad target leaves the attacker's state as it was.
    const State target = readState();
    if (!target) return false;
    state->action = 0;
    state->mode = QVFormationState::kWaiting;
    state->skill = nullptr;
    OnPlayActionChanged(state, 0, false);
    presentAttack();
    attack_.attacker = state->unit;
    attack_.target = target->unit;
    attack_.skill = nullptr;
    return true;
}

bool QVBattlePlayer::skill(const State& state) {
    const State target = readState();
    uint32_t skillId;
    if (!target || !read(varint(skillId))) return false;
    state->action = 0;
    state->mode = QVFormationState::kWaiting;
    state->skill = REF<SkillAttribute>::share(theAtt.Find<SkillAttribute>(skillId));
    ++state->casts;
    OnPlayActionChanged(state, kCastAction, false);
    // A pending attack without a target is only the step forward that belongs to this attack.
    if (attack_.target) presentAttack();
    // A different attacker is logged but does not stop the playback; the current caster takes its
    // place.
    if (attack_.attacker && attack_.attacker != state->unit)
        PYX::Log("%s", TR("严重错误 QVBattlePlayer::PlayOneAction BSD_Skill have unit and pre unit "
                          "is different from curunit"));
    attack_.attacker = state->unit;
    attack_.target = target->unit;
    attack_.attackerState = state;
    attack_.skill = state->skill;
    return true;
}

// Takes the new life from the record instead of subtracting amount. shownLife is not touched here,
// as the hit is merely queued.
bool QVBattlePlayer::hit() {
    uint8_t unitAndFlag;
    int32_t life, amount;
    if (!read(unitAndFlag, zigzag(life, amount))) return false;
    const State state = findState(unitAndFlag & ~kCriticalHit);
    if (!state) return false;
    state->life = life;
    state->heaviest = std::max(state->heaviest, amount);
    // Negative amounts add nothing: 30 and then -50 raise suffered by 30.
    state->suffered += std::max(amount, 0);
    attack_.hits.push_back({state, amount, (unitAndFlag & kCriticalHit) != 0});
    return true;
}

bool QVBattlePlayer::dodge(const State& state) {
    attack_.dodges.push_back(state->unit);
    return true;
}

bool QVBattlePlayer::block(const State& state) {
    attack_.blocks.push_back(state->unit);
    return true;
}

/** Read but not shown. */
bool QVBattlePlayer::pair(const State&) {
    // The second unit byte must still be consumed, or it would be taken for the next action's
    // code.
    return readState() != nullptr;
}

// Reported at once, while hits of the pending attack may still wait in attack_.
bool QVBattlePlayer::death(const State& state) {
    state->life = 0;
    state->formation->CountDeath();
    reportLives(state);
    return true;
}

bool QVBattlePlayer::bufferGain(const State& state) {
    uint8_t buffer;
    if (!read(buffer)) return false;
    attack_.bufferGains.push_back({state->unit, buffer});
    return true;
}

bool QVBattlePlayer::bufferLoss(const State& state) {
    uint8_t buffer;
    if (!read(buffer)) return false;
    // A gain waits for its attack, but a loss is reported at once.
    OnPlayBufferChanged(state, buffer, false);
    return true;
}

bool QVBattlePlayer::turnBack(const State& state) {
    OnPlayTurnBack(state->unit);
    return true;
}

} // namespace Hollowmere
