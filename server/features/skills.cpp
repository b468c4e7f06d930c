/*
 * Lets heroes trade skill points for upgrades, and builds their skill from those learned. An
 * upgrade is a table row: it has to be unlocked first, and learning it fills the slot named in its
 * row. The state holds only row numbers and bits, so costs and effects are read from the table
 * whenever they are needed.
 */
#include "server/features/skills.h"

#include "Classes/netpkt/common_records.h"
#include "Classes/rules/cemetery_rules.h"
#include "server/features/entering.h"
#include "server/fight.h"

using namespace Hollowmere;

namespace peers {

namespace {

/** Null past the end of the table, and for a skill that belongs to no slot. */
const SkillUpLevAttribute* findSkill(uint32_t skill) {
    if (skill >= theAtt.SkillUpLevs.size()) return nullptr;
    const SkillUpLevAttribute& row = theAtt.SkillUpLevs[skill];
    // The slot is used as an index into the eight learned skills. The cast turns negative slots
    // into large numbers, so they are refused too.
    return uint32_t(row.ShowClassify) < 8 ? &row : nullptr;
}

} // namespace

Skills::State::State() {
    learned.fill(kNone);
    for (const int32_t skill : theAtt.Skill_UpLevDefault) unlock(uint32_t(skill));
}

bool Skills::State::unlock(uint32_t skill) {
    if (skill >= 64 || isUnlocked(skill)) return false;
    // Skill 37 is bit 5 of the second number.
    unlocked[skill / 32] |= 1u << skill % 32;
    return true;
}

void Skills::State::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "learned", learned);
    keep(node, load, "unlocked", unlocked);
}

Skills::Skills(World& theWorld) : Feature(theWorld) {
    answer(Request::ChangeSkill, &Skills::change);
    subject("Skill", &Skills::write);
}

bool Skills::unlock(const Hero& hero, uint8_t skill) {
    // The table is asked first, so no bit is set for a skill without a slot.
    return findSkill(skill) && of_[hero].unlock(skill);
}

void Skills::unlockNext(Hero& hero) {
    // Skills that are already unlocked return false and are passed over. When none is left,
    // nothing is sent.
    for (const uint8_t secret : SecretsOfFire())
        if (unlock(hero, secret)) return world.get<Entering>().sendSubject(hero, "Skill");
}

Skill Skills::skillOf(const Hero& hero) {
    const HeroAttribute* record = findTemplate(hero.profession, hero.sex);
    Skill skill = record ? peers::skillOf(*record) : Skill();
    for (const uint8_t learned : of_[hero].learned)
        if (const SkillUpLevAttribute* row = findSkill(learned)) skill.upgrade(*row);
    return skill;
}

/** The first number is 1 to learn the skill, and 0 to forget the skill in its slot. */
void Skills::change(Hero& hero, NetPacket_IntInt& request) {
    State& state = of_[hero];
    const auto skill = uint32_t(request.second);
    const SkillUpLevAttribute* row = findSkill(skill);
    // Forgetting needs no unlocked skill: the row only tells which slot to empty.
    if (!row || (request.first && !state.isUnlocked(skill))) return;
    uint8_t& learned = state.learned[size_t(row->ShowClassify)];
    if (request.first && learned == skill) return;
    const SkillUpLevAttribute* before = findSkill(learned);
    // The replaced skill is refunded in full. With 2 points, an old skill for 3 and a new one for
    // 4, 1 point remains.
    const int32_t points = hero.value(Value_SkillPoints) + (before ? before->Cost : 0) -
                           (request.first ? row->Cost : 0);
    if (points < 0) return hero.refuse("你的技能点不足");
    hero.setValue(Value_SkillPoints, points);
    learned = request.first ? uint8_t(skill) : kNone;
    hero.send(PacketId::ChangeSkill, NetPacket_IntInt(row->ShowClassify, learned));
}

void Skills::write(const Hero& hero, XmlNode& root) {
    State& state = of_[hero];
    keep(root, 0, "Index", state.learned);
    keep(root, 0, "Active", state.unlocked);
}

std::unique_ptr<Feature> make_skills(World& world) {
    return std::make_unique<Skills>(world);
}

} // namespace peers
