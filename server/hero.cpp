/*
 * Holds a hero's money, values and level, and tells the client when a setter changes them. Each
 * number is stored before it is sent, so a hero without a session changes in the same way, only
 * silently. Experience goes through levelAfter, which may raise the level. The VIP level is not
 * stored but follows from the gold total.
 */
#include "server/hero.h"

#include "Classes/netpkt/common_records.h"
#include "Classes/rules/cemetery_rules.h"
#include "Classes/rules/purchase_rules.h"
#include "server/game_session.h"
#include "server/keep.h"
#include "server/records.h"
#include "server/world.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

bool Hero::inWorld() const {
    return session_ && session_->inWorld();
}

void Hero::send(PacketId id, const NetPacket& record) const {
    if (session_) session_->Send(id, record);
}

void Hero::tell(const std::string& text) const {
    if (session_) session_->tell(Result_Other, text);
}

void Hero::refuse(const std::string& text) const {
    if (session_) session_->refuse(Result_Other, text);
}

bool Hero::changeMoney(MoneyClassify kind, int32_t change) {
    // In 64 bits, because the sum may not fit int32_t. A change that would pass a limit is refused
    // as a whole.
    const int64_t amount = int64_t(money_[kind]) + change;
    if (amount < 0 || amount > kMostMoney) return false;
    money_[kind] = int32_t(amount);
    // `change` is negative here, so this adds: -30 raises the total by 30.
    if (kind == Money_Ingots && change < 0) ingotsSpent -= change;
    send(PacketId::SynchSingleData, NetPacket_4Int({kind, money_[kind]}));
    return true;
}

// The price must not be negative; then only a lack of money can make the change fail, and the text
// fits.
bool Hero::pay(MoneyClassify kind, int32_t price) {
    if (changeMoney(kind, -price)) return true;
    refuse(shortageOf(kind));
    return false;
}

const char* Hero::shortageOf(int kind) {
    return ShortageOf(kind);
}

void Hero::setValue(HeroValue kind, int32_t value) {
    // `kind` may be the gold total, from which the VIP level is derived, so the level is compared
    // before and after.
    const int32_t vipBefore = vipLevel();
    values_[kind - Value_First] = value;
    send(PacketId::SynchSingleData, NetPacket_4Int({kind, value}));
    if (vipLevel() != vipBefore)
        send(PacketId::SynchSingleData, NetPacket_4Int({Value_VipLevel, vipLevel()}));
}

int32_t Hero::amount(int kind) const {
    return kind < Money_Count ? money(MoneyClassify(kind)) : value(HeroValue(kind));
}

// A change of money beyond the limits does nothing and is not reported here.
void Hero::changeAmount(int kind, int32_t change) {
    if (kind < Money_Count)
        changeMoney(MoneyClassify(kind), change);
    else if (kind == Value_Experience)
        addExperience(change);
    else
        setValue(HeroValue(kind), value(HeroValue(kind)) + change);
}

void Hero::setLongValue(int kind, uint64_t value) {
    longValues_[kind] = value;
    send(PacketId::SynchSingleUint64Data, NetPacket_IntInt64(kind, int64_t(value)));
}

void Hero::setLevel(int32_t level) {
    // Needs the old level_, so it comes before the assignment. A lower level takes points back,
    // but leaves no debt.
    const int32_t points = kSkillPointsOfLevel * (level - level_);
    setValue(Value_SkillPoints, std::max(value(Value_SkillPoints) + points, 0));
    level_ = level;
    send(PacketId::SynchBuddyLevel, NetPacket_IntInt(0, level));
}

// `experience` goes in as the progress within `level` and comes out as the rest. If levels 1 and 2
// need 100 and 200, then 50 + 270 at level 1 leaves 320 - 100 - 200 = 20 at level 3.
int32_t levelAfter(int32_t level, int32_t& experience, int32_t more) {
    int64_t total = int64_t(experience) + more;
    for (; level + 1 < int32_t(theAtt.HeroLevels.size()); ++level) {
        const int32_t needed = theAtt.HeroLevels[level].Exp;
        if (needed <= 0 || total < needed) break;
        total -= needed;
    }
    // At the last level, the bar is full and stays so.
    if (level + 1 == int32_t(theAtt.HeroLevels.size())) total = theAtt.HeroLevels[level].Exp;
    experience = int32_t(std::min<int64_t>(total, Hero::kMostMoney));
    return level;
}

void Hero::addExperience(int32_t experience) {
    int32_t total = value(Value_Experience);
    const int32_t reached = levelAfter(level_, total, experience);
    // The client hears of the new level before the experience that counts within it.
    if (reached != level_) setLevel(reached);
    setValue(Value_Experience, total);
}

int32_t Hero::vipLevel() const {
    int32_t level = 0;
    // The last row that is reached wins: if rows 1 and 2 need 100 and 500, a total of 300 gives
    // level 1.
    for (size_t i = 1; i < theAtt.VipCapabilities.size(); ++i)
        if (theAtt.VipCapabilities[i].TotalGold <= value(Value_TotalGold)) level = int32_t(i);
    return level;
}

const VipCapability* Hero::vip() const {
    return RowOrLast(theAtt.VipCapabilities, vipLevel());
}

// Loading fills the fields directly, so nothing is sent and no skill points are granted.
void Hero::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "name", name);
    keep(node, load, "unit", unitId);
    keep(node, load, "guid", guid);
    keep(node, load, "awardToken", awardToken);
    keep(node, load, "profession", profession);
    keep(node, load, "sex", sex);
    keep(node, load, "level", level_);
    keep(node, load, "money", money_);
    keep(node, load, "values", values_);
    keep(node, load, "longValues", longValues_);
    keep(node, load, "guildName", guildName);
    keep(node, load, "ingotsSpent", ingotsSpent);
    keep(node, load, "scene", scene);
    keep(node, load, "x", x);
    keep(node, load, "y", y);
}

} // namespace peers
